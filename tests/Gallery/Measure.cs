using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Gallery.Scenes;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>
/// What a frame of a battle against a bot costs on the processor at 1920 x 1080, in milliseconds: two archers, all that lies over them, and a camera that aims,
/// follows the arrow and goes on to the next.
/// </summary>
internal static class Measure
{
    private const double Goal = 16, GoalForNearlyAll = 20, FrameLength = 1 / 60.0, Patience = 30;
    private const int Turns = 4;

    private static readonly Vector2 hand = new(700, 560), way = new(-300, -110);

    public static void Run(string world)
    {
        var info = new SKImageInfo((int)Style.W, (int)Style.H, SKColorType.Bgra8888, SKAlphaType.Opaque);
        using var surface = SKSurface.Create(info);
        using var headless = new HeadlessStage(info.Width, info.Height) { AllowsFaults = true };
        var stage = headless.Stage;
        var costs = new Dictionary<string, List<(double Steps, double Drawing)>>();
        string phase = "";
        void Frame(params InputEvent[] events)
        {
            double steps = Cost.Of(() => stage.Advance(FrameLength, events));
            double drawing = Cost.Of(() =>
            {
                stage.Draw(surface);
                stage.EndFrame();
            });
            if (phase == "" || IsOver()) return;
            string name = FindBotPhase() ?? phase;
            if (!costs.TryGetValue(name, out var list)) costs[name] = list = [];
            list.Add((steps, drawing));
        }

        void Until(Func<bool> condition)
        {
            for (double passed = 0; !IsOver() && !condition() && passed < Patience; passed += FrameLength) Frame();
        }

        Start(headless, Enum.Parse<World>(world, ignoreCase: true));
        for (int turn = 0; turn < Turns; turn++)
        {
            Until(CanAim);
            if (IsOver()) break;
            phase = "rest";
            for (int i = 0; i < 60; i++) Frame();
            phase = "aim";
            int side = RoundController.I.GetCurrentArcher().Side == Side.Left ? 1 : -1;
            Frame(new InputEvent.MouseButton(0, true, hand));
            for (int i = 1; i <= 60; i++) Frame(new InputEvent.PointerMoved(hand + way * new Vector2(side, 1) * MathF.Min(1, i / 30f)));
            phase = "flight and next turn";
            Frame(new InputEvent.MouseButton(0, false, hand + way * new Vector2(side, 1)));
            bool hasBotShot = false;
            Until(() => (hasBotShot |= RoundController.I.GetCurrentArcher().IsBot) && CanAim());
            phase = "";
        }
        Print(costs);
    }

    /// <summary>One may have won before all turns are played.</summary>
    private static bool IsOver() => !RoundController.Exists;

    private static bool CanAim() => RoundUI.Exists && RoundUI.I.CurrentArcher is { } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown;

    /// <summary>What a bot does whose turn it is. While it looks for its shot, its own mark is out of the way.</summary>
    private static string? FindBotPhase() => RoundController.I.GetCurrentArcher() switch
    {
        { IsBot: false } => null,
        { Body.Stuff.Target.Object.IsActive: false } => "bot's search",
        _ => "bot's turn",
    };

    private static void Start(HeadlessStage stage, World world)
    {
        MenuScenes.StartPlayed();
        stage.Run(4);
        Profile.ProfileManager.Profile.OpenedMaps = [world];
        BotMatch.Prepare(botLevel: 5);
        SceneLoader.LoadScene(SceneId.Round);
        stage.RunUntil(static () => RoundController.Exists);
    }

    private static void Print(Dictionary<string, List<(double Steps, double Drawing)>> costs)
    {
        Console.WriteLine($"{"",-26}{"frames",8}{"steps",8}{"drawing",10}{"median",10}{"95 of 100",12}{"worst",8}");
        foreach (var (name, all) in costs) Print(name, all);
        var whole = costs.Values.SelectMany(static all => all).ToList();
        Print("all", whole);
        double median = At(whole, 0.5, static c => c.Steps + c.Drawing), most = At(whole, 0.95, static c => c.Steps + c.Drawing);
        Console.WriteLine($"Goal: a median below {Goal} and 95 of 100 below {GoalForNearlyAll}, {(median < Goal && most < GoalForNearlyAll ? "reached" : "MISSED")}");
    }

    private static void Print(string name, List<(double Steps, double Drawing)> all) => Console.WriteLine(
        $"{name,-26}{all.Count,8}{At(all, 0.5, static c => c.Steps),8:F2}{At(all, 0.5, static c => c.Drawing),10:F2}{At(all, 0.5, static c => c.Steps + c.Drawing),10:F2}"
        + $"{At(all, 0.95, static c => c.Steps + c.Drawing),12:F2}{At(all, 1, static c => c.Steps + c.Drawing),8:F1}");

    private static double At(List<(double, double)> all, double part, Func<(double Steps, double Drawing), double> of) =>
        all.Select(of).Order().ElementAt((int)((all.Count - 1) * part));
}
