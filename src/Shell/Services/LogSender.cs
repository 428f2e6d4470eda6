using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Keeps the most recent log entries in memory, so that the player can email them to support. Also shows an error popup after the first
/// exception of a session, but never during a duel.
/// </summary>
public sealed class LogSender : SingleBehaviour<LogSender>
{
    /// <summary>Maximum number of log entries to keep in memory.</summary>
    private const int MaxLines = 500;

    /// <summary>Number of old entries to remove when <see cref="MaxLines"/> is exceeded.</summary>
    private const int LinesToDrop = 200;

    /// <summary>Guards <see cref="lines"/>, because messages can be logged on any thread.</summary>
    private readonly Lock linesLock = new();

    private readonly List<LogLine> lines = [];

    /// <summary>Sequence number of the most recent log entry. Starts at 1 in each session.</summary>
    private long lastNumber;

    /// <summary>Message of the first exception in this session, or null if there hasn't been one.</summary>
    private string? firstErrorMessage;

    private bool isErrorReported;

    /// <summary>Whether a mail account for sending logs is configured.</summary>
    public static bool CanSend => ClientSettings.Current.LogMail is not null;

    public LogMailState State { get; private set; }

    internal IReadOnlyList<LogLine> Lines { get { lock (linesLock) return [.. lines]; } }

    /// <summary>
    /// Emails the log entries in memory to support and removes them once they have been sent. Does nothing if an email is already being
    /// sent, or if there are no entries or no mail account.
    /// </summary>
    public void SendLogs()
    {
        var sent = Lines;
        if (State == LogMailState.Sending || sent.Count == 0) return;
        if (ClientSettings.Current.LogMail is not { } account) return;

        State = LogMailState.Sending;
        string lastError = sent.LastOrDefault(static line => line.Condition != "")?.Condition ?? "";
        string subject = $"[LOG][{AppState.Version}][{Platform.DeviceModel}]: {lastError}";
        string log = string.Concat(sent.Select(static line => line.Text + "\n"));
        byte[] savedGame = SaveProvider.GetEncodedProfile();
        StartRoutine(AwaitResult(Task.Run(() => LogMail.Send(account, subject, log, savedGame)), sent[^1].Number));
    }

    /// <summary>
    /// Resets <see cref="State"/> once the player has seen whether the email was sent. Does nothing while an email is being sent.
    /// </summary>
    public void ClearResult()
    {
        if (State != LogMailState.Sending) State = LogMailState.None;
    }

    protected override void Construct()
    {
        Object.MakePersistent();
        Listen(() => Log.Received += HandleLog, () => Log.Received -= HandleLog);
        Listen(() => GameLogger.LogMessageReceived += HandleLog, () => GameLogger.LogMessageReceived -= HandleLog);
    }

    protected override void CleanUp() { }

    /// <summary>
    /// Shows the error popup after the first exception, except to developers. They see errors in their console, and a popup would steal its
    /// keyboard focus.
    /// </summary>
    protected override void OnFrame()
    {
        if (isErrorReported || firstErrorMessage is null || AppState.IsForDevelopers) return;
        isErrorReported = true;
        StartRoutine(SaveTrouble.ShowError(firstErrorMessage));
    }

    /// <summary>Stores a log message, unless it is a warning. May be called on any thread.</summary>
    private void HandleLog(string condition, string text, LogLevel level)
    {
        if (level == LogLevel.Warning) return;

        lock (linesLock)
        {
            lines.Add(new(++lastNumber, condition, $"[{TimeManager.Now:yyyy-MM-ddTHH:mm:sszzz} {level}] {condition}:\n{text}"));
            if (lines.Count > MaxLines) lines.RemoveRange(0, LinesToDrop);
        }

        if (level == LogLevel.Exception) firstErrorMessage ??= condition;
    }

    /// <summary>Waits until the email has been sent or has failed, and handles the result.</summary>
    /// <param name="sendTask">Task that sends the email.</param>
    /// <param name="lastSentNumber">Sequence number of the last log entry in the email.</param>
    private IEnumerator AwaitResult(Task sendTask, long lastSentNumber)
    {
        while (!sendTask.IsCompleted) yield return null;
        State = sendTask.IsCompletedSuccessfully ? LogMailState.Sent : LogMailState.Failed;

        if (State == LogMailState.Sent)
        {
            lock (linesLock) lines.RemoveAll(line => line.Number <= lastSentNumber);
        }
        else
        {
            GameLogger.LogWarning($"The log couldn't be sent: {sendTask.Exception?.InnerException?.Message}", LogChannel.Service);

            // If the error popup is still open, it reports the failure itself.
            if (OverlayPopupController.I.GetPopup(OverlayPopupType.Error) is not { IsActive: true })
                yield return SaveTrouble.ShowError("lbl_error_notsent", "");
        }
    }

    /// <summary>A log entry that can be emailed to support.</summary>
    /// <param name="Number">Sequence number in this session, starting at 1.</param>
    /// <param name="Condition">Message of an entry in the engine's log. Empty for entries in the game's own log.</param>
    /// <param name="Text">The complete entry, as sent to support.</param>
    internal sealed record LogLine(long Number, string Condition, string Text);
}
