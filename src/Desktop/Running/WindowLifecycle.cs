using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// What the window's life means for the game. Losing the keyboard means nothing. A minimised window saves and goes on. Only when the frames themselves
/// stood still, as when the machine slept, the game hears of a pause. A closed window goes on until everything is saved.
/// </summary>
internal sealed class WindowLifecycle(Stage stage, IApplication application, double start)
{
    private const double MaxFrameGap = 5, ShutdownTimeout = 10;
    private static readonly TimeSpan signOutTimeout = TimeSpan.FromSeconds(4);
    private const double NominalFrameSeconds = 1 / 60.0;

    private double last = start, closed;
    private Task? farewell;

    public bool IsOver { get; private set; }

    /// <summary>Call before each frame; tells how many seconds it covers.</summary>
    public double Pass(double now)
    {
        double seconds = now - last;
        last = now;
        if (stage.Platform.IsQuitting) Close();
        if (farewell is not null && (farewell.IsCompleted || now - closed > ShutdownTimeout)) End();
        if (seconds <= MaxFrameGap) return seconds;
        stage.NotifyInterruption(seconds);
        return NominalFrameSeconds;
    }

    public void Minimise()
    {
        stage.TellMinimised();
        Report(Save());
    }

    /// <summary>Once is enough: asking again changes nothing.</summary>
    public void Close()
    {
        if (farewell is not null) return;
        closed = last;
        farewell = Save();
    }

    /// <summary>The system ends the program when this returns, and doesn't wait for long.</summary>
    public void CloseAtOnce()
    {
        Close();
        if (Task.WaitAny([farewell!], signOutTimeout) < 0) Log.Exception(new TimeoutException("Saving took too long."), "signing out");
        else Report(farewell!);
    }

    private void End()
    {
        IsOver = true;
        if (farewell!.IsCompleted) Report(farewell);
        else Log.Exception(new TimeoutException($"Saving took longer than {ShutdownTimeout} seconds."), "closing");
    }

    private Task Save()
    {
        try { return application.Save(); }
        catch (Exception error) { return Task.FromException(error); }
    }

    private static async void Report(Task saving)
    {
        try { await saving; }
        catch (Exception error) { Log.Exception(error, "saving"); }
    }
}
