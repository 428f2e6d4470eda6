using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Draws large images on several CPU cores in parallel. The drawing commands are recorded first, then each core draws a horizontal band of
/// the image. The result looks the same as on a single core, except for tiny differences in soft edges where two bands meet.
/// </summary>
internal static class BandRenderer
{
    /// <summary>
    /// Minimum height of a band, in pixels. Shapes that cross the border between two bands are processed twice, so splitting the image into
    /// even smaller bands would save no time.
    /// </summary>
    private const int MinHeight = 128;

    private static readonly ParallelOptions allCores = new();
    private static readonly ParallelOptions halfOfCores = new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };

    /// <summary>Draws on a surface, using as many CPU cores as are worthwhile.</summary>
    /// <param name="surface">Surface to draw on.</param>
    /// <param name="draw">Draws the whole image. Called once, on the calling thread.</param>
    /// <param name="effort">
    /// Drawing times of previous frames, used to decide whether one core is enough. Pass null to decide by the image height alone.
    /// </param>
    /// <param name="isBackgroundWork">Whether to use only half of the cores and leave the others free to draw frames.</param>
    /// <param name="getChangedArea">
    /// Returns the area of the surface that has to be redrawn, in pixels. Called after <paramref name="draw"/>. Pass null to draw
    /// everything.
    /// </param>
    public static void Draw(
        SKSurface surface, Action<SKCanvas> draw,
        FrameEffort? effort = null,
        bool isBackgroundWork = false,
        Func<SKRectI>? getChangedArea = null)
    {
        using var recorder = new SKPictureRecorder();
        draw(recorder.BeginRecording(surface.Canvas.DeviceClipBounds));
        using var picture = recorder.EndRecording();

        var whole = surface.Canvas.DeviceClipBounds;
        // A large area takes longer on one core than the whole image on all cores.
        if (getChangedArea?.Invoke() is { } changedArea && 2L * changedArea.Width * changedArea.Height < (long)whole.Width * whole.Height)
        {
            if (changedArea.IsEmpty) return;
            surface.Canvas.Save();
            surface.Canvas.ClipRect(changedArea);
            surface.Canvas.DrawPicture(picture);
            surface.Canvas.Restore();
            return;
        }

        using var pixels = surface.PeekPixels();            // null if the GPU draws
        int count = effort?.IsSingleCoreEnough(picture) == true ? 1 : Math.Min(Environment.ProcessorCount, (pixels?.Height ?? 0) / MinHeight);
        if (count < 2)
        {
            var cost = Measure(() => surface.Canvas.DrawPicture(picture));
            effort?.RecordSingleCore(cost);
            return;
        }

        long ticks = 0;
        Parallel.For(0, count, isBackgroundWork ? halfOfCores : allCores, i =>
        {
            var cost = Measure(() => DrawBand(picture, pixels!, pixels!.Height * i / count, pixels.Height * (i + 1) / count));
            Interlocked.Add(ref ticks, cost.Ticks);
        });
        effort?.RecordBands(new(ticks));
    }

    [SuppressMessage("ApiDesign", "RS0030", Justification = "Drawing takes real time, not game time")]
    private static TimeSpan Measure(Action work)
    {
        long start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start);
    }

    private static void DrawBand(SKPicture picture, SKPixmap pixels, int top, int bottom)
    {
        using var band = SKSurface.Create(pixels.Info, pixels.GetPixels(), pixels.RowBytes);
        band.Canvas.ClipRect(new(0, top, pixels.Width, bottom));
        band.Canvas.DrawPicture(picture);
    }
}
