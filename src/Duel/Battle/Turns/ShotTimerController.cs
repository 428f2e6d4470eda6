using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Timer for the current turn, started when the camera has reached the shooter. Arrow flight depends only on <see cref="FixedElapsed"/>, so
/// both clients calculate the same flight. The authoritative client sends messages with timestamps. The other client replays them slightly
/// later, when its own timer reaches the same time, and pauses when it runs out of messages.
/// </summary>
[StepOrder(-100)]
public sealed class ShotTimerController : SingleBehaviour<ShotTimerController>, IMatchmakingLogger
{
    /// <summary>
    /// Maximum time between two messages to the opponent's client, in seconds. If nothing happens for this long, an empty message reports
    /// how far the turn has progressed.
    /// </summary>
    private const float UpdateInterval = 0.2f;

    /// <summary>
    /// How many seconds of messages must be buffered before the replay of the opponent's turn starts or resumes. Keeps late messages from
    /// interrupting the replay.
    /// </summary>
    private const float MinBufferedSeconds = 0.5f;

    /// <summary>Delay before players are told that the replay of the opponent's turn is waiting for messages, in seconds.</summary>
    private const double NoteDelay = 2;

    /// <summary>
    /// Maximum duration of a turn in seconds, including all effects of the shot. Messages with a later timestamp are rejected.
    /// </summary>
    public const float MaxTurnSeconds = 180;

    /// <summary>
    /// How far the replay of the opponent's turn can lag behind the latest received message, in seconds. Beyond that, game time speeds up
    /// until the replay has caught up.
    /// </summary>
    private const float MaxLag = 1;

    /// <summary>Maximum time scale while the replay of the opponent's turn is catching up. 1 is normal speed.</summary>
    public const float MaxTimeScale = 4;

    /// <summary>
    /// Maximum number of queued messages, several times what a turn needs. Further messages are dropped, because a modified client could
    /// send an unlimited number.
    /// </summary>
    private const int MaxQueuedMessages = 1000;

    private readonly Queue<TimeredData> queue = [];

    /// <summary>Highest message timestamp received in this turn, in seconds.</summary>
    private float latestMessageTime;

    /// <summary>
    /// Timestamp from <see cref="NetworkControlFactory.Clock"/> of when the replay of the opponent's turn was interrupted. Null while the
    /// replay is running.
    /// </summary>
    private long? frozenSince;

    private bool isNoteShown, isAwaitingReplay;

    /// <summary>
    /// Whether the opponent's turn has begun, but its replay hasn't. Obstacles and birds stand still until then. Otherwise, they would be
    /// ahead of the opponent's client.
    /// </summary>
    public static bool IsAwaitingReplay => Exists && I.isAwaitingReplay;

    /// <summary>Time since the timer started, in seconds. Advances every frame and determines when messages are due.</summary>
    public float Elapsed { get; private set; }

    /// <summary>Time since the timer started, in seconds. Advances every fixed step and determines how far arrows have flown.</summary>
    public float FixedElapsed { get; private set; }

    /// <summary>Whether time is currently advancing. A running timer only pauses to wait for messages from the opponent's client.</summary>
    public bool IsTicking { get; private set; }

    /// <summary>Whether the timer has been started since the last reset.</summary>
    public new bool IsRunning { get; private set; }

    /// <summary>
    /// Whether the opponent's client has already reached the next turn or the end of the round. If so, there are no more messages to wait
    /// for.
    /// </summary>
    public bool NextTurnReceived { get; private set; }

    /// <summary>Value of <see cref="Elapsed"/> when the most recent timed message was sent.</summary>
    public float LastSentTime { get; private set; }

    /// <summary>
    /// Timestamp of the most recent timed message from the opponent's client, in seconds. If this stops changing, the opponent's turn is
    /// stuck, even if other messages still arrive.
    /// </summary>
    public float LastReceivedTime { get; private set; }

    /// <summary>
    /// Returns whether a queued message ends an arrow's flight at or before the given time. During a long frame, an arrow can fly past a
    /// hit that is still in the queue.
    /// </summary>
    public bool IsArrowEndQueued(float time) =>
        queue.Any(message => message.Time <= time && message.CodeName is >= MsgCodeName.ArrowOnHit and <= MsgCodeName.ArrowOnOutOfBounds);

    /// <summary>Returns the timestamp for a message that is about to be sent, and stores it in <see cref="LastSentTime"/>.</summary>
    public float TakeSyncTime() => LastSentTime = Elapsed;

    public void StartShotTimer()
    {
        if (IsRunning) return;
        this.LogMatchmaking("START SHOT TIMER");
        Elapsed = LastSentTime = FixedElapsed = latestMessageTime = 0;
        IsRunning = true;
        NextTurnReceived = false;
        if (RemoteOpponent.IsAuthoritative) return;

        MsgRouter.Send(MsgCodeName.ShotTimerStart, new ArcherShotData
        {
            ObstData = ObstaclesController.I.GetTurnData(),
            BirdData = BirdsController.GetPosData(),
        });
        Resume();
    }

