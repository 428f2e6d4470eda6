using System.Numerics;
using Kelthorn.Engine;
using Tamsel.UI;

namespace Kelthorn.Gallery;

/// <summary>Measures frame times while a page opens for the first time, and while it is flung from one end to the other and back.</summary>
internal sealed class ScrollCosts : LiveGame
{
    /// <summary>Maximum acceptable 95th percentile of the frame times, in milliseconds.</summary>
    private const double Goal = 20;

    /// <summary>Number of flings. The first half goes towards the end of the page, the second half back to the start.</summary>
    private const int Throws = 8;

    /// <summary>Number of frames in which the mouse moves before each release.</summary>
    private const int Steps = 12;

    /// <summary>Positions between which the mouse moves, in pixels.</summary>
    private static readonly Vector2 right = new(1700, 100), left = new(500, 100);

    /// <summary>Opens and scrolls a page, and prints the frame times.</summary>
    /// <param name="page">Name of the page.</param>
    public static void Run(string page)
    {
        using var game = new ScrollCosts();
        UiController.ChangeScreen(page);
        game.For("opening", 1);
        Console.WriteLine($"opening: worst {game.Frames.Where(static frame => frame.Part.Name == "opening").Max(static frame => frame.Whole):F0}");

        for (int i = 0; i < Throws; i++)
        {
            bool isTowardsEnd = i < Throws / 2;
            game.Throw(isTowardsEnd ? right : left, isTowardsEnd ? left : right);
        }

        double[] costs = [.. game.Frames.Where(static frame => frame.Part.Name == "scrolling").Select(static frame => frame.Whole).Order()];
        double p95 = costs[(int)((costs.Length - 1) * 0.95)];
        Console.WriteLine($"{costs.Length} frames, median {costs[costs.Length / 2]:F1}, p95 {p95:F1}, worst {costs[^1]:F1}");
        Console.WriteLine($"Goal (p95 below {Goal} ms): {(p95 < Goal ? "reached" : "MISSED")}");
        foreach (string fault in game.Faults) Console.WriteLine(fault);
    }

    /// <summary>Drags the page with the mouse and releases it while the mouse is still moving.</summary>
    private void Throw(Vector2 from, Vector2 to)
    {
        Advance("scrolling", new InputEvent.PointerMoved(from), new InputEvent.MouseButton(0, true, from));
        for (int i = 1; i <= Steps; i++) Advance("scrolling", new InputEvent.PointerMoved(Vector2.Lerp(from, to, i / (float)Steps)));
        Advance("scrolling", new InputEvent.MouseButton(0, false, to));
        For("scrolling", 0.7);
    }
}
