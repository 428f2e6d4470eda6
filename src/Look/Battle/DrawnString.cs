using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Renders the on-screen bowstring that shows how far the player has dragged to aim.</summary>
public static class DrawnString
{
    /// <summary>Radius of the grip, the disc at the dragged end of the string, in canvas units.</summary>
    public const float GripRadius = 25;

    private const float EdgeWidth = 3;

    /// <summary>Width of the string before it is pulled, in canvas units.</summary>
    private const float SlackWidth = 15;

    /// <summary>Width of the string at full draw, in canvas units.</summary>
    private const float TautWidth = 7;

    /// <summary>Renders the string, the grip, and the ring that shows how far the string must be pulled for a shot.</summary>
    /// <param name="p">The paper to draw on.</param>
    /// <param name="start">Start position of the drag.</param>
    /// <param name="hand">Position of the grip, at the dragged end of the string.</param>
    /// <param name="minLength">Minimum length of the string for a shot, in canvas units.</param>
    /// <param name="pull">How far the string is pulled, from 0 (slack) to 1 (full draw).</param>
    /// <param name="canShoot">Whether the string is pulled far enough for a shot.</param>
    /// <param name="gripAngle">Rotation of the grip, in degrees anticlockwise.</param>
    /// <param name="stripeOffset">
    /// How far the stripes on the string have moved towards the grip, in canvas units. Negative if they have moved away from it.
    /// </param>
    /// <param name="team">The player's team. The string takes on its colour when it is ready for a shot.</param>
    public static void Draw(
        Paper p, SKPoint start, SKPoint hand, float minLength, float pull, bool canShoot, float gripAngle, float stripeOffset, Team team)
    {
        SKColor pale = p.World.Tone(0), strip = canShoot ? team.Color : pale;
        Ring(p, start, minLength, canShoot);

        float thick = Lerp(SlackWidth, TautWidth, pull);
        if (SKPoint.Distance(start, hand) > 1)
        {
            var edge = Brush([start, hand], thick + 2 * EdgeWidth, thick * 0.6f + 2 * EdgeWidth);
            var band = Brush([start, hand], thick, thick * 0.6f);
            p.Fill(p.Ink, edge);
            p.Fill(strip, band);
            Stripes(p, start, hand, thick, stripeOffset, canShoot ? Style.Mix(strip, team.Dark, 0.6f) : p.World.Tone(1.6f));
        }
        Grip(p, hand, pull, canShoot, gripAngle, strip);
    }

    /// <summary>
    /// Draws the ring that shows how far the string must be pulled for a shot. Once the string is long enough, only a thin line remains.
    /// </summary>
    private static void Ring(Paper p, SKPoint at, float radius, bool isOutside)
    {
        var ring = Disc(at, radius);
        if (!isOutside) p.Fill(p.World.Tone(0).WithAlpha(90), ring);
        p.Outline(p.Ink.WithAlpha((byte)(isOutside ? 90 : 255)), isOutside ? 2 : 8, ring);
        if (!isOutside) p.Outline(p.World.Tone(0), 3, ring);
    }

    /// <summary>Draws slanting stripes across the string, as if it were twisted. They shrink towards the start of the string.</summary>
    private static void Stripes(Paper p, SKPoint start, SKPoint hand, float thick, float offset, SKColor color)
    {
        const float spacing = 24, width = 7, slant = 0.8f;
        float length = SKPoint.Distance(start, hand);
        SKPoint along = Mul(hand - start, 1 / length), across = P(-along.Y, along.X);

        using var stripes = new SKPathBuilder();
        for (float at = offset - spacing * MathF.Floor(offset / spacing); at < length; at += spacing)
        {
            float half = Lerp(thick, thick * 0.6f, at / length) / 2 * MathF.Min(1, at / spacing);
            SKPoint middle = start + Mul(along, at), edge = Mul(across + Mul(along, slant), half), side = Mul(along, width / 2);
            stripes.AddPoly([middle + edge - side, middle + edge + side, middle - edge + side, middle - edge - side]);
        }
        p.Fill(color, stripes.Done());
    }

    private static void Grip(Paper p, SKPoint at, float pull, bool canShoot, float gripAngle, SKColor face)
    {
        var edge = Disc(at, GripRadius + EdgeWidth);
        var disc = Disc(at, GripRadius);
        p.Fill(p.Ink, edge);
        p.Fill(face, disc);
        if (!canShoot)
        {
            Icons.DrawFlat(p, Icon.Cross, at, GripRadius * 0.5f, p.Ink);
            return;
        }
        p.Arc(at, GripRadius - 7, 6, pull, p.World.Tone(0));
        var bolts = Enumerable.Range(0, 3).Select(i => Disc(at + Mul(Dir(gripAngle + i * 120), 7), 3)).ToArray();
        p.Fill(p.Ink, bolts);
    }
}
