using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What lies between two pages: the camp's canvas, drawn together round the lamp. Live, so it does without soft shadows.</summary>
public static class Curtain
{
    private const int Sheets = 5;
    private const float Step = 170;                        // from rim to rim when it is shut

    /// <summary>
    /// Covers everything but an opening round the lamp.
    /// </summary>
    /// <param name="p">What it is drawn on.</param>
    /// <param name="lamp">The middle of the opening.</param>
    /// <param name="reach">From there to the farthest corner of the picture.</param>
    /// <param name="opening">0 is shut, 1 is open.</param>
    public static void Draw(Paper p, SKPoint lamp, float reach, float opening)
    {
        SKPoint[]? inner = opening > 0 ? Rim(lamp, reach, opening, 0) : null;
        for (int i = 0; i < Sheets; i++)
        {
            SKPoint[]? outer = i < Sheets - 1 ? Rim(lamp, reach, opening, i + 1) : null;
            p.Fill(p.World.Tone(4.6f + i * 0.72f), Ring(lamp, reach, inner, outer));
            if (inner is not null) p.Outline(p.World.Tone(3.9f + i * 0.72f), 2.5f, Poly(0, inner));
            inner = outer;
        }
    }

    /// <summary>A wispling's head that hops on a dark disc while something is awaited; the disc has a radius of 60.</summary>
    public static void Sign(Paper p, SKPoint at, float time)
    {
        float hop = MathF.Abs(MathF.Sin(time * 4)), lean = MathF.Sin(time * 2) * 0.5f;
        SKPoint head = at + P(0, 14 - hop * 16);
        bool blinks = time % 2.6f < 0.1f;
        p.Fill(p.World.Tone(7.6f), Disc(at, 60));
        p.Fill(p.World.Tone(0), Drop(head, 25, lean));
        foreach (float eye in new[] { -0.1f, 0.42f })
            p.Fill(p.World.Tone(7.6f), Disc(head + P(eye * 25, 0), 4, blinks ? 1 : 8));
    }

    /// <summary>Canvas hangs in hollow curves from point to point, so the opening has to be larger than the picture before nothing is seen of it.</summary>
    private static SKPoint[] Rim(SKPoint lamp, float reach, float opening, int sheet)
    {
        int n = 7 + sheet % 3;
        float radius = Lerp(sheet * Step, reach * (1.3f + 0.1f * sheet), opening), first = 90 + sheet * 47 - opening * 40;
        return Camp.Taut([.. Enumerable.Range(0, n + 1).Select(i => lamp + Mul(Dir(first - i * 360f / n), radius))]);
    }

    private static SKPath Ring(SKPoint lamp, float reach, SKPoint[]? inner, SKPoint[]? outer)
    {
        using var b = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        if (outer is null) b.AddRect(SKRect.Create(lamp.X - 3 * reach, lamp.Y - 3 * reach, 6 * reach, 6 * reach));
        else b.AddPoly(outer);
        if (inner is not null) b.AddPoly(inner);
        return b.Done();
    }
}
