using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Takes the picture that lies behind popups: what the scene shows now, small, blurred and in two tones of its world.</summary>
internal static class UIBlurTake
{
    /// <summary>Units of the canvas.</summary>
    private const float Spread = 16;

    /// <summary>How much smaller the picture is than the canvas: blurred, nobody sees it, and it takes a fraction of the time.</summary>
    private const float DownsampleRate = 6;

    public static SKImage TakeBlur(PaperWorld world)
    {
        float pixels = Canvas.PixelsPerUnit;
        using var plain = Stage.Current.Renderer.Snapshot(1 / (pixels * DownsampleRate), Spread * pixels, IsBehind);
        using var toned = SKSurface.Create(plain.Info);
        using var tones = CardParts.Haze(world);
        using var paint = new SKPaint { ColorFilter = tones };
        toned.Canvas.DrawImage(plain, 0, 0, SKSamplingOptions.Default, paint);
        return toned.Snapshot();
    }

    /// <summary>Neither the popups themselves nor what covers the screen.</summary>
    private static bool IsBehind(IScreenLayer layer) => layer is { SortingLayer: SortingLayer.Default, SortingOrder: < OverlayPopupController.Order };
}