    /// <summary>Called instead of <see cref="StartShotTimer"/> if the turn that begins is the opponent's.</summary>
    public void AwaitReplay() => isAwaitingReplay = true;

    public void ResetShotTimer()
    {
        this.LogMatchmaking("RESET SHOT TIMER");
        Elapsed = FixedElapsed = 0;
        IsTicking = IsRunning = NextTurnReceived = false;
        StopAllRoutines();
        Thaw();

        // Arrows only move while this timer runs, so any remaining ones would hang in the air. A modified client might never report the end
        // of a flight.
        foreach (var arrow in MissileCounter.I.GetArrows()) arrow.Object.Destroy();

        // The timer won't reach the time of these messages any more, so handle them now.
        while (queue.TryDequeue(out var lateMessage))
            if (MultiplayerStuff.HasRemoteOpponent) Receive(lateMessage);
    }

    /// <summary>
    /// Handles a message from the opponent's client. While the opponent's turn is being replayed, the message is queued until it is due.
    /// </summary>
    public void AddMessage(TimeredData message)
    {
        LastReceivedTime = message.Time;
        if (message.CodeName is MsgCodeName.OnCamFinishMoving or MsgCodeName.OnRoundEnded) MarkNextTurnReceived();
        if (!IsRunning || !RemoteOpponent.IsAuthoritative)
        {
            MsgQueue.I.Add(() => CatchUp(message.Time));
            Receive(message);
            return;
        }

        if (message.CodeName != MsgCodeName.ShotTimerUpdate)
            this.LogMatchmaking($"AddMessage {message.CodeName} {message.Time}");
        MsgRouter.GetChannel(message.CodeName).OnScheduled(message.SubData);

        if (queue.Count == MaxQueuedMessages) return;
        latestMessageTime = Math.Max(latestMessageTime, message.Time);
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
        if (!RemoteOpponent.IsAuthoritative) Advance();
        else if (IsTicking || TryResume()) Replay();
    }

    protected override void Construct() { }

    protected override void CleanUp() => Thaw();

    private static void Receive(TimeredData message) => MsgRouter.GetChannel(message.CodeName).Receive(message.SubData);

    /// <summary>
    /// Advances the timer to the timestamp of a message that arrived before the timer was running. If this client lags behind, it can
    /// handle the start of the timer and a much later shot in the same frame. Without this, the arrow would fly past its target until the
    /// timer reached the time of the hit.
    /// </summary>
    /// <returns>Always true, so that the message queue removes this step.</returns>
    private bool CatchUp(float time)
    {
        if (!IsRunning || !RemoteOpponent.IsAuthoritative || time <= Elapsed) return true;
        FixedElapsed += time - Elapsed;
        Elapsed = time;
        return true;
    }

    /// <summary>Stops waiting for messages, because the opponent's client has finished the turn.</summary>
    private void MarkNextTurnReceived()
    {
        NextTurnReceived = true;
        RoundController.I.ResumeTime();
    }

    /// <summary>Advances the timer while this client is authoritative.</summary>
    private void Advance()
    {
        if (!IsTicking) Resume();                           // this client has just taken over the turn
        if (Elapsed >= LastSentTime + UpdateInterval)
        {
            LastSentTime = Elapsed;
            MsgRouter.Send(MsgCodeName.ShotTimerUpdate);
        }
        Elapsed += Time.Delta;
    }

    /// <summary>Advances the timer while the opponent's client is authoritative, and handles the messages that are due.</summary>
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
        Time.Scale = Math.Clamp(1 + latestMessageTime - Elapsed - MaxLag, 1, MaxTimeScale);
    }

    /// <summary>Resumes the replay if enough messages have arrived. Returns whether it is running again.</summary>
    private bool TryResume()
    {
        if (!NextTurnReceived && latestMessageTime < Elapsed + MinBufferedSeconds)
        {
            if (frozenSince is not null) Time.Scale = 0;    // opening or closing a popup restores the normal time scale
            if (!isNoteShown && frozenSince is { } since && NetworkControlFactory.Clock.GetElapsedTime(since).TotalSeconds > NoteDelay)
            {
                isNoteShown = true;
                DResolver.ShowWaitingMessage();
            }
            return false;
        }
        Resume();
        return true;
    }

    private void Freeze()
    {
        this.LogMatchmaking("ShotTimer FREEZE");
        IsTicking = false;
        frozenSince = NetworkControlFactory.Clock.GetTimestamp();
        Time.Scale = 0;
    }

    private void Resume()
    {
        IsTicking = true;
        Thaw();
    }

    private void Thaw()
    {
        frozenSince = null;
        isAwaitingReplay = false;
        if (RoundController.Exists) RoundController.I.ResumeTime();
        if (isNoteShown) DResolver.HideWaitingMessage();
        isNoteShown = false;
    }
}
