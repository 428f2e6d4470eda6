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
    /// Maximum duration of a shutdown before the process is forced to exit. Long enough for saving, but shorter than the operating system's
    /// own timeout.
    /// </summary>
    private static readonly TimeSpan shutdownTimeout = TimeSpan.FromSeconds(15);

    /// <summary>Interval between checks for a lost connection to the Wayland desktop.</summary>
    private static readonly TimeSpan desktopCheckInterval = TimeSpan.FromSeconds(1);

    public string Title { get; init; } = DefaultTitle;

    public RenderBackend Backend { get; init; }

    /// <summary>Default folder for saved progress, inside the system's application data folder.</summary>
    public static string DefaultFolder => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Kelthorn");

    /// <summary>
    /// Folder for files that the game can recreate, such as rendered sounds. The system may clear it at any time and doesn't back it up.
    /// Windows has no standard place for such files, so the folder is next to <see cref="DefaultFolder"/> there.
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

    /// <summary>Lock on the data folder. A second instance of the game uses it to ask this one to come to the front.</summary>
    internal FolderLock? FolderLock { get; init; }

    /// <summary>Draws the program icon, which is square. Receives the length of its sides, in pixels.</summary>
    public Func<int, SKImage>? CreateIcon { get; init; }

    /// <summary>Called with every rendered frame, just before it is shown. Return true to exit the program.</summary>
    public Func<SKSurface, bool>? InspectFrame { get; init; }

    /// <summary>
    /// Plays scripted input before the normal game loop starts. Receives the stage and a function that runs one frame, with the given
    /// events added to the player's input. The function returns false once the game has ended.
    /// </summary>
    public Action<Stage, Func<InputEvent[], bool>>? OpeningScript { get; init; }

    /// <summary>Opens the window and runs the application. Returns when the player has closed the window and everything is saved.</summary>
    /// <exception cref="Exception">The application has reported a fatal error.</exception>
    public void Run()
    {
        var platform = new DesktopPlatform { DataFolder = DataFolder };
        using var window = platform.Window = new Window(Title, Backend, Task.Run(() => WindowPlacement.Read(platform.Preferences)));
        using var stage = new Stage { Platform = platform };
        stage.Renderer.IsLive = true;
        UpdateScreenSize(stage.Screen, window);
        application.Start();

        var lifecycle = new WindowLifecycle(stage, application, SystemClock.Now);
        window.Closing += lifecycle.Close;
        window.Minimised += lifecycle.Minimise;
        window.FocusChanged += stage.NotifyFocusChanged;
        window.NotificationClicked += platform.Notifications.NotifyClicked;
        window.PlacementSettled += placement =>
        {
            // Save now rather than only at the end, in case the game crashes.
            if (placement != WindowPlacement.Read(platform.Preferences)) placement.Write(platform.Preferences);
        };
        window.SetSignOutCallback(lifecycle.CloseAndWait);

        using var terminateHandler = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal => Quit(signal, stage));
        using var interruptHandler = PosixSignalRegistration.Create(PosixSignal.SIGINT, signal => Quit(signal, stage));
        // If the desktop session ends, SDL can block this thread forever. The timer runs on another thread and still notices.
        using var desktopWatch = new Timer(_ =>
        {
            if (WaylandDesktop.IsConnectionLost) Quit(stage);
        }, null, desktopCheckInterval, desktopCheckInterval);

        var pacer = new FramePacer();
        SoundDevice? sound = null;
        window.FocusChanged += hasFocus =>
        {
            if (hasFocus) sound?.Reopen();
        };
        window.PollBlocked += () => RunFrame([]);

        OpeningScript?.Invoke(stage, PollAndRunFrame);
        while (PollAndRunFrame([])) { }

        sound?.Dispose();
        window.Placement.Write(platform.Preferences);

        bool PollAndRunFrame(InputEvent[] extraEvents)
        {
            if (lifecycle.IsOver) return false;

            var events = window.Poll();
            RunFrame(extraEvents.Length > 0 ? [.. events, .. extraEvents] : events);
            if (stage.Platform.Failure is { } failure) ExceptionDispatchInfo.Throw(failure);

            sound ??= FinishStart(window);
            if (platform.IsFocusPending && window.BringToFront()) platform.IsFocusPending = false;
            if (FolderLock is { IsFocusRequested: true } && window.BringToFront()) FolderLock.ConfirmFocus();
            return !lifecycle.IsOver;
        }

        void RunFrame(ReadOnlySpan<InputEvent> events)
        {
            double seconds = lifecycle.BeginFrame(SystemClock.Now);
            bool isVisible = !window.IsMinimised;
            if (isVisible) UpdateScreenSize(stage.Screen, window);
            stage.Advance(seconds, events);
            if (isVisible) window.Show((surface, keepsLastFrame) => Draw(stage, surface, keepsLastFrame));
            stage.EndFrame();
            pacer.Wait(stage.Platform.FrameRate);
        }
    }

    /// <summary>
    /// Sets up the program icon, gamepads and sound. Called after the first frame, so that the player sees the game sooner. Returns the
    /// sound device.
    /// </summary>
    private SoundDevice FinishStart(Window window)
    {
        if (CreateIcon is not null)
        {
            using var icon = CreateIcon(128);
            window.SetIcon(icon);
        }
        Window.EnableGamepads();
        NativeHeap.ReturnLargeBlocks();
        return new SoundDevice(application);
    }

    /// <summary>Draws a frame and returns the redrawn area, in pixels.</summary>
    private SKRectI Draw(Stage stage, SKSurface surface, bool keepsLastFrame)
    {
        var changed = stage.Draw(surface, keepsLastFrame);
        if (InspectFrame?.Invoke(surface) == true) stage.Platform.Quit();
        return changed;
    }

    private static void UpdateScreenSize(Screen screen, Window window)
    {
        var (width, height) = window.Size;
        screen.Resize(width, height, window.DisplayScale, window.SafeArea);
    }

    /// <summary>
    /// Handles SIGTERM and SIGINT, which are sent when the system shuts down, for example. Cancels the signal's default action, so that the
    /// game can save first.
    /// </summary>
    private static void Quit(PosixSignalContext signal, Stage stage)
    {
        signal.Cancel = true;
        Quit(stage);
    }

    /// <summary>
    /// Saves the game and exits. Forces the process to exit if this takes too long, because SDL can block forever once the desktop session
    /// has ended.
    /// </summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Without a desktop there may be no more frames")]
    private static void Quit(Stage stage)
    {
        stage.Platform.Quit();
        Task.Delay(shutdownTimeout).ContinueWith(static _ => Environment.Exit(1));
    }
}
