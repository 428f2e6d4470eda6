using System.Numerics;
using Kelthorn.Engine;
using Tamsel.UI;

namespace Kelthorn.Gallery;

/// <summary>What the frames of a page cost while somebody throws it from one end to the other and back, from its first opening on.</summary>
internal sealed class ScrollCosts : LiveGame
{
    private const double Goal = 20;
    private const int Throws = 8, Steps = 12;

    private static readonly Vector2 right = new(1700, 100), left = new(500, 100);

    public static void Run(string page)
    {
        using var game = new ScrollCosts();
        UiController.ChangeScreen(page);
        game.For("opening", 1);
        Console.WriteLine($"opening: worst {game.Frames.Where(static frame => frame.Part.Name == "opening").Max(static frame => frame.Whole):F0}");
        for (int i = 0; i < Throws; i++) game.Throw(i < Throws / 2 ? right : left, i < Throws / 2 ? left : right);
        double[] costs = [.. game.Frames.Where(static frame => frame.Part.Name == "scrolling").Select(static frame => frame.Whole).Order()];
        double most = costs[(int)((costs.Length - 1) * 0.95)];
        Console.WriteLine($"{costs.Length} frames, median {costs[costs.Length / 2]:F1}, 95 of 100 below {most:F1}, worst {costs[^1]:F1}");
        Console.WriteLine($"Goal: 95 of 100 below {Goal}, {(most < Goal ? "reached" : "MISSED")}");
        foreach (string fault in game.Faults) Console.WriteLine(fault);
    }

    private void Throw(Vector2 from, Vector2 to)
    {
        Advance("scrolling", new InputEvent.PointerMoved(from), new InputEvent.MouseButton(0, true, from));
        for (int i = 1; i <= Steps; i++) Advance("scrolling", new InputEvent.PointerMoved(Vector2.Lerp(from, to, i / (float)Steps)));
        Advance("scrolling", new InputEvent.MouseButton(0, false, to));
        For("scrolling", 0.7);
    }
}
