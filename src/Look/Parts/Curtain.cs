using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What lies between two pages: the camp's canvas, drawn together round the lamp.</summary>
public static class Curtain
{
    private const int Sheets = 5;
    private const float Step = 170;                        // from rim to rim when it is shut
    private const float Slack = 0.16f;                     // how far canvas sags between two points, as a part of their distance

    /// <summary>Covers everything but an opening round the lamp. Cheap enough for every frame.</summary>
    /// <param name="p">What it is drawn on.</param>
    /// <param name="lamp">The middle of the opening.</param>
    /// <param name="reach">From there to the farthest corner of the picture.</param>
    /// <param name="opening">0 is shut, 1 is open.</param>
    public static void Draw(Paper p, SKPoint lamp, float reach, float opening)
    {
        SKPath? inner = opening > 0 ? Rim(lamp, reach, opening, 0) : null;
        if (inner is not null) Shade(p, inner);
        for (int i = 0; i < Sheets; i++)
        {
            float tone = 4.6f + i * 0.72f;
            SKPath? outer = i < Sheets - 1 ? Rim(lamp, reach, opening, i + 1) : null;
            p.Fill(p.World.Tone(tone), Ring(lamp, reach, inner, outer));
            if (inner is not null) p.Outline(p.World.Tone(tone - 1.3f), 2.5f, inner);
            if (outer is not null) Shade(p, outer);
            inner = outer;
        }
    }

    /// <summary>The rim of an opening in a single sheet, for one that has its own picture. The shadow lies behind the sheet, the light on its edge.</summary>
    public static void Edge(Paper p, SKPath rim, bool shadow)
    {
        if (shadow) Shade(p, rim);
        else p.Outline(p.World.Tone(1.5f), 2.5f, rim);
    }

    /// <inheritdoc cref="Draw"/>
    public static SKPath Rim(SKPoint lamp, float reach, float opening) => Rim(lamp, reach, opening, 0);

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

    /// <summary>The shadow of a sheet on the one behind it, in strokes; the sheet then covers their outer half.</summary>
    private static void Shade(Paper p, SKPath rim)
    {
        p.Outline(p.Ink.WithAlpha(26), 30, rim);
        p.Outline(p.Ink.WithAlpha(30), 14, rim);
    }

    /// <summary>Canvas held at a few points. An open one lies just outside of the picture.</summary>
    private static SKPath Rim(SKPoint lamp, float reach, float opening, int sheet)
    {
        int n = 7 + sheet % 3;
        float radius = Lerp(sheet * Step, reach * (1.1f + 0.15f * sheet), opening), first = 90 + sheet * 47 - opening * 40;
        using var b = new SKPathBuilder();
        SKPoint at = lamp + Mul(Dir(first), radius);
        b.MoveTo(at);
        for (int i = 1; i <= n; i++)
        {
            SKPoint next = lamp + Mul(Dir(first - i * 360f / n), radius);
            SKPoint side = next - at;
            b.QuadTo(Mid(at, next) + Mul(P(side.Y, -side.X), Slack), next);
            at = next;
        }
        b.Close();
        return b.Done();
    }

    private static SKPath Ring(SKPoint lamp, float reach, SKPath? inner, SKPath? outer)
    {
        using var b = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        if (outer is null) b.AddRect(SKRect.Create(lamp.X - 3 * reach, lamp.Y - 3 * reach, 6 * reach, 6 * reach));
        else b.AddPath(outer);
        if (inner is not null) b.AddPath(inner);
        return b.Done();
    }
}
