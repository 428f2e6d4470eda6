using SkiaSharp;

namespace Kelthorn.Engine.Tests;

public sealed class BandsTest
{
    private static readonly SKImageInfo size = new(900, 1000);

    /// <summary>Curves that are cut at a border bend by a trace, and soft light is scattered otherwise: both can't be seen.</summary>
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

    /// <summary>What scenery consists of: light that fades, blurred shadows and layers, all across the borders.</summary>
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
