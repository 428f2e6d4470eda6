using System.Diagnostics;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Gallery.Scenes;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Progression;
using Kelthorn.Ui;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Gallery;

/// <summary>
/// Somebody goes through all pages and plays a duel, some rounds of it, in real time at 1920 x 1080 on the processor: how long each part took, what its frames cost
/// in milliseconds, and how many processors were busy. Time in which the machine did something else doesn't count. A frame is hidden while a closed cover lies over
/// everything. The first round meets all for the first time; from the second on no frame may be felt.
/// </summary>
internal sealed class Tour : IDisposable
{
    private const double FrameLength = 1 / 60.0, Goal = 50, Slow = 33, Patience = 60;
    private const int Frequency = 48000;

    private static readonly Vector2 hand = new(960, 560), pull = new(-300, -110);

    private readonly SKSurface surface = SKSurface.Create(new SKImageInfo((int)Style.W, (int)Style.H, SKColorType.Bgra8888, SKAlphaType.Opaque));
    private readonly HeadlessStage headless = new((int)Style.W, (int)Style.H) { AllowsFaults = true };
    private readonly GameApplication game = MenuScenes.Start();
    private readonly Timer listener;
    private readonly Stopwatch clock = Stopwatch.StartNew();
    private readonly List<Frame> frames = [];
    private readonly List<Part> parts = [];
    private double last;

    private Tour()
    {
        var sound = new float[Frequency / 50 * 2];
        listener = new(_ => { lock (sound) game.Mix(sound); }, null, 0, 20);
    }

    private static bool IsCovered => UITransitionEffect.Exists && UITransitionEffect.I is { IsShown: true, IsPlaying: false };

    public static void Run(int rounds)
    {
        using var tour = new Tour();
        tour.Until("start", () => tour.game.IsFirstPageShown);
        for (int round = 1; round <= rounds; round++)
        {
            tour.frames.Clear();
            tour.parts.Clear();
            tour.GoRound(isWon: round % 2 == 0);
            tour.Print(round);
        }
        foreach (string fault in tour.headless.Faults) Console.WriteLine(fault);
    }

    public void Dispose()
    {
        listener.Dispose();
        headless.Dispose();
        surface.Dispose();
    }

    private void GoRound(bool isWon)
    {
        For("first page", 2);
        For("first page, at rest", 3);
        UiController.Open(SettingsPopup.PageName);
        For("settings", 1.5);
        UiController.Close(SettingsPopup.PageName);
        For("settings close", 0.7);
        UiController.Close(BottomMainUI.PageName);
        UiController.Open(CustomizeScreen.PageName);
        For("wardrobe", 1.5);
        foreach (var kind in new[] { CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Bow, CustomizeItemType.Hat })
        {
            headless.Stage.FindAll<Button>().First(button => button.Object.Name == $"{kind}").Click();
            For($"wardrobe, {kind}", 1);
        }
        For("wardrobe, at rest", 3);
        ChangePage("arenas", TournamentScreenUI.PageName);
        foreach (int place in new[] { 4, 7, 2 })
        {
            headless.Stage.Find<UIRoulette>()!.ScrollToElement(place);
            For("arenas, turning", 1);
        }
        For("arenas, at rest", 3);
        Fight(isWon);
        Until("result, its cover", static () => UiController.IsPageShown(VersusScreen.PageName) && !UITransitionEffect.I.IsShown);
        For("result", 5);
        ChangePage("first page again", BottomMainUI.PageName);
    }

