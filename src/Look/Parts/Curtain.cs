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
        for (int i = 0; i < Sheets; i++)
        {
            float tone = 4.6f + i * 0.72f, seen = i < Sheets - 1 ? Radius(reach, opening, i + 1) : reach;
            using var all = new SKAutoCanvasRestore(p.Canvas);
            p.Canvas.ClipRect(SKRect.Create(lamp.X - seen, lamp.Y - seen, 2 * seen, 2 * seen));     // the next sheet covers the rest
            Cover(p.Ink.WithAlpha(26), 16);
            Cover(p.Ink.WithAlpha(30), 8);
            Cover(p.World.Tone(tone - 1.3f), 2.5f);
            Cover(p.World.Tone(tone), 0);

            void Cover(SKColor color, float overhang) => p.Fill(color, Rim(lamp, Radius(reach, opening, i) - overhang, opening, i, outside: true));
        }
    }

    /// <summary>The rim of an opening in a single sheet, for one that has its own picture. The shadow lies behind the sheet, the light on its edge.</summary>
    public static void Edge(Paper p, SKPath rim, bool shadow)
    {
        if (shadow) Shade(p, rim);
        else p.Outline(p.World.Tone(1.5f), 2.5f, rim);
    }

    /// <inheritdoc cref="Draw"/>
    public static SKPath Rim(SKPoint lamp, float reach, float opening) => Rim(lamp, Radius(reach, opening, 0), opening, 0, outside: false);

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

    /// <summary>From the lamp to a sheet's rim. An open one lies just outside of the picture.</summary>
    private static float Radius(float reach, float opening, int sheet) => Lerp(sheet * Step, reach * (1.1f + 0.15f * sheet), opening);

    /// <summary>Canvas held at a few points.</summary>
    /// <param name="outside">
    /// All that lies outside of it. A graphics card fills that by itself as long as it has few points and goes a little more than round. Rings, lines and what Skia knows to
    /// be convex would be sent there as pictures of the whole screen, many in each frame.
    /// </param>
    private static SKPath Rim(SKPoint lamp, float radius, float opening, int sheet, bool outside)
    {
        int n = 7 + sheet % 3;
        float first = 90 + sheet * 47 - opening * 40, round = outside ? 360.1f : 360;
        radius = MathF.Max(0, radius);
        using var b = new SKPathBuilder { FillType = outside ? SKPathFillType.InverseWinding : SKPathFillType.Winding };
        SKPoint at = lamp + Mul(Dir(first), radius);
        b.MoveTo(at);
        for (int i = 1; i <= n; i++)
        {
            SKPoint next = lamp + Mul(Dir(first - i * round / n), radius);
            SKPoint side = next - at;
            b.QuadTo(Mid(at, next) + Mul(P(side.Y, -side.X), Slack), next);
            at = next;
        }
        if (!outside) b.Close();
        return b.Done();
    }
}
