using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>How long a shooter may take. When the time is over, the master's game ends the turn and says so; the other's waits for that.</summary>
public sealed class TurnTimer : Script, IDebugLogger
{
    /// <summary>Seconds.</summary>
    public const float TurnDuration = 17;

    /// <summary>So many turns without a shot one after the other end the round.</summary>
    public const int MaxSkippedTurns = 2;

    private const float WarningLength = 5;
    private const string WarningSound = "Timer";

    private Routine? countdown, warning;
    private float start, pausedSeconds;
    private double pausedAt;

    public new bool IsRunning => countdown is not null;

    private float Deadline => start + TurnDuration - pausedSeconds;

    /// <summary>Not limited to 0: below it a late word of the other game is still awaited.</summary>
    public float TimeLeftFraction() => (Deadline - Time.Now) / TurnDuration;

    public void StartTimer(Action onTimeout)
    {
        if (!RoundController.I.UsesTurnTimer) return;
        this.LogDebug("Start Timer");
        Stop();
        (start, pausedSeconds) = (Time.Now, 0);
        countdown = StartRoutine(CountDown(onTimeout));
        if (RoundController.I.IsMaster) warning = StartRoutine(Warn());
    }

    public void StopTimer()
    {
        this.LogDebug("Stop Timer");
        Stop();
    }

    protected override void OnPauseChanged(bool paused)
    {
        if (!MultiplayerStuff.HasRemoteOpponent || RemoteOpponent.Decides) return;
        // Game time stands still meanwhile; for somebody who waits the turn's goes on.
        if (paused) pausedAt = Time.UnscaledNow;
        else if (IsRunning) pausedSeconds += (float)(Time.UnscaledNow - pausedAt);
    }

    private void Stop()
    {
        countdown?.Stop();
        countdown = null;
        if (warning is null) return;
        warning.Stop();
        warning = null;
        SoundManager.StopOwnedSound(this, WarningSound);
    }

    private IEnumerator CountDown(Action onTimeout)
    {
        while (Time.Now < Deadline) yield return null;
        if (!RoundController.I.IsMaster)
        {
            yield return NetworkControlFactory.Wait(GlobalValues.NetworkWaitTime);
            if (Time.Now >= Deadline) MultiplayerStuff.DeclareRealtimeDisconnect();
            countdown = null;
            yield break;
        }
        Stop();
        MsgRouter.Send(MsgCodeName.OnTimerEnd);
        onTimeout();
    }

    private IEnumerator Warn()
    {
        yield return Wait.Seconds(TurnDuration - WarningLength);
        SoundManager.PlayOwnedSound(this, WarningSound);
    }
}
