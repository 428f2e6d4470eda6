using System.Diagnostics;
using System.Runtime;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Gallery.Scenes;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>
/// The game, played in real time at 1920 x 1080 on the processor: how long each part of it takes, and what its frames cost in milliseconds. Time in which the machine
/// did something else doesn't count. A frame is hidden while a closed cover lies over everything.
/// </summary>
internal abstract class LiveGame : IDisposable
{
    private const double FrameLength = 1 / 60.0, Patience = 60;
    private const int Frequency = 48000;

    private readonly SKSurface surface = SKSurface.Create(new SKImageInfo((int)Style.W, (int)Style.H, SKColorType.Bgra8888, SKAlphaType.Opaque));
    private readonly HeadlessStage headless = new((int)Style.W, (int)Style.H) { AllowsFaults = true };
    private readonly GameApplication game = MenuScenes.Start();
    private readonly Timer listener;
    private readonly Stopwatch clock = Stopwatch.StartNew();
    private double last;

    protected LiveGame()
    {
        headless.Stage.Renderer.IsLive = true;
        var sound = new float[Frequency / 50 * 2];
        listener = new(_ => { lock (sound) game.Mix(sound); }, null, 0, 20);
        Until("start", () => game.IsFirstPageShown);
    }

    protected Stage Stage => headless.Stage;

    protected IEnumerable<string> Faults => headless.Errors;

    protected List<Frame> Frames { get; } = [];

    protected List<Part> Parts { get; } = [];

    private static bool IsCovered => UITransitionEffect.Exists && UITransitionEffect.I is { IsShown: true, IsPlaying: false };

    public void Dispose()
    {
        listener.Dispose();
        headless.Dispose();
        surface.Dispose();
    }

    protected void Forget()
    {
        Frames.Clear();
        Parts.Clear();
    }

    protected void For(string part, double seconds)
    {
        double end = clock.Elapsed.TotalSeconds + seconds;
        Until(part, () => clock.Elapsed.TotalSeconds >= end);
    }

    protected void Until(string part, Func<bool> condition)
    {
        double end = clock.Elapsed.TotalSeconds + Patience;
        while (!condition())
        {
            if (clock.Elapsed.TotalSeconds > end) throw new TimeoutException($"\"{part}\" doesn't end.");
            Advance(part);
        }
    }

    protected void Advance(string name, params InputEvent[] events)
    {
        if (Parts.Count == 0 || Parts[^1].Name != name) Parts.Add(new(name, clock.Elapsed.TotalSeconds, Environment.CpuUsage.TotalTime));
        double start = clock.Elapsed.TotalSeconds, passed = start - last, compiled = ReadCompiling();
        bool isHidden = IsCovered;
        last = start;
        double steps = Cost.Of(() => headless.Stage.Advance(passed, events));
        double drawing = Cost.Of(() =>
        {
            headless.Stage.Draw(surface, showsLast: Frames.Count > 0);
            headless.Stage.EndFrame();
        });
        double end = clock.Elapsed.TotalSeconds;
        Frames.Add(new(Parts[^1], start, steps, drawing, ReadCompiling() - compiled, isHidden && IsCovered));
        Parts[^1].End(end, Environment.CpuUsage.TotalTime);
        if (start + FrameLength > end) Thread.Sleep(TimeSpan.FromSeconds(start + FrameLength - end));
    }

    private static double ReadCompiling() => JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;

    /// <param name="Compiling">What of it went into code that ran for the first time; players' copies have most of it compiled already.</param>
    protected sealed record Frame(Part Part, double Start, double Steps, double Drawing, double Compiling, bool IsHidden)
    {
        public double Whole => Steps + Drawing;
    }

    protected sealed class Part(string name, double start, TimeSpan worked)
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
