using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Limits the time for a shot. When time is up, the authoritative client ends the turn and notifies the opponent's client.
/// </summary>
public sealed class TurnTimer : Script, IDebugLogger
{
    /// <summary>Time limit for each shot, in seconds.</summary>
    public const float TurnDuration = 17;

    /// <summary>Number of consecutive turns without a shot after which an archer loses the round.</summary>
    public const int MaxSkippedTurns = 2;

    /// <summary>How long before the end of the turn the warning sound starts, in seconds.</summary>
    private const float WarningSeconds = 5;

    private const string WarningSound = "Timer";

    private Routine? countdown, warning;
    private float startTime;

    /// <summary>How long this client has been suspended during the current turn, in seconds.</summary>
    private float pausedSeconds;

    private double pausedAt;

    public new bool IsRunning => countdown is not null;

    private float Deadline => startTime + TurnDuration - pausedSeconds;

    /// <summary>
    /// Returns the remaining fraction of the turn time, from 1 to 0. Negative while this client waits for the opponent's client to end the
    /// turn.
    /// </summary>
    public float TimeLeftFraction() => (Deadline - Time.Now) / TurnDuration;

    public void StartTimer(Action onTimeout)
    {
        if (!RoundController.I.UsesTurnTimer) return;
        this.LogDebug("Start Timer");
        Stop();
        startTime = Time.Now;
        pausedSeconds = 0;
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
        if (!MultiplayerStuff.HasRemoteOpponent || RemoteOpponent.IsAuthoritative) return;
        // Game time stops while this client is suspended, but the opponent is still waiting, so the countdown has to continue.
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
        while (Time.Now < Deadline)
        {
            // After an interruption, the opponent's turn can begin several seconds later on their client.
            if (ShotTimerController.IsAwaitingReplay) startTime = Time.Now;
            yield return null;
        }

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
        yield return Wait.Seconds(TurnDuration - WarningSeconds);
        SoundManager.PlayOwnedSound(this, WarningSound);
    }
}
