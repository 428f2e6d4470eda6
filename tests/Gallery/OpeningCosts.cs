using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Gallery;

/// <summary>
/// Measures frame times while a chest is opened and all its cards are turned over. JIT compilation doesn't count. In the first opening, no
/// pictures are cached yet.
/// </summary>
internal sealed class OpeningCosts : LiveGame
{
    /// <summary>Maximum acceptable median of the frame times, in milliseconds.</summary>
    private const double Goal = 1000 / 60.0;

    /// <summary>Maximum acceptable 95th percentile of the frame times, in milliseconds.</summary>
    private const double GoalForNearlyAll = 20;

    /// <summary>Maximum acceptable frame time, in milliseconds.</summary>
    private const double Worst = 50;

    /// <summary>Time that the cards take to fly out and form a fan, in seconds.</summary>
    private const double UntilFan = 2.1;

    /// <summary>Time to wait after each card, in seconds.</summary>
    private const double Look = 1.2;

    /// <summary>Time that the popup takes to close, in seconds.</summary>
    private const double Close = 1;
    private const int Openings = 3;

    public static void Run()
    {
        using var game = new OpeningCosts();
        game.For("home page", 3);
        Console.WriteLine($"{"",-20}{"frames",8}{"median",9}{"p95",11}{"worst",8}");
        for (int i = 1; i <= Openings; i++)
        {
            game.Forget();
            game.Open();
            game.Print(i);
            game.For("closes", Close);
        }
        foreach (string fault in game.Faults) Console.WriteLine(fault);
    }

    /// <summary>Gives the player a chest, opens it, turns over all cards and closes the popup.</summary>
    private void Open()
    {
        ChestProfile.AddChestValue(ChestType.Chest4, 1, ChestGainSource.CheatPanel);
        ChestOpeningPopup.Open(SettingsProvider.GetChestSettings(ChestType.Chest4)!);
        Until("opens", () => Stage.FindAll<RewardCard>().Any());
        For("opens", UntilFan);

        int cards = Stage.FindAll<RewardCard>().Count();
        for (int i = 1; i <= cards; i++)
        {
            Press($"card {i}", KeyCode.Enter);
            For($"card {i}", Look);
        }

        Press("all", KeyCode.Enter);
        For("all", Look);
        Press("closes", KeyCode.Enter);
        For("closes", Close);
    }

    private void Press(string part, KeyCode key)
    {
        Advance(part, new InputEvent.Key(key, true));
        Advance(part, new InputEvent.Key(key, false));
    }

    /// <summary>Prints the measurements of an opening: each phase, each slow frame, and a summary.</summary>
    /// <param name="opening">Number of the opening, starting at 1.</param>
    private void Print(int opening)
    {
        foreach (var part in Parts) Print(part.Name, [.. Frames.Where(frame => frame.Part == part)]);
        foreach (var frame in Frames.Where(static frame => CostOf(frame) > Worst))
        {
            Console.WriteLine(
                $"  {frame.Part.Name} after {frame.Start - frame.Part.Start:F2} s: "
                + $"update {frame.Steps:F0}, drawing {frame.Drawing:F0}, compilation {frame.Compiling:F0}");
        }

        var (median, p95, worst) = Print($"opening {opening}", Frames);
        bool isReached = median < Goal && p95 < GoalForNearlyAll && worst < Worst;
        Console.WriteLine(
            $"Goal (median below {Goal:F1} ms, p95 below {GoalForNearlyAll} ms, no frame above {Worst} ms): {(isReached ? "reached" : "MISSED")}");
    }

    /// <summary>Returns the time of a frame without JIT compilation, in milliseconds.</summary>
    private static double CostOf(Frame frame) => frame.Whole - frame.Compiling;

    /// <summary>Prints and returns statistics on the times of some frames, in milliseconds.</summary>
    private static (double Median, double P95, double Worst) Print(string name, List<Frame> frames)
    {
        double[] costs = [.. frames.Select(CostOf).Order()];
        double At(double part) => costs[(int)((costs.Length - 1) * part)];
        Console.WriteLine($"{name,-20}{costs.Length,8}{At(0.5),9:F1}{At(0.95),11:F1}{At(1),8:F1}");
        return (At(0.5), At(0.95), At(1));
    }
}
