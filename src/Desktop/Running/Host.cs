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

    /// <summary>
    /// How long a shutdown may take before the process is forced to exit. Longer than saving can take, and shorter than the system waits.
    /// </summary>
    private static readonly TimeSpan shutdownTimeout = TimeSpan.FromSeconds(15);

    /// <summary>How often to check that the Wayland desktop is still running.</summary>
    private static readonly TimeSpan betweenLooks = TimeSpan.FromSeconds(1);

    public string Title { get; init; } = DefaultTitle;

    public RenderBackend Way { get; init; }

    /// <summary>Default folder for saved progress, inside the system's folder for application data.</summary>
    public static string DefaultFolder => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Kelthorn");

    /// <summary>
    /// Folder for files that the game can recreate, such as computed sounds. The system may clear it at any time and doesn't back it up.
    /// Windows has no place for such files, so there the folder is next to <see cref="DefaultFolder"/>.
    /// </summary>
    public static string CacheFolder
    {
        get
        {
            if (OperatingSystem.IsWindows()) return DefaultFolder + "-cache";

            string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify);
            if (OperatingSystem.IsMacOS()) return Path.Combine(home, "Library", "Caches", "Kelthorn");

            string? chosen = Environment.GetEnvironmentVariable("XDG_CACHE_HOME");
            string parent = Path.IsPathFullyQualified(chosen ?? "") ? chosen! : Path.Combine(home, ".cache");
            return Path.Combine(parent, "Kelthorn");
        }
    }

    public string DataFolder { get; init; } = DefaultFolder;

    /// <summary>Lock on the data folder, through which a second game can ask this one to come to the front.</summary>
    internal FolderLock? FolderLock { get; init; }

    /// <summary>Creates a square program icon of the given size, in pixels.</summary>
    public Func<int, SKImage>? Sign { get; init; }

    /// <summary>Called with every frame just before it is shown. Return true to exit the program.</summary>
    public Func<SKSurface, bool>? Watch { get; init; }

    /// <summary>
    /// Plays scripted input before the normal game loop starts. Receives the stage and a function that runs one frame, with the given
    /// events added to the player's input. The function returns false once the game has ended.
    /// </summary>
    public Action<Stage, Func<InputEvent[], bool>>? Opening { get; init; }

    /// <summary>Opens the window and runs the application. Returns when the player has closed the window and everything is saved.</summary>
    /// <exception cref="Exception">The application has reported a fatal error.</exception>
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
        // If the desktop is gone, SDL can block this thread forever. The timer still notices.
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

    /// <summary>Completes the start-up after the first frame, so that the player sees the game sooner. Returns the sound device.</summary>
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

    /// <summary>Draws a frame and returns the redrawn area, in pixels.</summary>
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

    /// <summary>
    /// Handles a request to exit, for example when the system shuts down. Cancels the default action, so that the game can save first.
    /// </summary>
    private static void Quit(PosixSignalContext signal, Stage stage)
    {
        signal.Cancel = true;
        Quit(stage);
    }

    /// <summary>
    /// Saves the game and exits. Forces the process to exit if this takes too long, because SDL can block forever once the desktop is gone.
    /// </summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Without a desktop there may be no more frames")]
    private static void Quit(Stage stage)
    {
        stage.Platform.Quit();
        Task.Delay(shutdownTimeout).ContinueWith(static _ => Environment.Exit(1));
    }
}
