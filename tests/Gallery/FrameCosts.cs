using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>
/// Measures the frame times of a scene, rendered on the CPU at 1920x1080. The scene runs twice, and only the second run is measured. By
/// then, the code is compiled and all content is loaded, as when a player opens a page. The image cache is cleared between the runs.
/// </summary>
internal static class FrameCosts
{
    /// <summary>Game time that passes per frame, in seconds.</summary>
    private const double FrameLength = 1 / 60.0;

    /// <summary>Number of measured frames.</summary>
    private const int FrameCount = 180;

    /// <summary>How many of the slowest frames to print.</summary>
    private const int PrintedFrames = 8;

    /// <summary>Prints the slowest frames of a scene and a summary of all frames. Times are in milliseconds.</summary>
    public static void Run(Entry entry)
    {
        Play(entry);
        PictureCache.ForgetAll();
        var costs = Play(entry);

        Console.WriteLine($"{"frame",6}{"update",10}{"drawing",10}");
        var slowest = costs.OrderByDescending(static c => c.Update + c.Drawing).Take(PrintedFrames);
        foreach (var (frame, update, drawing) in slowest.OrderBy(static c => c.Frame))
            Console.WriteLine($"{frame,6}{update,10:F1}{drawing,10:F1}");

        double[] sorted = [.. costs.Select(static c => c.Update + c.Drawing).Order()];
        Console.WriteLine($"median {sorted[FrameCount / 2]:F1}, p95 {sorted[FrameCount * 95 / 100]:F1}");
    }

    /// <summary>Runs a scene and returns the update and drawing times of each frame, in milliseconds.</summary>
    private static List<(int Frame, double Update, double Drawing)> Play(Entry entry)
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)Style.W, (int)Style.H, SKColorType.Bgra8888, SKAlphaType.Opaque));
        using var headless = new HeadlessStage();
        entry.Build();
        if (entry.MeasuredInput is not null)
        {
            entry.Play(headless);
            headless.Stage.Draw(surface);
            headless.Stage.EndFrame();
        }

        var costs = new List<(int, double, double)>();
        for (int i = 0; i < FrameCount; i++)
        {
            var events = entry.MeasuredInput?.Invoke(i) ?? [];
            double update = ActionTimer.Measure(() => headless.Stage.Advance(FrameLength, events));
            double drawing = ActionTimer.Measure(() =>
            {
                headless.Stage.Draw(surface);
                headless.Stage.EndFrame();
            });
            costs.Add((i, update, drawing));
        }
        return costs;
    }
}
