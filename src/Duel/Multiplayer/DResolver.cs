using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Handles lost connections in an online battle. A short loss has no consequences. After a longer one, the battle continues without the
/// opponent's client, or this client counts as disconnected if it was the one that was away.
/// </summary>
public sealed class DResolver : IDebugLogger
{
    /// <summary>
    /// Maximum frame time that counts towards a connection loss, in seconds. A longer frame means that this client has stalled, not the
    /// connection.
    /// </summary>
    private const double MaxFrameSeconds = 0.5;

    /// <summary>Delay before the player is told about a lost connection, in seconds.</summary>
    private const double NoticeDelay = 2;

    /// <summary>
    /// Time that a suspended client gets to reconnect and continue the battle, in addition to <see cref="GlobalValues.NetworkWait"/>, in
    /// seconds.
    /// </summary>
    private const double RejoinSeconds = 0.5;

    /// <summary>
    /// Longest pause of this client that the opponent's client is certain to wait out, in seconds. An opponent who leaves during a shorter
    /// pause has given up.
    /// </summary>
    private const double MaxHarmlessPause = GlobalValues.NetworkWait - 1;

    /// <summary>
    /// Time limit for the opponent to shoot, in seconds since the start of their turn. Includes a margin for status effects and a short
    /// connection loss.
    /// </summary>
    private const double MaxAimSeconds = TurnTimer.TurnDuration + 2 * GlobalValues.NetworkWait;

    /// <summary>Time limit for the opponent's whole turn, including all effects of their shot, in seconds.</summary>
    private const double MaxTurnSeconds = 90;

    /// <summary>Timestamp of the most recent call to <see cref="Watch"/>.</summary>
    private long lastWatchTimestamp = NetworkControlFactory.Clock.GetTimestamp();

    /// <summary>How long this client has been disconnected during the current turn, in seconds.</summary>
    private double ownAbsence;

    /// <summary>How long the opponent's client has been disconnected, in seconds. Only counts while this client is connected.</summary>
    private double opponentAbsence;

    /// <summary>
    /// Time since the opponent's client last advanced the battle, in seconds. Only counts while that client has to act next.
    /// </summary>
    private double opponentSilence;

    /// <summary>How long both clients have been connected without interruption, in seconds.</summary>
    private double togetherSeconds;

    /// <summary>Time since the opponent's turn began, in seconds.</summary>
    private double opponentTurnTime;

    private double pausedAt;
    private Progress lastProgress;

    /// <summary>Whether either client is currently disconnected.</summary>
    private bool isDisconnected;

    private bool isBattleOver;

    /// <summary>Whether this client was recently paused for so long that the opponent's client may have continued without it.</summary>
    private bool hadLongPause;

    public DResolver() => MsgDispatcher.RoomConnected += OnRoomRejoined;

    /// <summary>Raised when either client has lost its connection.</summary>
    public static event Action? PeerDisconnected;

    /// <summary>Raised when both clients are connected again.</summary>
    public static event Action? PeerReconnected;

    /// <summary>Raised when the battle has to continue without the opponent's client.</summary>
    public static event Action? RealtimeDisconnect;

    /// <summary>Raised when this client has been away for too long and counts as disconnected.</summary>
    public static event Action? TotalDisconnect;

    /// <summary>Whether the battle is continuing without the opponent's client, which can no longer rejoin it.</summary>
    public bool IsRealtimeDeclared { get; private set; }

    /// <summary>Whether this client has been away for too long and counts as disconnected.</summary>
    public bool IsTotalDeclared { get; private set; }

    /// <summary>Whether this client is waiting because the opponent's client is paused or either connection was lost.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>
    /// Whether the opponent's client is expected to act, because the round hasn't started yet or that client is authoritative. False once
    /// its whole turn has arrived, because this client then has to continue.
    /// </summary>
    private static bool AwaitsOpponent =>
        RoundController.Exists
        && RoundController.I is { IsEnded: false } round
        && (!round.IsStarted || (!round.IsMaster && !ShotTimerController.I.NextTurnReceived));

    /// <summary>
    /// Whether the opponent's turn has exceeded one of its time limits. Without them, a modified client could continue its turn forever.
    /// </summary>
    private bool IsTurnTooLong =>
        opponentTurnTime >= MaxTurnSeconds
        || (opponentTurnTime >= MaxAimSeconds && !RoundController.I.GetArcherByLocation(RemoteOpponent.ArcherLocation).HasHadTurn);

    /// <summary>
    /// Whether either client has been away for too long, or the opponent's client has been silent or busy with its turn for too long.
    /// </summary>
    private bool IsOpponentLost =>
        Math.Max(ownAbsence, opponentAbsence) >= GlobalValues.NetworkWaitTime
        || opponentSilence >= GlobalValues.NetworkWait + RejoinSeconds
        || IsTurnTooLong;

