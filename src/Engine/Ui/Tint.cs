using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Creates Skia paints that tint an image or turn it grey as it is drawn.</summary>
internal static class Tint
{
    /// <summary>Returns a paint that applies a tint and a grey level to an image, or null if they would leave it unchanged.</summary>
    /// <param name="tint">Colour to multiply every pixel by. White changes nothing. Components above 1 count as 1.</param>
    /// <param name="grey">How grey the image becomes, from 0 (full colour) to 1 (greyscale).</param>
    public static SKPaint? CreatePaint(SKColorF tint, float grey = 0)
    {
        tint = tint.Clamp();
        if (tint == SKColors.White && grey <= 0) return null;
        var paint = new SKPaint { IsAntialias = true, ColorF = SKColorF.Empty.WithAlpha(tint.Alpha) };

        if (grey > 0)
        {
            paint.ColorFilter = SKColorFilter.CreateColorMatrix(Matrix(tint, Math.Min(grey, 1)));
        }
        else if (tint.WithAlpha(1) != SKColors.White)
        {
            paint.ColorFilter = SKColorFilter.CreateBlendMode((SKColor)tint.WithAlpha(1), SKBlendMode.Modulate);
        }
        return paint;
    }

    private static float[] Matrix(SKColorF tint, float grey)
    {
        const float red = 0.299f, green = 0.587f, blue = 0.114f; // luma weights
        float saturation = 1 - grey;

        return
        [
            tint.Red * (saturation + grey * red), tint.Red * grey * green, tint.Red * grey * blue, 0, 0,
            tint.Green * grey * red, tint.Green * (saturation + grey * green), tint.Green * grey * blue, 0, 0,
            tint.Blue * grey * red, tint.Blue * grey * green, tint.Blue * (saturation + grey * blue), 0, 0,
            0, 0, 0, 1, 0,
        ];
    }
}
