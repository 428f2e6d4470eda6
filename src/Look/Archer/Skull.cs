using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A wispling's bare head: a drop of ink with two bright eyes. Calm moods are told by the height of the eyes; pain, laughter and death are
/// signs.
/// </summary>
public static class Skull
{
    /// <summary><paramref name="tip"/> moves the tip sideways, in half heads. Under a hat there is none.</summary>
    public static void Draw(Paper p, SKPoint at, float head, float tip, SKPoint light, bool covered = false) =>
        p.Cut(p.Ink, p.World.Tone(1.5f), light, 2, covered ? Disc(at, head / 2) : Drop(at, head / 2, tip));

    /// <param name="color">Usually that of the lamp.</param>
    public static void Draw(Paper p, SKPoint at, float head, int face, Eyes eyes, SKColor? color = null)
    {
        foreach (int side in new[] { -1, 1 })
        {
            float turn = (eyes.Gaze + side * 16) * MathF.PI / 180, wide = MathF.Cos(turn);
            if (wide < 0.15f)
                continue;                     // round the corner
            p.Canvas.Save();
            p.Canvas.Translate(at.X + MathF.Sin(turn) * 0.48f * head * face, at.Y);
            p.Canvas.Scale(wide * head * face, head);
            Eye(p, side, eyes, color ?? p.World.Tone(0));
            p.Canvas.Restore();
        }
    }

    private static void Eye(Paper p, int side, Eyes e, SKColor color)
    {
        void Stroke(params ReadOnlySpan<SKPoint> line)
        {
            for (int i = 1; i < line.Length; i++) p.Line(line[i - 1], line[i], 0.055f, color);
        }
        bool shut = e.Open < 0.25f;
        if (shut && e.Open < -0.5f)
        {
            Stroke(P(-0.08f, -0.1f), P(0.08f, 0.1f));
            Stroke(P(-0.08f, 0.1f), P(0.08f, -0.1f));
        }
        else if (shut && e.Brow < -0.3f)
            Stroke(P(0.09f * side, -0.1f), P(-0.06f * side, 0), P(0.09f * side, 0.1f));
        else if (shut && e.Brow > 0.3f)
            Stroke(P(-0.09f, 0.05f), P(0, -0.06f), P(0.09f, 0.05f));
        else
            p.Fill(color, Disc(default, 0.085f, Math.Clamp(0.16f * e.Open, 0.05f, e.Brow > 0.5f ? 0.11f : 0.19f)));
    }
}
