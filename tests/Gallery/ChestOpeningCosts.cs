using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Gallery;

/// <summary>
/// Measures frame times, excluding JIT compilation, while a chest is opened and all its cards are turned over. The first opening runs with
/// a cold image cache.
/// </summary>
internal sealed class ChestOpeningCosts : LiveGame
{
    /// <summary>Maximum acceptable median frame time, in milliseconds.</summary>
    private const double MedianGoal = 1000 / 60.0;

    /// <summary>Maximum acceptable 95th percentile of the frame times, in milliseconds.</summary>
    private const double P95Goal = 20;

    /// <summary>Maximum acceptable frame time, in milliseconds.</summary>
    private const double MaxFrameTime = 50;

    /// <summary>Time for the cards to fly out of the chest and fan out, in seconds.</summary>
    private const double CardsAppearSeconds = 2.1;

    /// <summary>Time to wait after turning over each card, in seconds.</summary>
    private const double SecondsPerCard = 1.2;

    /// <summary>Time for the popup to close, in seconds.</summary>
    private const double CloseSeconds = 1;
    private const int OpeningCount = 3;

    public static void Run()
    {
        using var game = new ChestOpeningCosts();
        game.RunFor("home page", 3);
        Console.WriteLine($"{"",-20}{"frames",8}{"median",9}{"p95",11}{"worst",8}");
        for (int i = 1; i <= OpeningCount; i++)
        {
            game.ClearMeasurements();
            game.OpenChest();
            game.Print(i);
            game.RunFor("closes", CloseSeconds);
        }
        foreach (string error in game.Errors) Console.WriteLine(error);
    }

    /// <summary>Gives the player a chest, opens it, turns over all cards and closes the popup.</summary>
    private void OpenChest()
    {
        ChestProfile.AddChestValue(ChestType.Chest4, 1, ChestGainSource.CheatPanel);
        ChestOpeningPopup.Open(SettingsProvider.GetChestSettings(ChestType.Chest4)!);
        RunUntil("opens", () => Stage.FindAll<RewardCard>().Any());
        RunFor("opens", CardsAppearSeconds);

        int cards = Stage.FindAll<RewardCard>().Count();
        for (int i = 1; i <= cards; i++)
        {
            Press($"card {i}", KeyCode.Enter);
            RunFor($"card {i}", SecondsPerCard);
        }

        Press("all", KeyCode.Enter);
        RunFor("all", SecondsPerCard);
        Press("closes", KeyCode.Enter);
        RunFor("closes", CloseSeconds);
    }

    private void Press(string phase, KeyCode key)
    {
        RunFrame(phase, new InputEvent.Key(key, true));
        RunFrame(phase, new InputEvent.Key(key, false));
    }

    /// <summary>Prints the frame times of a chest opening: each phase, each slow frame, and a summary.</summary>
    /// <param name="opening">Index of the opening, starting at 1.</param>
    private void Print(int opening)
    {
        foreach (var phase in Phases) Print(phase.Name, [.. Frames.Where(frame => frame.Phase == phase)]);
        foreach (var frame in Frames.Where(static frame => GetTimeWithoutCompilation(frame) > MaxFrameTime))
        {
            Console.WriteLine(
                $"  {frame.Phase.Name} after {frame.Start - frame.Phase.Start:F2} s: "
                + $"update {frame.Update:F0}, drawing {frame.Drawing:F0}, compilation {frame.Compilation:F0}");
        }

        var (median, p95, worst) = Print($"opening {opening}", Frames);
        bool isReached = median < MedianGoal && p95 < P95Goal && worst < MaxFrameTime;
        Console.WriteLine(
            $"Goal (median below {MedianGoal:F1} ms, p95 below {P95Goal} ms, no frame above {MaxFrameTime} ms): {(isReached ? "reached" : "MISSED")}");
    }

    /// <summary>Returns the duration of a frame, excluding JIT compilation, in milliseconds.</summary>
    private static double GetTimeWithoutCompilation(Frame frame) => frame.Total - frame.Compilation;

    /// <summary>Prints a row of frame time statistics and returns them, in milliseconds. JIT compilation is excluded.</summary>
    private static (double Median, double P95, double Worst) Print(string name, List<Frame> frames)
    {
        double[] frameTimes = [.. frames.Select(GetTimeWithoutCompilation).Order()];
        double GetPercentile(double fraction) => frameTimes[(int)((frameTimes.Length - 1) * fraction)];
        Console.WriteLine($"{name,-20}{frameTimes.Length,8}{GetPercentile(0.5),9:F1}{GetPercentile(0.95),11:F1}{GetPercentile(1),8:F1}");
        return (GetPercentile(0.5), GetPercentile(0.95), GetPercentile(1));
    }
}
