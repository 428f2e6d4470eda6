using System.Numerics;
using Kelthorn.Engine;
using Tamsel.UI;

namespace Kelthorn.Gallery;

/// <summary>
/// Measures frame times while a page opens for the first time and is then scrolled to its end and back with quick flings.
/// </summary>
internal sealed class ScrollCosts : LiveGame
{
    /// <summary>Maximum acceptable 95th percentile of the frame times, in milliseconds.</summary>
    private const double P95Goal = 20;

    /// <summary>Number of flings. The first half goes towards the end of the page, the second half back to the start.</summary>
    private const int FlingCount = 8;

    /// <summary>Duration of each drag, in frames.</summary>
    private const int FramesPerDrag = 12;

    /// <summary>End points of the drags, in pixels. Dragging to the left scrolls towards the end of the page.</summary>
    private static readonly Vector2 rightPosition = new(1700, 100), leftPosition = new(500, 100);

    /// <summary>Opens and scrolls a page, and prints the frame times.</summary>
    /// <param name="page">Name of the page.</param>
    public static void Run(string page)
    {
        using var game = new ScrollCosts();
        UiController.ChangeScreen(page);
        game.RunFor("opening", 1);
        Console.WriteLine($"opening: worst {game.Frames.Where(static frame => frame.Phase.Name == "opening").Max(static frame => frame.Total):F0}");

        for (int i = 0; i < FlingCount; i++)
        {
            bool isTowardsEnd = i < FlingCount / 2;
            game.Fling(isTowardsEnd ? rightPosition : leftPosition, isTowardsEnd ? leftPosition : rightPosition);
        }

        double[] frameTimes = [.. game.Frames.Where(static frame => frame.Phase.Name == "scrolling").Select(static frame => frame.Total).Order()];
        double p95 = frameTimes[(int)((frameTimes.Length - 1) * 0.95)];
        Console.WriteLine($"{frameTimes.Length} frames, median {frameTimes[frameTimes.Length / 2]:F1}, p95 {p95:F1}, worst {frameTimes[^1]:F1}");
        Console.WriteLine($"Goal (p95 below {P95Goal} ms): {(p95 < P95Goal ? "reached" : "MISSED")}");
        foreach (string error in game.Errors) Console.WriteLine(error);
    }

    /// <summary>Drags the page with the mouse and releases it while the mouse is still moving.</summary>
    private void Fling(Vector2 from, Vector2 to)
    {
        RunFrame("scrolling", new InputEvent.PointerMoved(from), new InputEvent.MouseButton(0, true, from));
        for (int i = 1; i <= FramesPerDrag; i++) RunFrame("scrolling", new InputEvent.PointerMoved(Vector2.Lerp(from, to, i / (float)FramesPerDrag)));
        RunFrame("scrolling", new InputEvent.MouseButton(0, false, to));
        RunFor("scrolling", 0.7);
    }
}
