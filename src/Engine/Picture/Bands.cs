using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Has several processors draw a picture: what is drawn is taken down once and then played into horizontal bands, all at the same time. Only the soft edges of
/// shapes that cross a border may come out a shade different.
/// </summary>
internal static class Bands
{
    /// <summary>In pixels. What crosses a border is worked out on both sides of it, so narrower bands gain nothing.</summary>
    private const int MinHeight = 128;

    private static readonly ParallelOptions all = new(), half = new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };

    /// <param name="surface">Where it comes.</param>
    /// <param name="draw">Draws it.</param>
    /// <param name="former">What such a picture has cost so far; without it all processors take part.</param>
    /// <param name="hasTime">Nobody waits for it: it leaves half of the processors to the frames that are shown meanwhile.</param>
    /// <param name="changed">Asked afterwards where the surface doesn't show it yet; everywhere if null.</param>
    public static void Draw(SKSurface surface, Action<SKCanvas> draw, FrameEffort? former = null, bool hasTime = false, Func<SKRectI>? changed = null)
    {
        using var recorder = new SKPictureRecorder();
        draw(recorder.BeginRecording(surface.Canvas.DeviceClipBounds));
        using var picture = recorder.EndRecording();
        var whole = surface.Canvas.DeviceClipBounds;
        // A large part takes longer on one processor than the whole on all.
        if (changed?.Invoke() is { } part && 2L * part.Width * part.Height < (long)whole.Width * whole.Height)
        {
            if (part.IsEmpty) return;
            surface.Canvas.Save();
            surface.Canvas.ClipRect(part);
            surface.Canvas.DrawPicture(picture);
            surface.Canvas.Restore();
            return;
        }
        using var pixels = surface.PeekPixels();            // none on a graphics card
        int count = former?.NeedsOne(picture) == true ? 1 : Math.Min(Environment.ProcessorCount, (pixels?.Height ?? 0) / MinHeight);
        if (count < 2)
        {
            var cost = Measure(() => surface.Canvas.DrawPicture(picture));
            former?.Note(cost);
            return;
        }
        long ticks = 0;
        Parallel.For(0, count, hasTime ? half : all, i =>
        {
            var cost = Measure(() => Play(picture, pixels!, pixels!.Height * i / count, pixels.Height * (i + 1) / count));
            Interlocked.Add(ref ticks, cost.Ticks);
        });
        former?.NoteBands(new(ticks));
    }

    [SuppressMessage("ApiDesign", "RS0030", Justification = "What a processor spends has nothing to do with the game's time")]
    private static TimeSpan Measure(Action work)
    {
        long start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start);
    }

    private static void Play(SKPicture picture, SKPixmap pixels, int top, int bottom)
    {
        using var band = SKSurface.Create(pixels.Info, pixels.GetPixels(), pixels.RowBytes);
        band.Canvas.ClipRect(new(0, top, pixels.Width, bottom));
        band.Canvas.DrawPicture(picture);
    }
}
