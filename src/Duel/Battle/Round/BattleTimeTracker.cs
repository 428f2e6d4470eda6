using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Measures how long battles against other players take, with and without the time that this machine stood still.</summary>
public sealed class BattleTimeTracker : IDisposable, IDebugLogger
{
    private DateTime battleStart, pauseStart;
    private TimeSpan pausedTotal;
    private bool isTracking;

    public BattleTimeTracker()
    {
        RoundController.MultiplayerRoundStarted += OnRoundStarted;
        RoundController.RoundFinished += OnRoundEnded;
        if (!AppActiveHandler.Exists) return;
        AppActiveHandler.I.Paused += OnPaused;
        AppActiveHandler.I.Resumed += OnResumed;
    }

    /// <summary>Milliseconds that were played; -1 until a battle has ended.</summary>
    public long LastBattleTime { get; private set; } = -1;

    /// <summary>Milliseconds from start to end; -1 until a battle has ended.</summary>
    public long LastBattleRealTime { get; private set; } = -1;

    public void Dispose()
    {
        RoundController.MultiplayerRoundStarted -= OnRoundStarted;
        RoundController.RoundFinished -= OnRoundEnded;
        if (!AppActiveHandler.Exists) return;
        AppActiveHandler.I.Paused -= OnPaused;
        AppActiveHandler.I.Resumed -= OnResumed;
    }

    internal void OnRoundStarted()
    {
        isTracking = true;
        battleStart = TimeManager.UtcNow;
        pausedTotal = TimeSpan.Zero;
    }

    internal void OnRoundEnded()
    {
        if (!isTracking) return;
        isTracking = false;
        var span = TimeManager.UtcNow - battleStart;
        LastBattleRealTime = (long)span.TotalMilliseconds;
        LastBattleTime = (long)(span - pausedTotal).TotalMilliseconds;
        this.LogDebug($"{nameof(OnRoundEnded)}, {nameof(LastBattleRealTime)} = {LastBattleRealTime} {nameof(LastBattleTime)} = {LastBattleTime}");
    }

    private void OnPaused() => pauseStart = TimeManager.UtcNow;

    /// <summary>Of a pause that began before the battle only what lies in it counts.</summary>
    private void OnResumed()
    {
        if (isTracking) pausedTotal += TimeManager.UtcNow - (pauseStart > battleStart ? pauseStart : battleStart);
    }
}
