using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A pocket for one arrow in the <see cref="OpenQuiver"/>. It is drawn upright, with the quiver's hinge at the origin.</summary>
/// <param name="Rarity">Rarity of the arrows that fit, from 0 (normal) to 2 (epic), or <see cref="RandomSlot"/>.</param>
/// <param name="Degrees">Width of the sheath, as an angle around the hinge.</param>
public readonly record struct Sheath(int Rarity, float Degrees)
{
    /// <summary>Value of <see cref="Rarity"/> for the sheath that receives a random arrow in every duel.</summary>
    public const int RandomSlot = -1;

    /// <summary>Default width of a sheath, as an angle in degrees.</summary>
    public const float NormalDegrees = 12;

    /// <summary>Width of a sheath while the player is dragging an arrow that fits into it, as an angle in degrees.</summary>
    public const float SpreadDegrees = 20;

    /// <summary>Width of a sheath while the player is dragging an arrow that doesn't fit into it, as an angle in degrees.</summary>
    public const float FoldedDegrees = 6.4f;

    /// <summary>How far the back of a sheath extends above its front, in canvas units.</summary>
    public const float BackRise = 34;

    /// <summary>Distance from the quiver's hinge to the lower end of a sheath, in canvas units.</summary>
    private const float Bottom = 300;

    private const float ArrowLength = 146, OutlineLength = 140;

    public bool IsFolded => Degrees == FoldedDegrees;

    /// <summary>Distance from the quiver's hinge to the upper edge of the sheath's front, in canvas units.</summary>
    public float FrontTop => IsFolded ? 504 : 556;

    /// <summary>Half the width of the sheath, per unit of distance from the quiver's hinge.</summary>
    public float HalfWidthFactor => MathF.Tan(Degrees / 2 * MathF.PI / 180) - 0.003f;

    private float Tone => IsFolded ? 4.9f : Rarity == RandomSlot ? 4.6f : 4;

    /// <summary>
    /// Draws the back of the sheath, which lies behind the arrow. It is highlighted if the player can drop the dragged arrow here.
    /// </summary>
    public void DrawBack(Paper p, bool isDropTarget)
    {
        var w = World(p);
        float high = FrontTop + BackRise;
        var back = Poly(12, On(-1, Bottom), On(-1, high), On(1, high), On(1, Bottom));
        p.Shadow(6, 6, back);
        p.Cut(isDropTarget ? w.Tone(0.4f) : w.Tone(Tone + 2), w.Tone(isDropTarget ? 0 : Tone), P(0, -1), 2.5f, back);
    }

    /// <summary>Draws the front of the sheath, which covers the lower part of the arrow.</summary>
    public void DrawFront(Paper p)
    {
        var w = World(p);
        float high = FrontTop;
        var front = Poly(
            12, On(-1, Bottom), On(-1, high), On(-0.6f, high - 2), On(0, high - 40), On(0.6f, high - 2), On(1, high), On(1, Bottom));
        p.Shadow(-5, 7, front);
        p.Cut(w.Tone(Tone), w.Tone(Tone - 1.6f), P(0, -1), 3, front);
        p.Canvas.Save();
        p.Canvas.ClipPath(front, antialias: true);
        p.Fill(w.Tone(Tone + 0.5f), Poly(0, On(0, Bottom), On(0, high + 40), On(1.2f, high + 40), On(1.2f, Bottom)));
        p.Canvas.Restore();

        if (IsFolded) return;
        if (Rarity == RandomSlot) p.Text("?", 0, -high + 118, 66, w.Tone(0.6f), SKTextAlign.Center);
        else
        {
            for (int i = 0; i <= Rarity; i++) p.Fill(w.Tone(0.6f), Disc(P((i - Rarity / 2f) * 18, -high + 74), 6));
        }
    }

    /// <summary>Draws an upright arrow, or only its silhouette to show where the dragged arrow can be dropped.</summary>
    public static void DrawArrow(Paper p, SKPoint at, ArrowKind kind, int rarity, bool isOutline)
    {
        if (!isOutline)
        {
            Arrow.Draw(p, at, ArrowLength, 90, kind, false, Style.Wood);
            return;
        }

        p.Canvas.Save();
        p.Canvas.Translate(at.X, at.Y);
        p.Canvas.Scale(OutlineLength);
        p.Canvas.RotateDegrees(-90);
        p.Fill(Look.Rarity.Worlds[rarity].Tone(2.4f), Arrow.Outline(kind));
        p.Canvas.Restore();
    }

    private PaperWorld World(Paper p) => Rarity >= 0 ? Look.Rarity.Worlds[Rarity] : p.World;

    private SKPoint On(float side, float distance) => P(side * HalfWidthFactor * distance, -distance);
}
