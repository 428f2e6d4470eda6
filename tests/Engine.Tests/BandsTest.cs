using SkiaSharp;

namespace Kelthorn.Engine.Tests;

public sealed class BandsTest
{
    private static readonly SKImageInfo size = new(900, 1000);

    /// <summary>
    /// Ignores differences too small to see. Curves change slightly where two bands meet, and gradients are dithered differently.
    /// </summary>
    [Test]
    public void APictureDrawnInBandsLooksTheSame()
    {
        using SKSurface whole = SKSurface.Create(size), inBands = SKSurface.Create(size);
        Paint(whole.Canvas);
        BandRenderer.Draw(inBands, Paint);

        using SKPixmap expected = whole.PeekPixels()!, actual = inBands.PeekPixels()!;
        int visibleDifferences = 0;
        for (int i = 0; i < expected.BytesSize; i++)
            if (Math.Abs(actual.GetPixelSpan()[i] - expected.GetPixelSpan()[i]) > 2) visibleDifferences++;
        Assert.That(visibleDifferences, Is.LessThan(expected.BytesSize / 1000));
    }

    /// <summary>Draws a gradient, blurred shadows and layers, like real scenery. All of them span several bands.</summary>
    private static void Paint(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Indigo);
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 14);
        using var gradient = SKShader.CreateRadialGradient(new(300, 300), 800, [SKColors.Gold, SKColors.Purple], SKShaderTileMode.Clamp);
        using var shadowPaint = new SKPaint { IsAntialias = true, MaskFilter = blur, Color = SKColors.Black.WithAlpha(120) };
        using var gradientPaint = new SKPaint { IsAntialias = true, IsDither = true, Shader = gradient };

        canvas.Scale(0.8f);
        for (int i = 0; i < 5; i++)
        {
            canvas.SaveLayer();
            canvas.DrawOval(500, 600, 450 - 60 * i, 560 - 70 * i, shadowPaint);
            canvas.DrawOval(500, 580, 450 - 60 * i, 560 - 70 * i, gradientPaint);
            canvas.Restore();
        }
    }
}
