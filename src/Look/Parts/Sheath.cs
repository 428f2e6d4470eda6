using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A paper sheath in the fan of the <see cref="OpenQuiver"/>, in the colour of its rarity. It is drawn upright, with the hinge at 0, 0.</summary>
/// <param name="Rarity">Or <see cref="Chance"/>.</param>
/// <param name="Degrees">How wide it is.</param>
public readonly record struct Sheath(int Rarity, float Degrees)
{
    /// <summary>The place that fills itself.</summary>
    public const int Chance = -1;

    /// <summary>Degrees of a place while nothing is carried; of one that the carried arrow fits into, and of one that it doesn't.</summary>
    public const float Calm = 12, Spread = 20, Folded = 6.4f;

    /// <summary>How much higher than its lip its back is.</summary>
    public const float Back = 34;

    private const float Foot = 300, ArrowLength = 146, OutlineLength = 140;

    public bool IsFolded => Degrees == Folded;

    /// <summary>How far from the hinge its front ends.</summary>
    public float Lip => IsFolded ? 504 : 556;

    /// <summary>Half its width, for each unit from the hinge.</summary>
    public float Half => MathF.Tan(Degrees / 2 * MathF.PI / 180) - 0.003f;

    private float Tone => IsFolded ? 4.9f : Rarity == Chance ? 4.6f : 4;

    /// <summary>Behind the arrow.</summary>
    /// <param name="isWanted">The carried arrow could be put in here.</param>
    public void DrawBack(Paper p, bool isWanted)
    {
        var (w, high) = (World(p), Lip + Back);
        var back = Poly(12, On(-1, Foot), On(-1, high), On(1, high), On(1, Foot));
        p.Shadow(6, 6, back);
        p.Cut(isWanted ? w.Tone(0.4f) : w.Tone(Tone + 2), w.Tone(isWanted ? 0 : Tone), P(0, -1), 2.5f, back);
    }

    public void DrawFront(Paper p)
    {
        var (w, high) = (World(p), Lip);
        var front = Poly(12, On(-1, Foot), On(-1, high), On(-0.6f, high - 2), On(0, high - 40), On(0.6f, high - 2), On(1, high), On(1, Foot));
        p.Shadow(-5, 7, front);
        p.Cut(w.Tone(Tone), w.Tone(Tone - 1.6f), P(0, -1), 3, front);
        p.Canvas.Save();
        p.Canvas.ClipPath(front, antialias: true);
        p.Fill(w.Tone(Tone + 0.5f), Poly(0, On(0, Foot), On(0, high + 40), On(1.2f, high + 40), On(1.2f, Foot)));
        p.Canvas.Restore();
        if (IsFolded) return;
        if (Rarity == Chance) p.Text("?", 0, -high + 118, 66, w.Tone(0.6f), SKTextAlign.Center);
        else
        {
            for (int i = 0; i <= Rarity; i++) p.Fill(w.Tone(0.6f), Disc(P((i - Rarity / 2f) * 18, -high + 74), 6));
        }
    }

    /// <summary>An arrow that stands upright.</summary>
    /// <param name="isWanted">It is still to be put in: only its outline.</param>
    public static void DrawArrow(Paper p, SKPoint at, ArrowKind kind, int rarity, bool isWanted)
    {
        if (!isWanted)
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

    private SKPoint On(float side, float far) => P(side * Half * far, -far);
}
