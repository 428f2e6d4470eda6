/*
 * Turns a status effect into a small vector drawing centred on a given point. Draw picks one case
 * per effect and builds its outline from fractions of the half-height. Most cases hand DrawElement
 * a function that builds the outline for a requested size, while the two heart icons fill fixed
 * outlines directly.
 */
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>Draws status effect icons. Each icon resembles the way the effect looks on an archer.</summary>
public static class StatusEffectIcons
{
    /// <summary>Draws a status effect icon. <paramref name="r"/> is half the icon's height.</summary>
    public static void Draw(Paper p, StatusEffectIcon icon, SKPoint at, float r)
    {
        switch (icon)
        {
            case StatusEffectIcon.Fire:
                // Only the radius follows size; the centre stays 0.36 r below the icon's, so
                // smaller outlines shrink towards that point.
                p.DrawElement(Element.Fire, size => Drop(at + P(0, r * 0.36f), r * 0.64f * size, 0.3f));
                break;
            case StatusEffectIcon.Ice:
                p.DrawElement(Element.Ice, size => Star(at, 6, r * size, r * 0.42f * size));
                break;
            case StatusEffectIcon.Spark:
                p.DrawElement(Element.Spark, size => Poly(
                    0, At(0.34f, -1, size), At(-0.56f, 0.16f, size), At(-0.06f, 0.16f, size),
                    At(-0.34f, 1, size), At(0.56f, -0.2f, size), At(0.06f, -0.2f, size)));
                break;
            case StatusEffectIcon.Acid:
                p.DrawElement(Element.Acid, size => Drop(at + P(0, r * 0.36f), r * 0.64f * size, 0));
                break;
            case StatusEffectIcon.Swamp:
                // At size 1 the lower discs overlap (centres 0.85 r apart, radii totalling 1.06 r)
                // and the top one floats free.
                p.DrawElement(Element.Poison, size => Join(
                    Disc(at + P(-r * 0.3f, r * 0.3f), r * 0.62f * size),
                    Disc(at + P(r * 0.5f, r * 0.02f), r * 0.44f * size),
                    Disc(at + P(-r * 0.1f, -r * 0.66f), r * 0.3f * size)));
                break;
            case StatusEffectIcon.Wound:
                var heart = Icons.Outline(Icon.Heart, at, r);
                // The zigzag spans y from -1 to 1, the heart's full height, so subtracting it
                // leaves a crack right through.
                p.Fill(Element.Blood.Middle, heart.Less(Poly(
                    0, At(0.16f, -1, 1), At(-0.2f, -0.1f, 1), At(0.16f, 0.1f, 1), At(-0.1f, 1, 1),
                    At(0.36f, -0.06f, 1), At(0.02f, -0.24f, 1), At(0.4f, -1, 1))));
                break;
            case StatusEffectIcon.Healing:
                p.Fill(Element.Blood.Inner, Icons.Outline(Icon.Heart, at, r));
                // Must follow the heart, which would otherwise cover it.
                p.Fill(Element.Blood.Middle, Icons.Outline(Icon.Plus, at, r * 0.4f));
                break;
        }

        // Scales around the icon's centre, with negative y upwards: for r = 20 and size = 0.5,
        // (0.34, -1) lands 3.4 right and 10 up.
        SKPoint At(float x, float y, float size) => at + P(x * r * size, y * r * size);
    }
}
