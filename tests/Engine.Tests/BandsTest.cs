using SkiaSharp;

namespace Kelthorn.Engine.Tests;

public sealed class BandsTest
{
    private static readonly SKImageInfo size = new(900, 1000);

    /// <summary>
    /// Ignores differences that nobody can see. Curves change slightly at the border between two bands, and gradients are dithered
    /// differently.
    /// </summary>
    [Test]
    public void NobodySeesThatAPictureWasDrawnInBands()
    {
        using SKSurface whole = SKSurface.Create(size), inBands = SKSurface.Create(size);
        Paint(whole.Canvas);
        Bands.Draw(inBands, Paint);

        using SKPixmap wanted = whole.PeekPixels()!, drawn = inBands.PeekPixels()!;
        int clear = 0;
        for (int i = 0; i < wanted.BytesSize; i++)
            if (Math.Abs(drawn.GetPixelSpan()[i] - wanted.GetPixelSpan()[i]) > 2) clear++;
        Assert.That(clear, Is.LessThan(wanted.BytesSize / 1000));
    }

    /// <summary>Draws a gradient, blurred shadows and layers, like real scenery. All of them span several bands.</summary>
    private static void Paint(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Indigo);
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 14);
        using var light = SKShader.CreateRadialGradient(new(300, 300), 800, [SKColors.Gold, SKColors.Purple], SKShaderTileMode.Clamp);
        using var shadow = new SKPaint { IsAntialias = true, MaskFilter = blur, Color = SKColors.Black.WithAlpha(120) };
        using var sheet = new SKPaint { IsAntialias = true, IsDither = true, Shader = light };

        canvas.Scale(0.8f);
        for (int i = 0; i < 5; i++)
        {
            canvas.SaveLayer();
            canvas.DrawOval(500, 600, 450 - 60 * i, 560 - 70 * i, shadow);
            canvas.DrawOval(500, 580, 450 - 60 * i, 560 - 70 * i, sheet);
            canvas.Restore();
        }
    }
}
