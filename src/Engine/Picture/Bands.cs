using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Has several processors draw a picture: what is drawn is taken down once and then played into horizontal bands, all at the same time. Only the soft edges of
/// shapes that cross a border may come out a shade different.
/// </summary>
internal static class Bands
{
    /// <summary>In pixels. What crosses a border is worked out on both sides of it, so narrower bands gain nothing.</summary>
    private const int LeastHeight = 128;

    public static void Draw(SKSurface surface, Action<SKCanvas> draw)
    {
        using var recorder = new SKPictureRecorder();
        draw(recorder.BeginRecording(surface.Canvas.DeviceClipBounds));
        using var picture = recorder.EndRecording();
        using var pixels = surface.PeekPixels();            // none on a graphics card
        int count = Math.Min(Environment.ProcessorCount, (pixels?.Height ?? 0) / LeastHeight);
        if (count < 2) surface.Canvas.DrawPicture(picture);
        else Parallel.For(0, count, i => Play(picture, pixels!, pixels!.Height * i / count, pixels.Height * (i + 1) / count));
    }

    private static void Play(SKPicture picture, SKPixmap pixels, int top, int bottom)
    {
        using var band = SKSurface.Create(pixels.Info, pixels.GetPixels(), pixels.RowBytes);
        band.Canvas.ClipRect(new(0, top, pixels.Width, bottom));
        band.Canvas.DrawPicture(picture);
    }
}
