using System.Diagnostics.CodeAnalysis;
using System.Runtime.ExceptionServices;
using System.Runtime.InteropServices;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Desktop;

/// <summary>Runs an application in a window until the player closes it.</summary>
public sealed class Host(IApplication application)
{
    public const string DefaultTitle = "Kelthorn";

    /// <summary>Longer than saving may take, shorter than the system waits.</summary>
    private static readonly TimeSpan shutdownTimeout = TimeSpan.FromSeconds(15), betweenLooks = TimeSpan.FromSeconds(1);

    public string Title { get; init; } = DefaultTitle;

    public RenderBackend Way { get; init; }

    /// <summary>Where the system keeps a user's files for programs.</summary>
    public static string DefaultFolder => Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Kelthorn");

    /// <summary>
    /// Where the system keeps what programs can make again: it may be emptied at any time, and isn't part of a user's backup. Windows has no such place, so there it is
    /// a neighbour of the usual folder.
    /// </summary>
    public static string CacheFolder
    {
        get
        {
            if (OperatingSystem.IsWindows()) return DefaultFolder + "-cache";
            string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify);
            if (OperatingSystem.IsMacOS()) return Path.Combine(home, "Library", "Caches", "Kelthorn");
            string? chosen = Environment.GetEnvironmentVariable("XDG_CACHE_HOME");
            return Path.Combine(Path.IsPathFullyQualified(chosen ?? "") ? chosen! : Path.Combine(home, ".cache"), "Kelthorn");
        }
    }

    /// <summary>Where the application keeps its files.</summary>
    public string DataFolder { get; init; } = DefaultFolder;

    /// <summary>Hears of it when the application is started a second time.</summary>
    internal FolderLock? FolderLock { get; init; }

    /// <summary>Draws the program's sign in so many pixels.</summary>
    public Func<int, SKImage>? Sign { get; init; }

    /// <summary>Sees each picture just before it is shown; true ends the program.</summary>
    public Func<SKSurface, bool>? Watch { get; init; }

    /// <summary>Runs the first frames, before the player has the window to himself: each call of what it is given is one, in which these things happen. False: he has closed it.</summary>
    public Action<Stage, Func<InputEvent[], bool>>? Opening { get; init; }

    /// <exception cref="Exception">What the application can't go on with.</exception>
    public void Run()
    {
        var platform = new DesktopPlatform { DataFolder = DataFolder };
        using var window = platform.Window = new Window(Title, Way, Task.Run(() => WindowPlacement.Read(platform.Preferences)));
        using var stage = new Stage { Platform = platform };
        stage.Renderer.IsLive = true;
        Fit(stage.Screen, window);
        application.Start();

        var lifetime = new WindowLifecycle(stage, application, SystemClock.Now);
        window.Closing += lifetime.Close;
        window.Minimised += lifetime.Minimise;
        window.FocusChanged += stage.TellFocus;
        window.NoticeClicked += platform.Notices.Click;
        window.OnSignOut(lifetime.CloseAtOnce);
        using var asked = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal => Quit(signal, stage));
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, signal => Quit(signal, stage));
        using var watch = new Timer(_ =>
        {
            if (WaylandDesktop.HasGone) Quit(stage);
        }, null, betweenLooks, betweenLooks);

        var pace = new FramePacer();
        SoundDevice? sound = null;
        window.FocusChanged += isHere =>
        {
            if (isHere) sound?.Reopen();
        };
        window.Held += () => Frame([]);
        Opening?.Invoke(stage, Next);
        while (Next([])) { }
        sound?.Dispose();
        window.Shape.Write(platform.Preferences);

        bool Next(InputEvent[] more)
        {
            if (lifetime.IsOver) return false;
            var happened = window.Poll();
            Frame(more.Length > 0 ? [.. happened, .. more] : happened);
            if (stage.Platform.Failure is { } failure) ExceptionDispatchInfo.Throw(failure);
            sound ??= FinishStart(window);
            if (platform.IsCalled && window.ComeForward()) platform.IsCalled = false;
            if (FolderLock is { IsCalled: true } && window.ComeForward()) FolderLock.AnswerCall();
            return !lifetime.IsOver;
        }

        void Frame(ReadOnlySpan<InputEvent> happened)
        {
            double seconds = lifetime.Pass(SystemClock.Now);
            bool seen = !window.IsMinimised;
            if (seen) Fit(stage.Screen, window);
            stage.Advance(seconds, happened);
            if (seen) window.Show((surface, showsLast) => Draw(stage, surface, showsLast));
            stage.EndFrame();
            pace.Wait(stage.Platform.FrameRate);
        }
    }

    /// <summary>What can wait until there is something to see.</summary>
    private SoundDevice FinishStart(Window window)
    {
        if (Sign is not null)
        {
            using var sign = Sign(128);
            window.SetSign(sign);
        }
        Window.FindPads();
        NativeHeap.GiveBackSoon();
        return new SoundDevice(application);
    }

    private SKRectI Draw(Stage stage, SKSurface surface, bool showsLast)
    {
        var changed = stage.Draw(surface, showsLast);
        if (Watch?.Invoke(surface) == true) stage.Platform.Quit();
        return changed;
    }

    private static void Fit(Screen screen, Window window)
    {
        var (width, height) = window.Size;
        screen.Resize(width, height, window.DisplayScale, window.SafeArea);
    }

    /// <summary>The system shuts down or someone ends the program from a terminal: save first.</summary>
    private static void Quit(PosixSignalContext signal, Stage stage)
    {
        signal.Cancel = true;
        Quit(stage);
    }

    /// <summary>If the desktop has gone, the window library may never return.</summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Without a desktop there may be no more frames")]
    private static void Quit(Stage stage)
    {
        stage.Platform.Quit();
        Task.Delay(shutdownTimeout).ContinueWith(static _ => Environment.Exit(1));
    }
}
