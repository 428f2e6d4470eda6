using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws an archer's head and eyes, without any worn items. Pain, laughter and death have their own eye shapes. Other moods only change how
/// far the eyes are open.
/// </summary>
public static class BareHead
{
    /// <summary>Draws the head without its eyes.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the head.</param>
    /// <param name="head">Height of the head without its tip, in canvas units.</param>
    /// <param name="tip">Horizontal offset of the pointed tip, as a multiple of half the head height.</param>
    /// <param name="light">Direction towards the light, usually from <see cref="Paper.Light"/>.</param>
    /// <param name="covered">Whether a hat covers the tip. If so, the tip isn't drawn.</param>
    public static void Draw(Paper p, SKPoint at, float head, float tip, SKPoint light, bool covered = false) =>
        p.Cut(p.Ink, p.World.Tone(1.5f), light, 2, covered ? Disc(at, head / 2) : Drop(at, head / 2, tip));

    /// <summary>Draws the eyes.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="at">Centre of the head.</param>
    /// <param name="head">Height of the head without its tip, in canvas units.</param>
    /// <param name="face">1 if the archer faces right, -1 if left.</param>
    /// <param name="eyes">Expression and viewing direction.</param>
    /// <param name="color">Eye colour. The default is the lightest tone of <see cref="Paper.World"/>.</param>
    public static void Draw(Paper p, SKPoint at, float head, int face, Eyes eyes, SKColor? color = null)
    {
        foreach (int side in new[] { -1, 1 })
        {
            float turn = (eyes.Gaze + side * 16) * MathF.PI / 180;
            float wide = MathF.Cos(turn);
            if (wide < 0.15f)
                continue;                                   // on the far side of the head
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