    /// <summary>
    /// Whether the opponent's client has continued the battle without this one. This client then counts as disconnected, because only one
    /// player can win.
    /// </summary>
    private bool WasLeftBehind =>
        (hadLongPause && NetworkFacade.IsInRoom && NetworkFacade.RoomPlayerCount == 1)
        || (ownAbsence >= GlobalValues.NetworkWaitTime && BattleHandover.PendingGameMode == GameMode.WithFriendOnline);

    /// <summary>Raises <see cref="PeerReconnected"/> or <see cref="PeerDisconnected"/>.</summary>
    internal static void RaisePeerEvent(bool isConnected) => (isConnected ? PeerReconnected : PeerDisconnected).Raise();

    /// <summary>
    /// Checks both clients' connections, and declares a disconnect if one of them has been away for too long. Called every frame.
    /// </summary>
    public void Watch()
    {
        var clock = NetworkControlFactory.Clock;
        double passed = Math.Min(clock.GetElapsedTime(lastWatchTimestamp).TotalSeconds, MaxFrameSeconds);
        lastWatchTimestamp = clock.GetTimestamp();

        bool isDecided = isBattleOver || IsRealtimeDeclared || IsTotalDeclared;
        if (isDecided || !MultiplayerStuff.HasRemoteOpponent || MultiplayerStuff.I.State != ConnectionState.Connected)
            return;

        if (NetworkFacade.IsComplete) OnConnect();
        else OnDisconnect(passed);

        // If the opponent is still here this long after a pause of this client, they haven't continued without it.
        togetherSeconds = NetworkFacade.IsComplete ? togetherSeconds + passed : 0;
        hadLongPause &= togetherSeconds < GlobalValues.NetworkWait;

        TrackOpponent(passed);
        if (WasLeftBehind) DeclareTotalDisconnect();
        else if (IsOpponentLost) DeclareRealtimeDisconnect();
    }

    /// <summary>
    /// Called when the turn passes to the next archer. Resets the timers, so that short connection losses in different turns don't add up.
    /// </summary>
    public void OnTurnPassed()
    {
        ownAbsence = 0;
        opponentTurnTime = 0;
    }

    /// <summary>Called when this client is paused or resumed. Notifies the opponent's client.</summary>
    public void OnPause(bool paused)
    {
        if (isBattleOver || !MultiplayerStuff.HasRemoteOpponent) return;
        MsgRouter.Send(MsgCodeName.OnPlayerSuspend, paused);
        if (paused) pausedAt = Time.UnscaledNow;
        else OnResumed(Time.UnscaledNow - pausedAt);
    }

    /// <summary>
    /// Sets whether this client is waiting for the opponent's client, and shows or hides the waiting message. The message is only shown
    /// while the round is running and nothing is moving.
    /// </summary>
    public void SetWaiting(bool waiting)
    {
        IsWaiting = waiting;
        if (!waiting)
        {
            HideWaitingMessage();
            return;
        }

        bool isSceneStill = RoundController.Exists
            && RoundController.I.IsRunning
            && ActorsCounter.I.Count == 0
            && RoundController.I.GetCurrentArcher().Body.Keeper.IsIdle;
        if (isSceneStill) ShowWaitingMessage();
    }

    /// <summary>
    /// Continues the battle without the opponent's client. If this client was paused for a long time and is no longer connected, the
    /// opponent has probably continued alone. This client then counts as disconnected instead.
    /// </summary>
    public void DeclareRealtimeDisconnect()
    {
        if (hadLongPause && !NetworkFacade.IsInRoom)
        {
            DeclareTotalDisconnect();
            return;
        }
        this.LogDebug("REALTIME DISCONNECT");
        IsRealtimeDeclared = true;
        StopReconnecting();
        RealtimeDisconnect.Raise();
    }

    /// <summary>Declares this client disconnected because it was away for too long.</summary>
    public void DeclareTotalDisconnect()
    {
        this.LogDebug("TOTAL DISCONNECT");
        IsTotalDeclared = true;
        StopReconnecting();
        TotalDisconnect.Raise();
    }

    /// <summary>Stops checking the connections. Called when the battle is over.</summary>
    public void StopWatching()
    {
        isBattleOver = true;
        if (IsWaiting) SetWaiting(false);
    }

    public void Dispose()
    {
        this.LogDebug("DResolver Dispose");
        MsgDispatcher.RoomConnected -= OnRoomRejoined;
        if (IsWaiting) HideWaitingMessage();
    }

