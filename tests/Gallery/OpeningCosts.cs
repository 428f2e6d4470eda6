using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Gallery;

/// <summary>
/// What the frames cost from the click that opens the best chest until all its cards are turned, without the time in which code is compiled. The first opening meets
/// everything for the first time.
/// </summary>
internal sealed class OpeningCosts : LiveGame
{
    private const double Goal = 1000 / 60.0, GoalForNearlyAll = 20, Worst = 50;
    private const double UntilFan = 2.1, Look = 1.2, Close = 1;
    private const int Openings = 3;

    public static void Run()
    {
        using var game = new OpeningCosts();
        game.For("first page", 3);
        Console.WriteLine($"{"",-20}{"frames",8}{"median",9}{"95 of 100",11}{"worst",8}");
        for (int i = 1; i <= Openings; i++)
        {
            game.Forget();
            game.Open();
            game.Print(i);
            game.For("closes", Close);
        }
        foreach (string fault in game.Faults) Console.WriteLine(fault);
    }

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

    private void Print(int opening)
    {
        foreach (var part in Parts) Print(part.Name, [.. Frames.Where(frame => frame.Part == part)]);
        foreach (var frame in Frames.Where(static frame => CostOf(frame) > Worst))
            Console.WriteLine($"  {frame.Part.Name} after {frame.Start - frame.Part.Start:F2} s: steps {frame.Steps:F0}, drawing {frame.Drawing:F0}, compiling {frame.Compiling:F0}");
        var (median, most, worst) = Print($"opening {opening}", Frames);
        Console.WriteLine($"Goal: a median below {Goal:F1}, 95 of 100 below {GoalForNearlyAll}, none above {Worst}, {(median < Goal && most < GoalForNearlyAll && worst < Worst ? "reached" : "MISSED")}");
    }

    private static double CostOf(Frame frame) => frame.Whole - frame.Compiling;

    private static (double Median, double Most, double Worst) Print(string name, List<Frame> frames)
    {
        double[] costs = [.. frames.Select(CostOf).Order()];
        double At(double part) => costs[(int)((costs.Length - 1) * part)];
        Console.WriteLine($"{name,-20}{costs.Length,8}{At(0.5),9:F1}{At(0.95),11:F1}{At(1),8:F1}");
        return (At(0.5), At(0.95), At(1));
    }
}
