using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Captures the blurred image of the page that is shown behind popups.</summary>
internal static class UIBlurTake
{
    /// <summary>Blur radius, in canvas units.</summary>
    private const float BlurRadius = 16;

    /// <summary>
    /// Canvas units per pixel of the captured image. Blurring hides the low resolution, and a small image is much faster to create.
    /// </summary>
    private const float DownsampleRate = 6;

    /// <summary>Returns a small, blurred image of the current page, as a duotone in the colours of the given visual theme.</summary>
    public static SKImage TakeBlur(PaperWorld world)
    {
        float pixelsPerUnit = Canvas.PixelsPerUnit;
        using var plain = Stage.Current.Renderer.Snapshot(1 / (pixelsPerUnit * DownsampleRate), BlurRadius * pixelsPerUnit, BelongsToPage);
        using var toned = SKSurface.Create(plain.Info);

        using var tones = CardParts.CreateDuotoneFilter(world);
        using var paint = new SKPaint { ColorFilter = tones };
        toned.Canvas.DrawImage(plain, 0, 0, SKSamplingOptions.Default, paint);
        return toned.Snapshot();
    }

    /// <summary>Returns whether a layer belongs to the page, rather than to the popups or the transition screen in front.</summary>
    private static bool BelongsToPage(IScreenLayer layer) => layer is { SortingLayer: SortingLayer.Default, SortingOrder: < OverlayPopupController.Order };
}
