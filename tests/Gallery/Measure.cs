using System.Diagnostics;
using Kelthorn.Engine;
using Kelthorn.Gallery.Studies;
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery;

/// <summary>
/// What a frame of a battle costs on the processor at 1920 x 1080: the castle, two archers, 300 particles and the battle's overlay, all on a
/// real stage. Both the whole frame and each part of it, in milliseconds.
/// </summary>
internal static class Measure
{
    private const int WarmUp = 60, Frames = 600, ParticleCount = 300;
    private const double Goal = 16, FrameLength = 1 / 60.0;

    public static void Run()
    {
        var info = new SKImageInfo((int)Style.W, (int)Style.H, SKColorType.Bgra8888, SKAlphaType.Opaque);
        using SKSurface surface = SKSurface.Create(info);
        using var headless = new HeadlessStage(info.Width, info.Height);
        using var backdrop = new Backdrop(PaperWorld.Castle, Duel.Left, Duel.Right);
        Stage stage = headless.Stage;
        var costs = new Dictionary<string, List<double>>();
        var clock = new Stopwatch();
        void Part(string name, Action what)
        {
            clock.Restart();
            what();
            if (!costs.TryGetValue(name, out var list))
                costs[name] = list = [];
            list.Add(clock.Elapsed.TotalMilliseconds);
        }

        SetUp(backdrop, Part);
        var whole = new List<double>();
        for (int i = 0; i < WarmUp + Frames; i++)
        {
            long start = Stopwatch.GetTimestamp();
            stage.Advance(FrameLength);
            stage.Draw(surface.Canvas);
            stage.EndFrame();
            whole.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        Console.WriteLine($"{Frames} frames at {info.Width} x {info.Height}      median     p95");
        foreach (var (name, list) in costs)
            Print(name, list);
        Print("the whole frame", whole);
        bool reached = At(Sorted(whole), 0.5) < Goal;
        Console.WriteLine($"Goal: a median below {Goal} ms, {(reached ? "reached" : "MISSED")}");
    }

    /// <summary>One drawable for each part, in the order in which they lie on each other.</summary>
    private static void SetUp(Backdrop backdrop, Action<string, Action> part)
    {
        const float wind = -0.7f;
        Camera camera = new SceneObject("camera").Add<Camera>(c => c.HalfHeight = Style.H / 2 / Drawable.UsualPixelsPerUnit);
        camera.Transform.Position = new(Style.W / 2 / Drawable.UsualPixelsPerUnit, -Style.H / 2 / Drawable.UsualPixelsPerUnit, -10);
        int order = 0;
        void Show(string name, Action<Paper> draw) =>
            new SceneObject(name).Add(new Sketch(canvas => part(name, () =>
            {
                using var paper = new Paper(canvas, PaperWorld.Castle);
                draw(paper);
            })) { SortingOrder = order++ });

        Show("backdrop and its life", p => backdrop.Draw(p, new(Time.Now, wind)));
        Show("weather in strong wind", p => Weather.Draw(p, wind, wind * Time.Now, Time.Now));
        Show("two flags", p =>
        {
            Flag.Draw(p, Duel.Left - P(68, 0), Team.You, wind, Time.Now * 6);
            Flag.Draw(p, Duel.Right + P(62, 0), Team.Rival, wind, Time.Now * 6 + 4.6f);
        });

        Wispling you = Wispling.Aiming(30, Team.You, Outfit.Of("HatWizard", "Beard10", "BowDragon"), wind);
        Wispling rival = Wispling.Still("idle", Team.Rival, Outfit.Of("HatKnightHelmet", "BowSteel"), wind);
        Bow.Prepare(you.Outfit.Bow);
        Show("two archers", p =>
        {
            you.Aim(30 + 20 * MathF.Sin(Time.Now), 0.5f + 0.5f * MathF.Sin(Time.Now * 2));
            you.Step(Time.Delta, wind);
            rival.Step(Time.Delta, wind);
            you.Draw(p, Duel.Left);
            rival.Draw(p, Duel.Right);
        });
        Show("arrow on fire", p => Trail.Draw(p, ArrowKind.Fire, new(P(300, 700), P(900, -400), 600, 0), 0.5f + Time.Now % 1));
        var sparks = new SceneObject("particles").Add(new Particles
        {
            Rate = ParticleCount, Loops = true, Limit = ParticleCount, Box = new(20, 8), Life = 1, Speed = (1, 3), SortingOrder = order++,
        });
        sparks.Transform.Position = camera.Transform.Position with { Z = 0 };

        var hud = new object();
        Show("overlay, kept for a second", p => KeptPictures.Draw(
            p.Canvas, hud, (int)Time.Now, new(0, 0, Style.W, Style.H), 1, canvas => Overlay(canvas, you, rival)));
    }

    private static void Overlay(SKCanvas canvas, Wispling you, Wispling rival)
    {
        using var p = new Paper(canvas, PaperWorld.Castle);
        Duel.Overlay(p, you.Outfit, rival.Outfit, (184, 40), (121, 0), 9 - (int)Time.Now % 10, -3, Team.You, 3);
    }

    private static List<double> Sorted(List<double> all) => [.. all.Skip(WarmUp).Order()];
    private static double At(List<double> sorted, double part) => sorted[(int)((sorted.Count - 1) * part)];

    private static void Print(string name, List<double> all)
    {
        var sorted = Sorted(all);
        Console.WriteLine($"{name,-30}{At(sorted, 0.5),10:F2}{At(sorted, 0.95),8:F2}");
    }

    private sealed class Sketch(Action<SKCanvas> draw) : Drawable
    {
        protected override void Draw(SKCanvas canvas) => draw(canvas);
    }
}
