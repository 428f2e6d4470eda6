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
/// Measures the frame times of a battle against a bot, including the HUD and all camera movements. Frames are rendered on the CPU at
/// 1920x1080.
/// </summary>
internal static class BattleCosts
{
    /// <summary>Maximum acceptable median frame time, in milliseconds.</summary>
    private const double MedianGoal = 16;

    /// <summary>Maximum acceptable 95th percentile of the frame times, in milliseconds.</summary>
    private const double P95Goal = 20;

    /// <summary>Game time that passes per frame, in seconds.</summary>
    private const double FrameLength = 1 / 60.0;

    /// <summary>Maximum game time to wait for the player's turn, in seconds.</summary>
    private const double TurnTimeout = 30;

    /// <summary>Maximum number of player turns to measure. The battle may end earlier.</summary>
    private const int Turns = 4;

    /// <summary>Pointer position where the player starts dragging to draw the bow, in pixels from the bottom left corner.</summary>
    private static readonly Vector2 pressPosition = new(700, 560);

    /// <summary>How far the player drags the pointer to draw the bow, in pixels. Mirrored for an archer on the right.</summary>
    private static readonly Vector2 dragOffset = new(-300, -110);

    /// <summary>Plays a battle and prints the frame times.</summary>
    /// <param name="world">Name of the world in which the battle takes place.</param>
    public static void Run(string world)
    {
        var info = new SKImageInfo((int)Style.W, (int)Style.H, SKColorType.Bgra8888, SKAlphaType.Opaque);
        using var surface = SKSurface.Create(info);
        using var headless = new HeadlessStage(info.Width, info.Height) { AllowsErrors = true };
        var stage = headless.Stage;
        var framesByPhase = new Dictionary<string, List<(double Update, double Drawing)>>();
        string phase = "";

        void RunFrame(params InputEvent[] events)
        {
            double update = ActionTimer.Measure(() => stage.Advance(FrameLength, events));
            double drawing = ActionTimer.Measure(() =>
            {
                stage.Draw(surface);
                stage.EndFrame();
            });
            if (phase == "" || IsOver()) return;
            string name = GetBotPhase() ?? phase;
            if (!framesByPhase.TryGetValue(name, out var frames)) framesByPhase[name] = frames = [];
            frames.Add((update, drawing));
        }

        void RunUntil(Func<bool> condition)
        {
            for (double passed = 0; !IsOver() && !condition() && passed < TurnTimeout; passed += FrameLength) RunFrame();
        }

        Start(headless, Enum.Parse<World>(world, ignoreCase: true));
        for (int turn = 0; turn < Turns; turn++)
        {
            RunUntil(CanAim);
            if (IsOver()) break;

            phase = "rest";
            for (int i = 0; i < 60; i++) RunFrame();

            phase = "aim";
            int side = RoundController.I.GetCurrentArcher().Side == Side.Left ? 1 : -1;
            RunFrame(new InputEvent.MouseButton(0, true, pressPosition));
            // The player draws the bow for half a second and then holds it for another half second.
            for (int i = 1; i <= 60; i++) RunFrame(new InputEvent.PointerMoved(pressPosition + dragOffset * new Vector2(side, 1) * MathF.Min(1, i / 30f)));

            phase = "flight and next turn";
            RunFrame(new InputEvent.MouseButton(0, false, pressPosition + dragOffset * new Vector2(side, 1)));
            bool hadBotTurn = false;
            RunUntil(() => (hadBotTurn |= RoundController.I.GetCurrentArcher().IsBot) && CanAim());
            phase = "";
        }
        Print(framesByPhase);
    }

    /// <summary>Whether the battle is over. This can happen before all <see cref="Turns"/> have been measured.</summary>
    private static bool IsOver() => !RoundController.Exists;

    /// <summary>Whether it is the player's turn and the arrow bar is visible.</summary>
    private static bool CanAim() => RoundUI.Exists && RoundUI.I.CurrentArcher is { } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown;

    /// <summary>
    /// Returns the name under which to record a frame of the bot's turn, or null during the player's turn. A bot that is searching for a
    /// trajectory can be recognised by its own archer's aim target, which is disabled during the search.
    /// </summary>
    private static string? GetBotPhase() => RoundController.I.GetCurrentArcher() switch
    {
        { IsBot: false } => null,
        { Body.Stuff.Target.Object.IsActive: false } => "bot's search",
        _ => "bot's turn",
    };

    /// <summary>Starts the game and then a battle against a bot in the given world.</summary>
    private static void Start(HeadlessStage stage, World world)
    {
        MenuScenes.StartAfterTutorial();
        stage.Run(4); // until the home page is shown
        var profile = Profile.ProfileManager.Profile;
        profile.OpenedMaps = [world];
        profile.NumOfPlayedBattles = 20;                    // a player's first battles take place in predefined levels
        BotMatch.Prepare(botLevel: 5);
        SceneLoader.LoadScene(SceneId.Round);
        stage.RunUntil(static () => RoundController.Exists);
    }

    private static void Print(Dictionary<string, List<(double Update, double Drawing)>> framesByPhase)
    {
        Console.WriteLine($"{"",-26}{"frames",8}{"update",8}{"drawing",10}{"median",10}{"p95",12}{"worst",8}");
        foreach (var (name, all) in framesByPhase) Print(name, all);
        var allFrames = framesByPhase.Values.SelectMany(static all => all).ToList();
        Print("all", allFrames);

        double median = GetPercentile(allFrames, 0.5, static c => c.Update + c.Drawing);
        double p95 = GetPercentile(allFrames, 0.95, static c => c.Update + c.Drawing);
        bool isReached = median < MedianGoal && p95 < P95Goal;
        Console.WriteLine($"Goal (median below {MedianGoal} ms, p95 below {P95Goal} ms): {(isReached ? "reached" : "MISSED")}");
    }

    private static void Print(string name, List<(double Update, double Drawing)> all) => Console.WriteLine(
        $"{name,-26}{all.Count,8}{GetPercentile(all, 0.5, static c => c.Update),8:F2}{GetPercentile(all, 0.5, static c => c.Drawing),10:F2}"
        + $"{GetPercentile(all, 0.5, static c => c.Update + c.Drawing),10:F2}{GetPercentile(all, 0.95, static c => c.Update + c.Drawing),12:F2}"
        + $"{GetPercentile(all, 1, static c => c.Update + c.Drawing),8:F1}");

    /// <summary>Returns a percentile of the frame times.</summary>
    /// <param name="frames">The measured frames.</param>
    /// <param name="fraction">The percentile as a fraction: 0.5 is the median, 1 the maximum.</param>
    /// <param name="selector">Selects the time to evaluate, such as the update time or the total.</param>
    private static double GetPercentile(List<(double, double)> frames, double fraction, Func<(double Update, double Drawing), double> selector) =>
        frames.Select(selector).Order().ElementAt((int)((frames.Count - 1) * fraction));
}
