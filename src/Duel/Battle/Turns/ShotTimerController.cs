using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// The clock of a turn: it starts when the camera has reached the shooter. Arrows fly by <see cref="FixedElapsed"/> and obstacles move by
/// <see cref="Elapsed"/>, so that both players' games work out the same flight. The game that decides the turn tells what happens and when; the other one runs a
/// little behind, carries it out at the same moment of its own clock, and stands still rather than be ahead.
/// </summary>
[StepOrder(-100)]
public sealed class ShotTimerController : SingleBehaviour<ShotTimerController>, IMatchmakingLogger
{
    /// <summary>Seconds after which the other player's game hears how late it is, if nothing else has told it.</summary>
    private const float UpdateInterval = 0.2f;

    /// <summary>So many seconds of the turn are there before they are shown, so that a late message doesn't stop the battle.</summary>
    private const float Lead = 0.5f;

    /// <summary>Seconds that nothing moves before the player is told why.</summary>
    private const double SilentWait = 2;

    /// <summary>Seconds; with all that a shot can set off.</summary>
    public const float MaxTurnSeconds = 180;

    /// <summary>Seconds that what one sees is behind what is known. If it is more, after a halt of this game or of the link, time runs faster until it has caught up.</summary>
    private const float TargetLag = 1;

    /// <summary>So many times as fast as usual.</summary>
    public const float Haste = 4;

    /// <summary>That wait for their moment, which can be the same for all. Several times what is said in a turn; more isn't heard.</summary>
    private const int MaxQueuedMessages = 1000;

    private readonly Queue<TimeredData> queue = [];
    private float newest;
    private long? frozenSince;
    private bool isNoteShown;

    /// <summary>Seconds since the start, counted in frames.</summary>
    public float Elapsed { get; private set; }

    /// <summary>Seconds since the start, counted in fixed steps.</summary>
    public float FixedElapsed { get; private set; }

    /// <summary>Whether the clock runs; if not, it waits for word from the other player's game.</summary>
    public bool IsTicking { get; private set; }

    /// <summary>Started since the last reset.</summary>
    public new bool IsRunning { get; private set; }

    /// <summary>The other player's game has come to the next turn, or to the end of the round: there is no more to wait for.</summary>
    public bool NextTurnReceived { get; private set; }

    /// <summary>Of the last message that carried the time.</summary>
    public float LastSentTime { get; private set; }

    /// <summary>Of the other player's last message that carried it: while this doesn't change his turn doesn't go on, whatever else he says.</summary>
    public float LastToldTime { get; private set; }

    /// <summary>
    /// The other player's game has told how an arrow ends by this moment, and it hasn't been carried out yet: in a long frame arrows fly ahead of what is told.
    /// </summary>
    public bool KnowsArrowsEnd(float time) =>
        queue.Any(message => message.Time <= time && message.CodeName is >= MsgCodeName.ArrowOnHit and <= MsgCodeName.ArrowOnOutOfBounds);

    /// <summary>For a message that carries the time.</summary>
    public float TakeSyncTime() => LastSentTime = Elapsed;

    public void StartShotTimer()
    {
        if (IsRunning) return;
        this.LogMatchmaking("START SHOT TIMER");
        Elapsed = LastSentTime = FixedElapsed = newest = 0;
        (IsRunning, NextTurnReceived) = (true, false);
        if (RemoteOpponent.Decides) return;
        MsgRouter.Send(MsgCodeName.ShotTimerStart, new ArcherShotData { ObstData = ObstaclesController.I.GetTurnData(), BirdData = BirdsController.GetPosData() });
        IsTicking = true;
    }

    public void ResetShotTimer()
    {
        this.LogMatchmaking("RESET SHOT TIMER");
        Elapsed = FixedElapsed = 0;
        IsTicking = IsRunning = NextTurnReceived = false;
        StopAllRoutines();
        Thaw();
        // They fly by this clock and would hang in the air. A changed game needn't have told how the flight of its arrow ends.
        foreach (var arrow in MissileCounter.I.GetArrows()) arrow.Object.Destroy();
        // The last words of the turn came after its end. There is no moment left to wait for.
        while (queue.TryDequeue(out var late))
            if (MultiplayerStuff.HasRemoteOpponent) Receive(late);
    }

