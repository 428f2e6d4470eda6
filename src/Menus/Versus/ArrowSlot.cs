using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// Slot on the versus page that shows one of a player's arrows and its level, or a question mark until the arrow is revealed.
/// </summary>
public sealed class ArrowSlot : UIScript
{
    /// <summary>Width and height of the slot, in canvas units.</summary>
    public const float Size = 84;

    /// <summary>Scale at which <see cref="Press"/> starts.</summary>
    public const float PressedScale = 1.18f;

    private const float PressTime = 0.2f;

    private PaperBadge levelBadge = null!;
    private bool isRevealed = true;

    private ArrowSlot() { }

    public ArrowheadType ArrowType { get; private set; }

    /// <summary>Rarity of the arrow as an index, starting at 0 for normal arrows.</summary>
    private int Rarity => Math.Max(0, (int)(ConfigProvider.GetCloudArrowConfig().GetArrowType(ArrowType)?.ArrowRarity ?? 0) - 1);

    public static ArrowSlot Build(PageMaker make, RectTransform parent)
    {
        var slot = new ArrowSlot();
        var picture = make.Paper.Paint(parent, "Arrow", () => (slot.ArrowType, slot.Rarity, slot.isRevealed), Draw, "arrow slot", overhang: 30);
        picture.Rect.SizeDelta = new(Size);
        slot.levelBadge = make.Paper.LevelBadge(picture.Rect);
        return picture.Object.Add(slot);
    }

    /// <summary>Shows an arrow. To hide it behind a question mark, call <see cref="SetRevealed"/> afterwards.</summary>
    /// <param name="type">Arrow type.</param>
    /// <param name="level">Arrow level, or 0 to show only the arrow.</param>
    public void Setup(ArrowheadType type, int level = 0)
    {
        (ArrowType, isRevealed) = (type, true);
        levelBadge.Show(level);
    }

    /// <summary>Shows the arrow and fades in its level, or hides both behind a question mark.</summary>
    public void SetRevealed(bool revealed)
    {
        isRevealed = revealed;
        if (revealed) PaperMotion.Fade(levelBadge.Object, show: true);
        else levelBadge.Object.SetActive(false);
    }

    /// <summary>Briefly enlarges the slot.</summary>
    public void Press()
    {
        Transform.LocalScale = new(new Vector2(PressedScale), 1);
        Transform.ScaleTo(Vector3.One, PressTime);
    }

    private static void Draw(Paper p, Vector2 size, (ArrowheadType Arrow, int Rarity, bool IsRevealed) state)
    {
        var centre = P(Size / 2 - 1, Size / 2 + 1);
        if (state.IsRevealed)
        {
            CardParts.Slot(p, 0, 0, Size, state.Rarity);
            Arrow.Draw(p, centre, 29, 45, (ArrowKind)state.Arrow, false);
            return;
        }

        CardParts.Card(p, Box(0, 0, Size, Size, 18), p.World.Tone(3.4f), 7);
        p.Text("?", centre.X, centre.Y + 18, 50, p.Ink, SkiaSharp.SKTextAlign.Center);
    }
}