    /// <summary>Tells the player that the game is waiting for the opponent to reconnect.</summary>
    internal static void ShowWaitingMessage()
    {
        if (!UITransitionEffect.Exists) return;
        UITransitionEffect.I.ShowLoading(blockInput: false, Localization.Get("lbl_waitingreconnect"), obscure: false, atTop: true);
    }

    internal static void HideWaitingMessage()
    {
        if (UITransitionEffect.Exists) UITransitionEffect.I.HideLoading();
    }

    private static void StopReconnecting()
    {
        HideWaitingMessage();
        NetworkFacade.SignOut();                            // otherwise, this client would keep trying to reconnect
    }

    /// <summary>
    /// Updates how long the opponent's client has been silent and how long its turn has lasted. Only messages that advance the battle end
    /// the silence, because a modified client could send others forever. The time keeps running if a silent opponent disconnects.
    /// </summary>
    /// <param name="passed">Seconds since the last frame.</param>
    private void TrackOpponent(double passed)
    {
        var now = Progress.Now;
        opponentSilence = now == lastProgress && NetworkFacade.IsInRoom && AwaitsOpponent ? opponentSilence + passed : 0;
        opponentTurnTime = RemoteOpponent.IsAuthoritative ? opponentTurnTime + passed : 0;
        lastProgress = now;
    }

    /// <summary>
    /// Updates how long each client has been away. After a server failure, the client that reconnects first waits the full time for the
    /// other one, no matter how long it was away itself.
    /// </summary>
    /// <param name="passed">Seconds since the last frame.</param>
    private void OnDisconnect(double passed)
    {
        if (NetworkFacade.IsInRoom)
        {
            opponentAbsence += passed;
        }
        else
        {
            ownAbsence += passed;
            opponentAbsence = 0;
        }
        if (!IsWaiting && ownAbsence + opponentAbsence >= NoticeDelay) SetWaiting(true);

        if (isDisconnected) return;
        this.LogDebug("OnDisconnect DResolver");
        isDisconnected = true;
        RaisePeerEvent(isConnected: false);
    }

    private void OnConnect()
    {
        if (!isDisconnected) return;
        this.LogDebug("OnConnect DResolver");
        isDisconnected = false;
        opponentAbsence = 0;
        if (!RoundController.Exists) ownAbsence = 0;        // the time limit becomes shorter when the battle scene is loaded
        // The opponent needs a moment to continue after reconnecting. The turn has its own time limit.
        if (RemoteOpponent.IsAuthoritative) opponentSilence = 0;
        SetWaiting(false);
        RaisePeerEvent(isConnected: true);
    }

    /// <summary>Called when this client resumes after a pause, for example because the computer was asleep.</summary>
    /// <param name="pauseSeconds">Length of the pause in seconds.</param>
    private void OnResumed(double pauseSeconds)
    {
        if (pauseSeconds >= GlobalValues.MaxSuspendTime) DeclareTotalDisconnect();
        else if (isDisconnected) ownAbsence += pauseSeconds;
        else if (pauseSeconds >= MaxHarmlessPause)
        {
            hadLongPause = true;
            togetherSeconds = 0;
        }
    }

    /// <summary>Signs out again if the battle has already continued without the opponent's client.</summary>
    private void OnRoomRejoined()
    {
        if (IsRealtimeDeclared && NetworkFacade.IsSignedIn) NetworkFacade.SignOut();
    }

    /// <summary>How far the opponent's client has advanced the battle.</summary>
    /// <param name="SetupMessageCount">Number of battle setup messages received so far.</param>
    /// <param name="Time">Turn time of the most recent message, in seconds.</param>
    /// <param name="Shooter">The archer whose turn it is.</param>
    /// <param name="IsSwitching">Whether the turn is passing to the next shooter.</param>
    /// <param name="IsShown">Whether the next shooter has come into view.</param>
    private readonly record struct Progress(int SetupMessageCount, float Time, Location Shooter, bool IsSwitching, bool IsShown)
    {
        public static Progress Now
        {
            get
            {
                var session = MultiplayerStuff.I;
                ReadOnlySpan<bool> received =
                [
                    session.RoundData is not null,
                    session.ObstacleSync1 is not null,
                    session.ObstacleSync2 is not null,
                    session.IsPeerSceneReady,
                ];
                int parts = received.Count(true);
                if (!TurnControllerSlave.Exists) return new(parts, 0, default, false, false);

                var turn = TurnControllerSlave.I;
                float time = ShotTimerController.Exists ? ShotTimerController.I.LastReceivedTime : 0;
                return new(parts, time, turn.CurrentLocation, turn.IsSwitching, turn.IsShown);
            }
        }
    }
}
