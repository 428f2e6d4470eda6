using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws a gift that burns up because the player has no free slot for it. The flames spread upwards, and scraps of ash rise.
/// </summary>
public static class BurningGift
{
    private const int EdgeSegments = 14, FlameCount = 5, ScrapCount = 18;

    /// <summary>Initial distance of the burning edge below the gift's centre, as a multiple of half the lid's width.</summary>
    private const float EdgeStart = 1.25f;

    /// <summary>Total distance that the burning edge moves up, as a multiple of half the lid's width.</summary>
    private const float EdgeTravel = 2.5f;

    /// <summary>Height of the charred paper above the burning edge, as a multiple of half the lid's width.</summary>
    private const float CharredHeight = 0.3f;

    /// <summary>Height of the glow above the burning edge, as a multiple of half the lid's width.</summary>
    private const float GlowHeight = 0.16f;

    /// <summary>Draws one frame of the burning animation.</summary>
    /// <inheritdoc cref="Gift.Draw"/>
    /// <param name="progress">Progress of the animation, from 0 to 1. At 0.8, the whole gift has burnt.</param>
    public static void Draw(Paper p, SKPoint at, float r, int rarity, float progress)
    {
        // At 0.8, the whole gift has burnt. After that, the last scraps of ash shrink.
        float edge = EdgeStart - EdgeTravel * MathF.Min(1, progress * 1.25f);
        float fade = 1 - MathF.Max(0, progress * 5 - 4);
        var canvas = p.Canvas;
        canvas.SaveLayer(SKRect.Create(at.X - 2 * r, at.Y - 2 * r, 4 * r, 4 * r), null);
        Gift.Draw(p, at, r, rarity);
        Burn(edge - CharredHeight, p.Ink, SKBlendMode.SrcATop);
        Burn(edge - GlowHeight, Element.Fire.Outer, SKBlendMode.SrcATop);
        Burn(edge - GlowHeight / 2, Element.Fire.Inner, SKBlendMode.SrcATop);
        Burn(edge, SKColors.Transparent, SKBlendMode.Clear);
        canvas.Restore();

        if (edge is < 1 and > -0.6f)
        {
            p.DrawElement(Element.Fire, size => Join([.. Enumerable.Range(0, FlameCount).Select(i =>
            {
                float x = (i - (FlameCount - 1) / 2f) * 0.36f, high = 0.5f + 0.3f * MathF.Sin(progress * 40 + i * 2.1f);
                return Thorn(at + P(x * r, (edge + 0.08f) * r), 0.44f * r * size, high * r * size, 0.12f * r * MathF.Sin(progress * 31 + i), 0.1f);
            })]));
        }

        for (int i = 0; i < ScrapCount; i++)
        {
            float x = (i * 5 % ScrapCount / (ScrapCount - 1f) - 0.5f) * 1.6f;
            float startY = EdgeStart - EdgeTravel * i / ScrapCount;
            float rise = (startY - edge) * 0.9f;
            if (rise <= 0) continue;

            float wide = r * (0.09f - 0.02f * (i % 3)) * fade;
            var scrap = Poly(0, P(-wide, -wide * 0.4f), P(wide, -wide), P(wide * 0.7f, wide), P(-wide, wide * 0.6f));
            var position = at + P((x + 0.25f * MathF.Sin(rise * 3 + i)) * r, (startY - 0.3f - rise) * r);
            p.Fill(i % 4 == 0 ? Element.Fire.Middle : p.Ink, Moved(scrap, position, rise * 160 + i * 40));
        }

        void Burn(float from, SKColor color, SKBlendMode mode)
        {
            using var paint = new SKPaint { IsAntialias = true, Color = color, BlendMode = mode };
            canvas.DrawPath(Below(at, r, from), paint);
        }
    }

    /// <summary>Returns the area below a ragged horizontal line.</summary>
    private static SKPath Below(SKPoint at, float r, float line)
    {
        var corners = new List<SKPoint> { at + P(-2 * r, 2.5f * r) };
        for (int i = 0; i <= EdgeSegments; i++)
            corners.Add(at + P((i * 4f / EdgeSegments - 2) * r, (line + (i * 7 % 5 - 2) * 0.05f) * r));
        corners.Add(at + P(2 * r, 2.5f * r));
        return Poly(0.05f * r, [.. corners]);
    }
}
