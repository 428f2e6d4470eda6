using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Measures the duration of battles against online opponents, or against bots that stand in for them.</summary>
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

    /// <summary>
    /// Duration of the most recently finished battle in milliseconds, excluding time when the computer was asleep. -1 until a battle has
    /// finished.
    /// </summary>
    public long LastBattleTime { get; private set; } = -1;

    /// <summary>
    /// Duration of the most recently finished battle in milliseconds, including time when the computer was asleep. -1 until a battle has
    /// finished.
    /// </summary>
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

    /// <summary>
    /// Adds the time that the computer was asleep to <see cref="pausedTotal"/>. Time before the start of the battle doesn't count.
    /// </summary>
    private void OnResumed()
    {
        if (!isTracking) return;
        var start = pauseStart > battleStart ? pauseStart : battleStart;
        pausedTotal += TimeManager.UtcNow - start;
    }
}
