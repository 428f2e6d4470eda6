using Kelthorn.Engine;
using Kelthorn.Rewards;

namespace Kelthorn.Gallery;

/// <summary>
/// Measures frame times on the chests page while the row of a chest expands. The test uses the chests with the most possible rewards.
/// </summary>
internal sealed class ChestCosts : LiveGame
{
    /// <summary>Maximum acceptable frame time, in milliseconds.</summary>
    private const double Worst = 50;

    /// <summary>Time between opening the page and the first measurement, in seconds.</summary>
    private const double UntilPage = 0.2;

    /// <summary>Duration of each measurement, in seconds.</summary>
    private const double Look = 1.5;
    private const int Times = 3;

    public static void Run()
    {
        using var game = new ChestCosts();
        game.For("home page", 3);
        ChestsScreen.Open(ChestType.Chest3);
        game.For("page", UntilPage);
        bool isReached = game.Unroll("first visit", static () => { });
        for (int i = 1; i <= Times; i++)
        {
            isReached &= game.Unroll($"click {i}", game.Click);
            game.Click();
            game.For("collapse", 1);
        }

        Console.WriteLine($"Goal (no frame above {Worst} ms): {(isReached ? "reached" : "MISSED")}");
        foreach (string fault in game.Faults) Console.WriteLine(fault);
    }

    /// <summary>Expands a row, prints the frame times, and returns whether they are below the maximum.</summary>
    /// <param name="part">Name of the measurement.</param>
    /// <param name="begin">Expands the row. Pass an empty action if the row expands automatically.</param>
    private bool Unroll(string part, Action begin)
    {
        begin();
        For(part, Look);
        double[] costs = [.. Frames.Where(frame => frame.Part.Name == part).Select(static frame => frame.Whole).Order()];
        Console.WriteLine($"{part,-12}: {costs.Length} frames, median {costs[costs.Length / 2]:F1}, worst {costs[^1]:F1}");
        return costs[^1] < Worst;
    }

    /// <summary>Clicks the row of a chest, which expands or collapses it.</summary>
    private void Click() => Stage.FindAll<Button>().First(static button => button.Object.Path.EndsWith("Chest4/Card", StringComparison.Ordinal)).Click();
}
