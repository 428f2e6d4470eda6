using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>Card that shows an arrow with its name and level.</summary>
internal sealed class ArrowFace : UIScript
{
    private const float NameSize = 24, LevelSize = 23, Margin = 8, LineHeight = 32;

    /// <summary>Distance from the bottom edge of the card to the centres of the name and level labels, in canvas units.</summary>
    private const float NameY = 56, LevelY = 26;

    /// <summary>Minimum font size for a name on one line. Names that don't fit wrap to two lines of this size.</summary>
    private const float MinNameSize = 19;

    /// <summary>Height of a two-line name, in canvas units.</summary>
    private const float TwoLineNameHeight = 52;

    /// <summary>
    /// Distance from the bottom edge of the card to the centres of the name and level labels if the name has two lines, in canvas units.
    /// </summary>
    private const float TwoLineNameY = 55, TwoLineLevelY = 18;

    private readonly PageMaker make;
    private readonly Label name, level;

    private ArrowFace(PageMaker make, Label name, Label level) => (this.make, this.name, this.level) = (make, name, level);

    public ArrowheadType Arrow { get; private set; } = ArrowheadType.None;

    public bool IsLocked { get; private set; }

    private int Rarity => (int)(ConfigProvider.GetCloudArrowConfig().GetArrowType(Arrow)?.ArrowRarity ?? QuiverSlotType.Normal) - 1;

    /// <summary>
    /// Creates an empty card. Call <see cref="Show"/> to set its arrow. A card that the player is dragging has a deeper shadow.
    /// </summary>
    public static ArrowFace Build(PageMaker make, RectTransform parent, bool isCarried = false)
    {
        ArrowFace? face = null;
        var card = make.Paper.Paint(
            parent, "Card", () => (face!.Arrow, face.Rarity, face.IsLocked, isCarried),
            static (p, _, now) => ArrowCard.Draw(p, (ArrowKind)now.Arrow, now.Rarity, now.IsLocked, now.isCarried),
            "arrow card", isCarried ? ArrowCard.DraggedOverhang : ArrowCard.Overhang);
        card.Rect.SizeDelta = new(ArrowCard.Width, ArrowCard.Height);
        return face = card.Object.Add(new ArrowFace(make, AddLine(NameY, NameSize, heavy: true), AddLine(LevelY, LevelSize, heavy: false)));

        // y is the distance from the bottom edge of the card to the centre of the line.
        Label AddLine(float y, float size, bool heavy)
        {
            var line = make.Paper.Text(card.Rect, "", size, heavy: heavy, align: SKTextAlign.Center);
            line.Wraps = false;
            line.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, y);
            line.Rect.SizeDelta = new(ArrowCard.Width - 2 * Margin, LineHeight);
            return line;
        }
    }

    public void Show(ArrowheadType arrow)
    {
        int arrowLevel = ProfileManager.GetArrowLevel(arrow);
        Arrow = arrow;
        IsLocked = arrowLevel == 0;
        WriteName(Localization.Get($"arrow_{arrow}"));
        name.Color = IsLocked ? make.World.Ink.WithAlpha(170) : make.World.Ink;
        level.Text = IsLocked ? Localization.Get("lbl_Locked") : $"{Localization.Get("lbl_Level")} {arrowLevel}";
        level.Color = IsLocked ? name.Color : make.World.Tone(5.6f);
    }

    private void WriteName(string text)
    {
        name.Text = text;
        name.FontSize = NameSize;
        name.Wraps = false;

        bool isLong = name.FittedFontSize < MinNameSize;
        if (isLong)
        {
            name.FontSize = MinNameSize;
            name.Wraps = true;
            name.HasEvenLines = true;
        }
        name.Rect.SizeDelta = name.Rect.SizeDelta with { Y = isLong ? TwoLineNameHeight : LineHeight };
        name.Rect.AnchoredPosition = new(0, isLong ? TwoLineNameY : NameY);
        level.Rect.AnchoredPosition = new(0, isLong ? TwoLineLevelY : LevelY);
    }
}
