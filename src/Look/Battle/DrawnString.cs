using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What the player holds while he aims: a string from where he has put his finger down to where it is now.</summary>
public static class DrawnString
{
    public const float GripRadius = 25;

    private const float Edge = 3, Slack = 15, Taut = 7;

    /// <param name="p">What it is drawn on.</param>
    /// <param name="start">Where the finger was put down.</param>
    /// <param name="hand">Where it holds the string.</param>
    /// <param name="calm">Within this distance of the start nothing is shot.</param>
    /// <param name="pull">0 to 1.</param>
    /// <param name="shoots">Whether letting go would shoot.</param>
    /// <param name="turn">Of the grip, in degrees.</param>
    /// <param name="team">Whose hand it is.</param>
    public static void Draw(Paper p, SKPoint start, SKPoint hand, float calm, float pull, bool shoots, float turn, Team team)
    {
        SKColor pale = p.World.Tone(0), strip = shoots ? team.Color : pale;
        Ring(p, start, calm, shoots);

        float thick = Lerp(Slack, Taut, pull);
        if (SKPoint.Distance(start, hand) > 1)
        {
            var edge = Brush([start, hand], thick + 2 * Edge, thick * 0.6f + 2 * Edge);
            var band = Brush([start, hand], thick, thick * 0.6f);
            p.Fill(p.Ink, edge);
            p.Fill(strip, band);
        }
        Grip(p, hand, pull, shoots, turn, strip);
    }

    /// <summary>Inside it the string is slack. Once it is drawn, only a thin line is left of the ring.</summary>
    private static void Ring(Paper p, SKPoint at, float radius, bool isLeft)
    {
        var ring = Disc(at, radius);
        if (!isLeft) p.Fill(p.World.Tone(0).WithAlpha(90), ring);
        p.Outline(p.Ink.WithAlpha((byte)(isLeft ? 90 : 255)), isLeft ? 2 : 8, ring);
        if (!isLeft) p.Outline(p.World.Tone(0), 3, ring);
    }

    private static void Grip(Paper p, SKPoint at, float pull, bool shoots, float turn, SKColor face)
    {
        var edge = Disc(at, GripRadius + Edge);
        var disc = Disc(at, GripRadius);
        p.Fill(p.Ink, edge);
        p.Fill(face, disc);
        if (!shoots)
        {
            Icons.Flat(p, Icon.Cross, at, GripRadius * 0.5f, p.Ink);
            return;
        }
        p.Arc(at, GripRadius - 7, 6, pull, p.World.Tone(0));
        var bolts = Enumerable.Range(0, 3).Select(i => Disc(at + Mul(Dir(turn + i * 120), 7), 3)).ToArray();
        p.Fill(p.Ink, bolts);
    }
}
