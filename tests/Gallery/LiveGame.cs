using System.Diagnostics;
using System.Runtime;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Gallery.Scenes;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>
/// Runs the whole game in real time, without a window, and measures its frame times. Frames are rendered on the CPU at 1920x1080. Derived
/// classes simulate the player.
/// </summary>
internal abstract class LiveGame : IDisposable
{
    /// <summary>Minimum time between the starts of two frames, in seconds.</summary>
    private const double FrameLength = 1 / 60.0;

    /// <summary>Maximum time that <see cref="RunUntil"/> waits for its condition, in seconds.</summary>
    private const double PhaseTimeout = 60;

    /// <summary>Audio sample rate, in hertz.</summary>
    private const int SampleRate = 48000;

    private readonly SKSurface surface = SKSurface.Create(new SKImageInfo((int)Style.W, (int)Style.H, SKColorType.Bgra8888, SKAlphaType.Opaque));
    private readonly HeadlessStage headless = new((int)Style.W, (int)Style.H) { AllowsErrors = true };
    private readonly GameApplication game = MenuScenes.Start();

    /// <summary>Requests audio from the game at regular intervals, as an audio device would.</summary>
    private readonly Timer soundTimer;
    private readonly Stopwatch clock = Stopwatch.StartNew();

    /// <summary>When the previous frame started, in seconds on <see cref="clock"/>.</summary>
    private double lastFrameStart;

    protected LiveGame()
    {
        headless.Stage.Renderer.IsLive = true;
        var sound = new float[SampleRate / 50 * 2]; // 20 ms in stereo
        soundTimer = new(_ => { lock (sound) game.Mix(sound); }, null, 0, 20);
        RunUntil("start", () => game.IsFirstPageShown);
    }

    protected Stage Stage => headless.Stage;

    /// <summary>Errors that the game has logged.</summary>
    protected IEnumerable<string> Errors => headless.Errors;

    /// <summary>All frames measured since the start or the most recent call to <see cref="ClearMeasurements"/>.</summary>
    protected List<Frame> Frames { get; } = [];

    /// <summary>Phases that the <see cref="Frames"/> belong to, in chronological order.</summary>
    protected List<Phase> Phases { get; } = [];

    /// <summary>Whether the transition screen completely covers the game.</summary>
    private static bool IsCovered => UITransitionEffect.Exists && UITransitionEffect.I is { IsShown: true, IsPlaying: false };

    public void Dispose()
    {
        soundTimer.Dispose();
        headless.Dispose();
        surface.Dispose();
    }

    protected void ClearMeasurements()
    {
        Frames.Clear();
        Phases.Clear();
    }

    /// <summary>Runs the game for the given time.</summary>
    /// <param name="phase">Name of the phase under which the frames are recorded.</param>
    /// <param name="seconds">Real time to run the game, in seconds.</param>
    protected void RunFor(string phase, double seconds)
    {
        double end = clock.Elapsed.TotalSeconds + seconds;
        RunUntil(phase, () => clock.Elapsed.TotalSeconds >= end);
    }

    /// <summary>Runs the game until a condition is true.</summary>
    /// <param name="phase">Name of the phase under which the frames are recorded.</param>
    /// <param name="condition">Checked before every frame.</param>
    /// <exception cref="TimeoutException">The condition was still false after a minute.</exception>
    protected void RunUntil(string phase, Func<bool> condition)
    {
        double end = clock.Elapsed.TotalSeconds + PhaseTimeout;
        while (!condition())
        {
            if (clock.Elapsed.TotalSeconds > end) throw new TimeoutException($"The phase \"{phase}\" takes too long.");
            RunFrame(phase);
        }
    }

    /// <summary>Runs and measures a single frame.</summary>
    /// <param name="phase">Name of the phase under which the frame is recorded. A new phase begins whenever the name changes.</param>
    /// <param name="events">Simulated player input for the frame.</param>
    protected void RunFrame(string phase, params InputEvent[] events)
    {
        if (Phases.Count == 0 || Phases[^1].Name != phase)
            Phases.Add(new(phase, clock.Elapsed.TotalSeconds, Environment.CpuUsage.TotalTime));

        double start = clock.Elapsed.TotalSeconds;
        double passed = start - lastFrameStart;
        double compilationBefore = GetCompilationTime();
        bool isHidden = IsCovered;
        lastFrameStart = start;

        double update = ActionTimer.Measure(() => headless.Stage.Advance(passed, events));
        double drawing = ActionTimer.Measure(() =>
        {
            headless.Stage.Draw(surface, keepsLastFrame: Frames.Count > 0);
            headless.Stage.EndFrame();
        });

        double end = clock.Elapsed.TotalSeconds;
        Frames.Add(new(Phases[^1], start, update, drawing, GetCompilationTime() - compilationBefore, isHidden && IsCovered));
        Phases[^1].Extend(end, Environment.CpuUsage.TotalTime);
        if (start + FrameLength > end) Thread.Sleep(TimeSpan.FromSeconds(start + FrameLength - end));
    }

    /// <summary>Returns how long the JIT compiler has run on the current thread, in milliseconds.</summary>
    private static double GetCompilationTime() => JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds;

    /// <summary>Measurements of a single frame. Durations are in milliseconds.</summary>
    /// <param name="Phase">Phase to which the frame belongs.</param>
    /// <param name="Start">When the frame started, in seconds since the game started.</param>
    /// <param name="Update">Time spent updating the game.</param>
    /// <param name="Drawing">Time spent drawing the frame.</param>
    /// <param name="Compilation">
    /// Time spent in the JIT compiler. On a busy computer, this can exceed the other times, because it includes waiting for a free CPU
    /// core. Players notice less of it, because most of the released game is compiled in advance.
    /// </param>
    /// <param name="IsHidden">Whether the transition screen covered the game, so players couldn't notice a slow frame.</param>
    protected sealed record Frame(Phase Phase, double Start, double Update, double Drawing, double Compilation, bool IsHidden)
    {
        /// <summary>Total time of the frame, in milliseconds.</summary>
        public double Total => Update + Drawing;
    }

    /// <summary>A named part of a measurement, such as a page or an animation.</summary>
    /// <param name="name">Name of the phase.</param>
    /// <param name="start">When the phase started, in seconds since the game started.</param>
    /// <param name="cpuTimeAtStart">CPU time that the process had used before the phase.</param>
    protected sealed class Phase(string name, double start, TimeSpan cpuTimeAtStart)
    {
        /// <summary>CPU time that the process has used during the phase.</summary>
        private TimeSpan cpuTime;

        public string Name => name;

        /// <summary>When the phase started, in seconds since the game started.</summary>
        public double Start => start;

        /// <summary>Duration of the phase, in seconds.</summary>
        public double Duration { get; private set; }

        /// <summary>Average number of CPU cores that the process kept busy during the phase.</summary>
        public double BusyCores => cpuTime.TotalSeconds / Duration;

        /// <summary>Extends the phase to the current time. Call this after each of its frames.</summary>
        /// <param name="now">Current time, in seconds since the game started.</param>
        /// <param name="totalCpuTime">CPU time that the process has used so far.</param>
        public void Extend(double now, TimeSpan totalCpuTime)
        {
            Duration = now - start;
            cpuTime = totalCpuTime - cpuTimeAtStart;
        }
    }
}
