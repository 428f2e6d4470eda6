using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Remembers the last lines of the log. After an error that the game has survived it tells the player, once in each run and not in the middle of a duel. He can
/// then send the lines, if there is an account for that.
/// </summary>
public sealed class LogSender : SingleBehaviour<LogSender>
{
    private const int MaxLines = 500, LinesToDrop = 200;

    private readonly Lock access = new();
    private readonly List<LogLine> lines = [];
    private long count;
    private string? fault;
    private bool isTold;

    public static bool IsPossible => ClientSettings.Current.LogMail is not null;

    public LogMailState State { get; private set; }

    internal IReadOnlyList<LogLine> Lines { get { lock (access) return [.. lines]; } }

    /// <summary>Lines that come meanwhile stay for the next time, and so do all others if it fails.</summary>
    public void SendLogs()
    {
        var sent = Lines;
        if (State == LogMailState.Sending || sent.Count == 0 || ClientSettings.Current.LogMail is not { } account) return;
        State = LogMailState.Sending;
        string about = sent.LastOrDefault(static line => line.Condition != "")?.Condition ?? "";
        string subject = $"[LOG][{AppState.Version}][{Platform.DeviceModel}]: {about}", log = string.Concat(sent.Select(static line => line.Text + "\n"));
        byte[] savedGame = SaveProvider.GetEncodedProfile();
        StartRoutine(Await(Task.Run(() => LogMail.Send(account, subject, log, savedGame)), sent[^1].Number));
    }

    /// <summary>What has become of the last mail was told.</summary>
    public void Forget()
    {
        if (State != LogMailState.Sending) State = LogMailState.None;
    }

    protected override void Construct()
    {
        Object.Keep();
        Listen(() => Log.Received += HandleLog, () => Log.Received -= HandleLog);
        Listen(() => GameLogger.LogMessageReceived += HandleLog, () => GameLogger.LogMessageReceived -= HandleLog);
    }

    protected override void CleanUp() { }

    /// <summary>Developers read it in their console, and a popup would take the keys from it.</summary>
    protected override void OnFrame()
    {
        if (isTold || fault is null || AppState.IsForDevelopers) return;
        isTold = true;
        StartRoutine(SaveTrouble.Tell(fault));
    }

    /// <summary>Other threads log, too.</summary>
    private void HandleLog(string condition, string text, LogLevel level)
    {
        if (level == LogLevel.Warning) return;
        lock (access)
        {
            lines.Add(new(++count, condition, $"[{TimeManager.Now:yyyy-MM-ddTHH:mm:sszzz} {level}] {condition}:\n{text}"));
            if (lines.Count > MaxLines) lines.RemoveRange(0, LinesToDrop);
        }
        if (level == LogLevel.Exception) fault ??= condition;
    }

    private IEnumerator Await(Task sending, long last)
    {
        while (!sending.IsCompleted) yield return null;
        State = sending.IsCompletedSuccessfully ? LogMailState.Sent : LogMailState.Failed;
        if (State == LogMailState.Sent)
            lock (access) lines.RemoveAll(line => line.Number <= last);
        else
        {
            GameLogger.LogWarning($"The log was not sent: {sending.Exception?.InnerException?.Message}", LogChannel.Service);
            if (OverlayPopupController.I.GetPopup(OverlayPopupType.Error) is not { IsActive: true }) yield return SaveTrouble.Tell("lbl_error_notsent", "");
        }
    }

    /// <param name="Number">Counted from 1 in each run.</param>
    /// <param name="Condition">The message of an error; empty for the game's own lines.</param>
    /// <param name="Text">The whole line as it is sent.</param>
    internal sealed record LogLine(long Number, string Condition, string Text);
}
