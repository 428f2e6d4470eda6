using Kelthorn.App;
using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>Measures battles against opponents, for reports.</summary>
public sealed class BattleTimeTracker : IDisposable
{
    private DateTime start, pauseStart;
    private TimeSpan paused;
    private bool isTracking;

    public BattleTimeTracker()
    {
        RoundController.MultiplayerRoundStarted += Begin;
        RoundController.RoundFinished += End;
        if (!AppActiveHandler.Exists) return;
        AppActiveHandler.I.Paused += Pause;
        AppActiveHandler.I.Resumed += Resume;
    }

    /// <summary>Milliseconds without pauses; -1 until a battle has ended.</summary>
    public long LastBattleTime { get; private set; } = -1;

    /// <summary>Milliseconds with pauses; -1 until a battle has ended.</summary>
    public long LastBattleRealTime { get; private set; } = -1;

    public void Dispose()
    {
        RoundController.MultiplayerRoundStarted -= Begin;
        RoundController.RoundFinished -= End;
        if (!AppActiveHandler.Exists) return;
        AppActiveHandler.I.Paused -= Pause;
        AppActiveHandler.I.Resumed -= Resume;
    }

    private void Begin() => (start, paused, isTracking) = (TimeManager.Now, default, true);

    private void End()
    {
        if (!isTracking) return;
        isTracking = false;
        var length = TimeManager.Now - start;
        LastBattleRealTime = (long)length.TotalMilliseconds;
        LastBattleTime = (long)(length - paused).TotalMilliseconds;
    }

    private void Pause() => pauseStart = TimeManager.Now;

    private void Resume()
    {
        if (isTracking) paused += TimeManager.Now - pauseStart;
    }
}
