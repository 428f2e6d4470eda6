using Kelthorn.Engine;
using Kelthorn.Rewards;

namespace Kelthorn.Gallery;

/// <summary>What the frames cost while a chest is unrolled that can hold nearly everything: when the page is opened for the first time, and then by clicks.</summary>
internal sealed class ChestCosts : LiveGame
{
    private const double Worst = 50, UntilPage = 0.2, Look = 1.5;
    private const int Times = 3;

    public static void Run()
    {
        using var game = new ChestCosts();
        game.For("first page", 3);
        ChestsScreen.Open(ChestType.Chest3);
        game.For("page", UntilPage);
        bool isReached = game.Unroll("first visit", static () => { });
        for (int i = 1; i <= Times; i++)
        {
            isReached &= game.Unroll($"click {i}", game.Click);
            game.Click();
            game.For("rolls up", 1);
        }
        Console.WriteLine($"Goal: none above {Worst}, {(isReached ? "reached" : "MISSED")}");
        foreach (string fault in game.Faults) Console.WriteLine(fault);
    }

    private bool Unroll(string part, Action begin)
    {
        begin();
        For(part, Look);
        double[] costs = [.. Frames.Where(frame => frame.Part.Name == part).Select(static frame => frame.Whole).Order()];
        Console.WriteLine($"{part,-12}: {costs.Length} frames, median {costs[costs.Length / 2]:F1}, worst {costs[^1]:F1}");
        return costs[^1] < Worst;
    }

    private void Click() => Stage.FindAll<Button>().First(static button => button.Object.Path.EndsWith("Chest4/Card", StringComparison.Ordinal)).Click();
}
