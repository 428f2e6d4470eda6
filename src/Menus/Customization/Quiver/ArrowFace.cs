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

/// <summary>What the player sees of an arrow that isn't in the quiver: its card, with name and level.</summary>
internal sealed class ArrowFace : UIScript
{
    private const float NameSize = 24, LevelSize = 23, Margin = 8, NameMiddle = 56, LevelMiddle = 26, LineHeight = 32;

    /// <summary>A name that would become smaller than this takes two lines, and the level moves down.</summary>
    private const float SmallestName = 19, TwoLines = 52, TwoLinesMiddle = 55, LevelBelow = 18;

    private readonly PageMaker make;
    private readonly Label name, level;

    private ArrowFace(PageMaker make, Label name, Label level) => (this.make, this.name, this.level) = (make, name, level);

    public ArrowheadType Arrow { get; private set; } = ArrowheadType.None;

    public bool IsLocked { get; private set; }

    private int Rarity => (int)(ConfigProvider.GetCloudArrowConfig().GetArrowType(Arrow)?.ArrowRarity ?? QuiverSlotType.Normal) - 1;

    /// <param name="isCarried">It lies high above the page.</param>
    public static ArrowFace Build(PageMaker make, RectTransform parent, bool isCarried = false)
    {
        ArrowFace? face = null;
        var card = make.Paper.Paint(
            parent, "Card", () => (face!.Arrow, face.Rarity, face.IsLocked, isCarried),
            static (p, _, now) => ArrowCard.Draw(p, (ArrowKind)now.Arrow, now.Rarity, now.IsLocked, now.isCarried), "arrow card", isCarried ? ArrowCard.CarriedOverhang : ArrowCard.Overhang);
        card.Rect.SizeDelta = new(ArrowCard.Width, ArrowCard.Height);
        return face = card.Object.Add(new ArrowFace(make, AddLine(NameMiddle, NameSize, heavy: true), AddLine(LevelMiddle, LevelSize, heavy: false)));

        // Measured from the lower edge to its middle.
        Label AddLine(float height, float size, bool heavy)
        {
            var line = make.Paper.Text(card.Rect, "", size, heavy: heavy, align: SKTextAlign.Center);
            line.Wraps = false;
            line.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, height);
            line.Rect.SizeDelta = new(ArrowCard.Width - 2 * Margin, LineHeight);
            return line;
        }
    }

    public void Show(ArrowheadType arrow)
    {
        int reached = ProfileManager.GetArrowLevel(arrow);
        (Arrow, IsLocked) = (arrow, reached == 0);
        WriteName(Localization.Get($"arrow_{arrow}"));
        name.Color = IsLocked ? make.World.Ink.WithAlpha(170) : make.World.Ink;
        level.Text = IsLocked ? Localization.Get("lbl_Locked") : $"{Localization.Get("lbl_Level")} {reached}";
        level.Color = IsLocked ? name.Color : make.World.Tone(5.6f);
    }

    private void WriteName(string text)
    {
        (name.Text, name.Size, name.Wraps) = (text, NameSize, false);
        bool isLong = name.FittedSize < SmallestName;
        if (isLong) (name.Size, name.Wraps, name.HasEvenLines) = (SmallestName, true, true);
        name.Rect.SizeDelta = name.Rect.SizeDelta with { Y = isLong ? TwoLines : LineHeight };
        name.Rect.AnchoredPosition = new(0, isLong ? TwoLinesMiddle : NameMiddle);
        level.Rect.AnchoredPosition = new(0, isLong ? LevelBelow : LevelMiddle);
    }
}
