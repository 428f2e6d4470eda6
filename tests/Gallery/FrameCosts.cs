using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>
/// What the frames of a living entry cost on the processor at 1920 x 1080, in milliseconds, from its first one on, or while somebody moves something. It runs twice, and the second time counts: in
/// the game, too, the code is warm and the tables are read when a page opens. All pictures are painted anew.
/// </summary>
internal static class FrameCosts
{
    private const double FrameLength = 1 / 60.0;
    private const int Frames = 180, Shown = 8;

    public static void Run(Entry entry)
    {
        Play(entry);
        PictureCache.ForgetAll();
        var costs = Play(entry);
        Console.WriteLine($"{"frame",6}{"steps",10}{"drawing",10}");
        foreach (var (frame, steps, drawing) in costs.OrderByDescending(static c => c.Steps + c.Drawing).Take(Shown).OrderBy(static c => c.Frame))
            Console.WriteLine($"{frame,6}{steps,10:F1}{drawing,10:F1}");
        double[] sorted = [.. costs.Select(static c => c.Steps + c.Drawing).Order()];
        Console.WriteLine($"median {sorted[Frames / 2]:F1}, 95 of 100 below {sorted[Frames * 95 / 100]:F1}");
    }

    private static List<(int Frame, double Steps, double Drawing)> Play(Entry entry)
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)Style.W, (int)Style.H, SKColorType.Bgra8888, SKAlphaType.Opaque));
        using var headless = new HeadlessStage();
        entry.Build();
        if (entry.Moves is not null)
        {
            entry.Play(headless);
            headless.Stage.Draw(surface);
            headless.Stage.EndFrame();
        }
        var costs = new List<(int, double, double)>();
        for (int i = 0; i < Frames; i++)
        {
            var events = entry.Moves?.Invoke(i) ?? [];
            double steps = Cost.Of(() => headless.Stage.Advance(FrameLength, events));
            double drawing = Cost.Of(() =>
            {
                headless.Stage.Draw(surface);
                headless.Stage.EndFrame();
            });
            costs.Add((i, steps, drawing));
        }
        return costs;
    }
}
