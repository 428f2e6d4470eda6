using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// The clock of a turn: it starts when the camera has reached the shooter. Arrows fly by <see cref="FixedElapsed"/> and obstacles move by
/// <see cref="Elapsed"/>, so that both players' games work out the same flight.
/// </summary>
[StepOrder(-100)]
public sealed class ShotTimerController : SingleBehaviour<ShotTimerController>, IMatchmakingLogger
{
    /// <summary>Seconds after which the other player's game hears how late it is, if nothing else has told it.</summary>
    private const float UpdateInterval = 0.2f;

    /// <summary>Seconds; with all that a shot can set off.</summary>
    public const float LongestTurn = 180;

    /// <summary>Seconds since the start, counted in frames.</summary>
    public float Elapsed { get; private set; }

    /// <summary>The same, counted in fixed steps.</summary>
    public float FixedElapsed { get; private set; }

    public bool IsTicking { get; private set; }

    /// <summary>Started since the last reset.</summary>
    public new bool IsRunning { get; private set; }

    /// <summary>The other player's game has come to the next turn.</summary>
    public bool NextTurnReceived { get; private set; }

    /// <summary>Of the last message that carried the time.</summary>
    public float LastSentTime { get; private set; }

    /// <summary>For a message that carries the time.</summary>
    public float TakeSyncTime() => LastSentTime = Elapsed;

    public void StartShotTimer()
    {
        if (IsRunning) return;
        this.LogMatchmaking("START SHOT TIMER");
        Elapsed = LastSentTime = FixedElapsed = 0;
        (IsRunning, NextTurnReceived) = (true, false);
        MsgRouter.Send(MsgCodeName.ShotTimerStart, new ArcherShotData { ObstData = ObstaclesController.I.GetTurnData(), BirdData = BirdsController.GetPosData() });
        IsTicking = true;
    }

    public void ResetShotTimer()
    {
        this.LogMatchmaking("RESET SHOT TIMER");
        Elapsed = FixedElapsed = 0;
        IsTicking = IsRunning = NextTurnReceived = false;
        StopAllRoutines();
        RoundController.I.ResumeTime();
    }

    public void MarkNextTurnReceived()
    {
        NextTurnReceived = true;
        RoundController.I.ResumeTime();
    }

    /// <summary>What the other player's game tells of a moment of its turn.</summary>
    public void AddMessage(TimeredData message) => MsgRouter.GetChannel(message.CodeName).Receive(message.SubData);

    public void OnActorsEnd() => this.LogMatchmaking("SHOT TIMER:: ON ACTORS END");

    protected override void OnFixedStep()
    {
        if (IsRunning && IsTicking) FixedElapsed += Time.FixedDelta;
    }

    protected override void OnFrame()
    {
        if (!IsRunning || !IsTicking || !RoundController.Exists || RoundController.I.IsEnded) return;
        if (Elapsed >= LastSentTime + UpdateInterval)
        {
            LastSentTime = Elapsed;
            MsgRouter.Send(MsgCodeName.ShotTimerUpdate);
        }
        Elapsed += Time.Delta;
    }

    protected override void Construct() { }

    protected override void CleanUp() { }
}