    /// <summary>What the other player's game tells of a moment of its turn.</summary>
    public void AddMessage(TimeredData message)
    {
        LastToldTime = message.Time;
        if (message.CodeName is MsgCodeName.OnCamFinishMoving or MsgCodeName.OnRoundEnded) MarkNextTurnReceived();
        if (!IsRunning || !RemoteOpponent.Decides)
        {
            MsgQueue.I.Add(() => CatchUp(message.Time));
            Receive(message);
            return;
        }
        if (message.CodeName != MsgCodeName.ShotTimerUpdate) this.LogMatchmaking($"AddMessage {message.CodeName} {message.Time}");
        MsgRouter.GetChannel(message.CodeName).Foresee(message.SubData);
        if (queue.Count == MaxQueuedMessages) return;
        newest = Math.Max(newest, message.Time);
        queue.Enqueue(message);
    }

    public void OnActorsEnd() => this.LogMatchmaking("SHOT TIMER:: ON ACTORS END");

    protected override void OnFixedStep()
    {
        if (IsRunning && IsTicking) FixedElapsed += Time.FixedDelta;
    }

    protected override void OnFrame()
    {
        if (!IsRunning || !RoundController.Exists) return;
        if (!RemoteOpponent.Decides) Drive();
        else if (IsTicking || TryGoOn()) Replay();
    }

    protected override void Construct() { }

    protected override void CleanUp() => Thaw();

    private static void Receive(TimeredData message) => MsgRouter.GetChannel(message.CodeName).Receive(message.SubData);

    /// <summary>
    /// The start of the clock can have waited here together with a shot that came much later. That is carried out at once, and its arrow must not fly on until the clock
    /// has come to the moment of its hit.
    /// </summary>
    private bool CatchUp(float time)
    {
        if (!IsRunning || !RemoteOpponent.Decides || time <= Elapsed) return true;
        FixedElapsed += time - Elapsed;
        Elapsed = time;
        return true;
    }

    /// <summary>Nothing of this turn is missing any more.</summary>
    private void MarkNextTurnReceived()
    {
        NextTurnReceived = true;
        RoundController.I.ResumeTime();
    }

    private void Drive()
    {
        if (!IsTicking) GoOn();                                         // the other player's game has decided until now
        if (Elapsed >= LastSentTime + UpdateInterval)
        {
            LastSentTime = Elapsed;
            MsgRouter.Send(MsgCodeName.ShotTimerUpdate);
        }
        Elapsed += Time.Delta;
    }

    private void Replay()
    {
        if (queue.Count == 0 && !NextTurnReceived)
        {
            Freeze();
            return;
        }
        while (IsRunning && queue.TryPeek(out var next) && Elapsed >= next.Time)
        {
            queue.Dequeue();
            Receive(next);
        }
        if (!IsRunning) return;
        Elapsed += Time.Delta;
        Time.Scale = Math.Clamp(1 + newest - Elapsed - TargetLag, 1, Haste);
    }

    private bool TryGoOn()
    {
        if (!NextTurnReceived && newest < Elapsed + Lead)
        {
            if (!isNoteShown && frozenSince is { } since && NetworkControlFactory.Clock.GetElapsedTime(since).TotalSeconds > SilentWait)
            {
                isNoteShown = true;
                DResolver.ShowNote();
            }
            return false;
        }
        GoOn();
        return true;
    }

    private void Freeze()
    {
        this.LogMatchmaking("ShotTimer FREEZE");
        IsTicking = false;
        frozenSince = NetworkControlFactory.Clock.GetTimestamp();
        Time.Scale = 0;
    }

    private void GoOn()
    {
        IsTicking = true;
        Thaw();
    }

    private void Thaw()
    {
        frozenSince = null;
        if (RoundController.Exists) RoundController.I.ResumeTime();
        if (isNoteShown) DResolver.HideNote();
        isNoteShown = false;
    }
}
