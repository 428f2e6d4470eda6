using SkiaSharp;

namespace Kelthorn.Tools.Font;

/// <summary>Renders sample text with guide lines to a PNG file, in all font weights, to check how the letters look.</summary>
internal static class Proof
{
    public static void Draw(string[] lines, float size, string file)
    {
        List<SKFont> fonts = [.. Weight.All.Select(weight => Load(weight, size))];
        float width = fonts.Max(f => lines.Max(l => f.MeasureText(l))) + size * 0.4f, step = size * 1.25f;
        using var surface = SKSurface.Create(new SKImageInfo((int)width, (int)(step * lines.Length * fonts.Count + size * 0.1f)));
        surface.Canvas.Clear(SKColors.White);

        float y = size;
        foreach (string line in lines)
        {
            foreach (var font in fonts)
            {
                DrawLines(surface.Canvas, y, width, size);
                DrawText(surface.Canvas, line, size * 0.2f, y, font);
                y += step;
            }
        }
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(file, png.ToArray());
    }

    private static SKFont Load(Weight weight, float size)
    {
        using var data = SKData.CreateCopy(Typeface.Build(weight));
        return new(SKTypeface.FromData(data), size) { Subpixel = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias };
    }

    private static void DrawLines(SKCanvas canvas, float y, float width, float size)
    {
        using var paint = new SKPaint { Color = new(255, 90, 60, 110) };
        foreach (float up in new[] { FontMetrics.Baseline, FontMetrics.XHeight, FontMetrics.CapHeight })
            canvas.DrawRect(0, y - up * size / 1000, width, 1, paint);
    }

    /// <summary>Draws text with kerning, which Skia doesn't apply by itself.</summary>
    private static void DrawText(SKCanvas canvas, string text, float x, float y, SKFont font)
    {
        ushort[] glyphs = font.GetGlyphs(text);
        int[] kerns = font.Typeface.GetKerningPairAdjustments(glyphs) ?? [];
        float[] places = font.GetGlyphOffsets(text, x);
        float moved = 0;
        for (int i = 1; i < places.Length; i++)
        {
            if (i <= kerns.Length) moved += kerns[i - 1] * font.Size / font.Typeface.UnitsPerEm;
            places[i] += moved;
        }

        using var paint = new SKPaint { IsAntialias = true, Color = new(30, 30, 40) };
        using var blob = SKTextBlob.CreateHorizontal(text, font, places, y);
        if (blob != null) canvas.DrawText(blob, 0, 0, paint);
    }
}
