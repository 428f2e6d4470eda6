using Kelthorn.Engine;
using Kelthorn.Rewards;

namespace Kelthorn.Gallery;

/// <summary>
/// Measures frame times while a chest's row expands on the chests page. Uses the chest types with the most possible rewards.
/// </summary>
internal sealed class ChestPageCosts : LiveGame
{
    /// <summary>Maximum acceptable frame time, in milliseconds.</summary>
    private const double MaxFrameTime = 50;

    /// <summary>Time between opening the page and the first measurement, in seconds.</summary>
    private const double InitialDelay = 0.2;

    /// <summary>Duration of each measurement, in seconds.</summary>
    private const double MeasureSeconds = 1.5;
    private const int ClickCount = 3;

    public static void Run()
    {
        using var game = new ChestPageCosts();
        game.RunFor("home page", 3);
        ChestsScreen.Open(ChestType.Chest3);
        game.RunFor("page", InitialDelay);
        bool isReached = game.MeasureExpansion("first visit", static () => { });
        for (int i = 1; i <= ClickCount; i++)
        {
            isReached &= game.MeasureExpansion($"click {i}", game.ClickRow);
            game.ClickRow();
            game.RunFor("collapse", 1);
        }

        Console.WriteLine($"Goal (no frame above {MaxFrameTime} ms): {(isReached ? "reached" : "MISSED")}");
        foreach (string error in game.Errors) Console.WriteLine(error);
    }

    /// <summary>
    /// Expands a chest's row, prints the frame times, and returns whether all of them are below <see cref="MaxFrameTime"/>.
    /// </summary>
    /// <param name="phase">Name under which the frames are recorded and printed.</param>
    /// <param name="expand">Expands the row. Pass an empty action if the row expands automatically.</param>
    private bool MeasureExpansion(string phase, Action expand)
    {
        expand();
        RunFor(phase, MeasureSeconds);
        double[] frameTimes = [.. Frames.Where(frame => frame.Phase.Name == phase).Select(static frame => frame.Total).Order()];
        Console.WriteLine($"{phase,-12}: {frameTimes.Length} frames, median {frameTimes[frameTimes.Length / 2]:F1}, worst {frameTimes[^1]:F1}");
        return frameTimes[^1] < MaxFrameTime;
    }

    /// <summary>Clicks the Chest4 row to expand or collapse it.</summary>
    private void ClickRow() => Stage.FindAll<Button>().First(static button => button.Object.Path.EndsWith("Chest4/Card", StringComparison.Ordinal)).Click();
}
