using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// Saves the game when its window is minimised or closed, and detects pauses. The game keeps running while its window is minimised
/// or in the background. It is only notified of a pause if no frames ran for a while, for example because the computer was asleep. After
/// the window is closed, the game keeps running until everything is saved.
/// </summary>
internal sealed class WindowLifecycle(Stage stage, IApplication application, double start)
{
    /// <summary>Maximum time between two frames, in seconds. A longer gap counts as a pause.</summary>
    private const double MaxFrameGap = 5;

    /// <summary>Maximum time to wait for the final save after the window is closed, in seconds.</summary>
    private const double ShutdownTimeout = 10;

    /// <summary>Maximum time to wait for the final save when the user signs out. The system itself won't wait much longer.</summary>
    private static readonly TimeSpan signOutTimeout = TimeSpan.FromSeconds(4);

    /// <summary>Duration assumed for the first frame after a pause, in seconds. The game doesn't try to catch up.</summary>
    private const double NominalFrameSeconds = 1 / 60.0;

    private double lastFrameTime = start;
    private double closingTime;
    private Task? finalSave;

    /// <summary>Whether the program can exit. True once the final save has finished, failed or timed out.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Begins a frame and returns its delta time, in seconds. A pause before the frame isn't included.</summary>
    /// <param name="now">Current time from <see cref="SystemClock"/>, in seconds.</param>
    public double BeginFrame(double now)
    {
        double seconds = now - lastFrameTime;
        lastFrameTime = now;
        bool isAfterPause = seconds > MaxFrameGap;

        // A pause doesn't count towards the timeout, because the final save may only just have started.
        if (isAfterPause) closingTime += seconds;
        if (stage.Platform.IsQuitting) Close();
        if (finalSave is not null && (finalSave.IsCompleted || now - closingTime > ShutdownTimeout)) Finish();

        if (!isAfterPause) return seconds;
        stage.NotifyInterruption(seconds);
        return NominalFrameSeconds;
    }

    /// <summary>Tells the game that its window was minimised, and saves the player's progress.</summary>
    public void Minimise()
    {
        stage.NotifyMinimised();
        LogFailure(Save());
    }

    /// <summary>Starts the final save, after which the program can exit. Further calls have no effect.</summary>
    public void Close()
    {
        if (finalSave is not null) return;
        closingTime = lastFrameTime;
        finalSave = Save();
    }

    /// <summary>
    /// Starts the final save and blocks until it has finished or timed out. Call this when the user signs out, because the system ends the
    /// program as soon as the call returns.
    /// </summary>
    public void CloseAndWait()
    {
        Close();
        if (Task.WaitAny([finalSave!], signOutTimeout) < 0)
        {
            Log.Exception(new TimeoutException("Saving took too long."), "signing out");
        }
        else LogFailure(finalSave!);
    }

    private void Finish()
    {
        IsOver = true;
        if (finalSave!.IsCompleted) LogFailure(finalSave);
        else Log.Exception(new TimeoutException($"Saving took longer than {ShutdownTimeout} seconds."), "closing");
    }

    /// <summary>Starts saving the game. Returns a failed task if this throws an exception.</summary>
    private Task Save()
    {
        try { return application.Save(); }
        catch (Exception error) { return Task.FromException(error); }
    }

    /// <summary>Waits for a save to finish, and logs the exception if it failed.</summary>
    private static async void LogFailure(Task saving)
    {
        try { await saving; }
        catch (Exception error) { Log.Exception(error, "saving"); }
    }
}