    private void ChangePage(string name, string page)
    {
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(page));
        For(name, 2);
    }

    /// <summary>One shot of the player decides it.</summary>
    private void Fight(bool isWon)
    {
        ((Button)headless.Stage.FindAll<UIArenaInfoPanel>().First(static panel => panel.Arena == 1).Entrance).Click();
        Until("search", static () => MultiplayerStuff.Exists);
        Until("opponent found", static () => UITransitionEffect.I.IsShown);
        Until("cover of the battle", static () => RoundController.Exists && !UITransitionEffect.I.IsShown);
        Until("to the first turn", static () => TurnController.I.TurnCount > 0);
        Until("turns", static () => RoundController.I.GetCurrentArcher().IsPlayer && RoundUI.I.CurrentArcher is { } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown);
        For("before the shot", 1);
        int side = RoundController.I.GetCurrentArcher().Side == Side.Left ? 1 : -1;
        Advance("aim", new InputEvent.MouseButton(0, true, hand));
        for (int i = 1; i <= 60; i++) Advance("aim", new InputEvent.PointerMoved(hand + pull * new Vector2(side, 1) * MathF.Min(1, i / 30f)));
        Advance("flight", new InputEvent.MouseButton(0, false, hand + pull * new Vector2(side, 1)));
        For("flight", 0.5);
        var beaten = isWon ? RoundController.I.GetOpponentArcher() : RoundController.I.GetPlayerArcher();
        beaten.DealDamage(1e6f, new(beaten.Body.Position, new Vector2(side, 0), 1, DamageKind.ArrowRegular), BodyPart.Spine3, 0);
        Until("end of the battle", static () => !RoundController.Exists);
    }

    private void For(string part, double seconds)
    {
        double end = clock.Elapsed.TotalSeconds + seconds;
        Until(part, () => clock.Elapsed.TotalSeconds >= end);
    }

    private void Until(string part, Func<bool> condition)
    {
        double end = clock.Elapsed.TotalSeconds + Patience;
        while (!condition())
        {
            if (clock.Elapsed.TotalSeconds > end) throw new TimeoutException($"\"{part}\" doesn't end.");
            Advance(part);
        }
    }

    private void Advance(string name, params InputEvent[] events)
    {
        if (parts.Count == 0 || parts[^1].Name != name) parts.Add(new(name, clock.Elapsed.TotalSeconds, Environment.CpuUsage.TotalTime));
        double start = clock.Elapsed.TotalSeconds, passed = start - last;
        bool isHidden = IsCovered;
        last = start;
        double steps = Cost(() => headless.Stage.Advance(passed, events));
        double drawing = Cost(() =>
        {
            headless.Stage.Draw(surface);
            headless.Stage.EndFrame();
        });
        double end = clock.Elapsed.TotalSeconds;
        frames.Add(new(parts[^1], start, steps, drawing, isHidden && IsCovered));
        parts[^1].End(end, Environment.CpuUsage.TotalTime);
        if (start + FrameLength > end) Thread.Sleep(TimeSpan.FromSeconds(start + FrameLength - end));
    }

    /// <summary>Milliseconds that passed, but not more than all processors together have worked for us.</summary>
    private static double Cost(Action act)
    {
        var (start, worked) = (Stopwatch.GetTimestamp(), Environment.CpuUsage.TotalTime);
        act();
        return Math.Min(Stopwatch.GetElapsedTime(start).TotalMilliseconds, (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds);
    }

    private void Print(int round)
    {
        Console.WriteLine();
        Console.WriteLine($"{$"round {round}",-24}{"seconds",9}{"processors",12}{"median",9}{"worst",8}{"hidden",9}");
        foreach (var part in parts)
        {
            var own = frames.Where(frame => frame.Part == part).ToList();
            var seen = own.Where(static frame => !frame.IsHidden).Select(static frame => frame.Whole).Order().ToList();
            double hidden = own.Where(static frame => frame.IsHidden).Select(static frame => frame.Whole).DefaultIfEmpty().Max();
            Console.WriteLine($"{part.Name,-24}{part.Seconds,9:F1}{part.Processors,12:F2}{seen.ElementAtOrDefault(seen.Count / 2),9:F1}{seen.LastOrDefault(),8:F0}{hidden,9:F0}");
        }
        foreach (var frame in frames.Where(static frame => frame.Whole > Slow))
            Console.WriteLine($"  {frame.Part.Name} after {frame.Start - frame.Part.Start:F2} s: steps {frame.Steps:F0}, drawing {frame.Drawing:F0}{(frame.IsHidden ? ", hidden" : "")}");
        int felt = frames.Count(static frame => frame.Whole > Goal);
        Console.WriteLine($"Frames above {Goal} ms: {felt}, {(felt == 0 ? "reached" : "MISSED")}");
    }

    private sealed record Frame(Part Part, double Start, double Steps, double Drawing, bool IsHidden)
    {
        public double Whole => Steps + Drawing;
    }

    private sealed class Part(string name, double start, TimeSpan worked)
    {
        private TimeSpan work;

        public string Name => name;

        public double Start => start;

        public double Seconds { get; private set; }

        /// <summary>How many were busy on average.</summary>
        public double Processors => work.TotalSeconds / Seconds;

        public void End(double now, TimeSpan workedNow) => (Seconds, work) = (now - start, workedNow - worked);
    }
}
