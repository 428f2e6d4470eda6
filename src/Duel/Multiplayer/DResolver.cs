using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Handles lost connections in an online battle. A short loss has no consequences. After a longer one, the battle continues without the
/// opponent's client, or this game counts as disconnected if it was away for too long itself.
/// </summary>
public sealed class DResolver : IDebugLogger
{
    /// <summary>
    /// Maximum frame time that counts towards a connection loss, in seconds. Anything longer was a stall in this game, not in the
    /// connection.
    /// </summary>
    private const double MaxFrameSeconds = 0.5;

    /// <summary>Delay before the player is told about a lost connection, in seconds.</summary>
    private const double NoticeDelay = 2;

    /// <summary>Extra time that a suspended game gets to rejoin the room and continue the battle, in seconds.</summary>
    private const double RejoinSeconds = 0.5;

    /// <summary>
    /// Longest pause of this game that the opponent's client is sure to wait out, in seconds. An opponent who leaves during a shorter pause
    /// has given up.
    /// </summary>
    private const double MaxHarmlessPause = GlobalValues.NetworkWait - 1;

    /// <summary>
    /// Time limit for the opponent to shoot, in seconds since the start of their turn. Allows for status effects and a short connection
    /// loss.
    /// </summary>
    private const double MaxAimSeconds = TurnTimer.TurnDuration + 2 * GlobalValues.NetworkWait;

    /// <summary>Time limit for the opponent's whole turn, in seconds. Includes everything that their shot sets off.</summary>
    private const double MaxTurnSeconds = 90;

    /// <summary>Timestamp of the last call to <see cref="Watch"/>.</summary>
    private long lastWatchTimestamp = NetworkControlFactory.Clock.GetTimestamp();

    /// <summary>Seconds that this game has been out of the room during this turn.</summary>
    private double ownAbsence;

    /// <summary>Seconds that the opponent has been out of the room while this game was in it.</summary>
    private double opponentAbsence;

    /// <summary>Seconds since the opponent's client last advanced the battle. Only counts while it is expected to do so.</summary>
    private double opponentSilence;

    /// <summary>Seconds that both clients have been in the room without interruption.</summary>
    private double togetherSeconds;

    /// <summary>Seconds since the opponent's turn began.</summary>
    private double opponentTurnTime;

    private double pausedAt;
    private Progress lastProgress;

    /// <summary>Whether either of the two games is out of the room.</summary>
    private bool isDisconnected;

    private bool isBattleOver;

    /// <summary>Whether this game was recently paused for so long that the opponent's client may have continued without it.</summary>
    private bool hadLongPause;

    public DResolver() => MsgDispatcher.RoomConnected += OnRoomRejoined;

    /// <summary>Raised when this game or the opponent's client has lost its connection.</summary>
    public static event Action? PeerDisconnected;

    /// <summary>Raised when both clients are connected again.</summary>
    public static event Action? PeerReconnected;

    /// <summary>Raised when the battle has to continue without the opponent's client.</summary>
    public static event Action? RealtimeDisconnect;

    /// <summary>Raised when this game has been away for too long and counts as disconnected.</summary>
    public static event Action? TotalDisconnect;

    /// <summary>Whether the battle continues without the opponent's client, which can no longer return to it.</summary>
    public bool IsRealtimeDeclared { get; private set; }

    /// <summary>Whether this game has been away for too long and counts as disconnected.</summary>
    public bool IsTotalDeclared { get; private set; }

    /// <summary>Whether this game is waiting because the opponent's client is paused or a connection was lost.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>
    /// Whether the opponent's client has to act next, because it sets up the battle or is authoritative. False once its whole turn has
    /// arrived, because then this game has to continue.
    /// </summary>
    private static bool AwaitsOpponent =>
        RoundController.Exists
        && RoundController.I is { IsEnded: false } and ({ IsStarted: false } or { IsMaster: false })
        && !(ShotTimerController.Exists && ShotTimerController.I.NextTurnReceived);

    /// <summary>
    /// Whether the opponent's turn has exceeded a time limit. Without the limits, a modified game could continue its turn forever.
    /// </summary>
    private bool IsTurnTooLong =>
        opponentTurnTime >= MaxTurnSeconds
        || (opponentTurnTime >= MaxAimSeconds && !RoundController.I.GetArcherByLocation(RemoteOpponent.ArcherLocation).HasHadTurn);

    /// <summary>Whether the opponent's client has been out of contact, silent or busy with its turn for too long.</summary>
    private bool IsOpponentLost =>
        Math.Max(ownAbsence, opponentAbsence) >= GlobalValues.NetworkWaitTime
        || opponentSilence >= GlobalValues.NetworkWait + RejoinSeconds
        || IsTurnTooLong;

    /// <summary>
    /// Whether the opponent's client has continued without this one. This game then counts as disconnected, because only one player can
    /// win.
    /// </summary>
    private bool WasLeftBehind =>
        (hadLongPause && NetworkFacade.IsInRoom && NetworkFacade.RoomPlayerCount == 1)
        || (ownAbsence >= GlobalValues.NetworkWaitTime && BattleHandover.PendingGameMode == GameMode.WithFriendOnline);

    /// <summary>Raises <see cref="PeerReconnected"/> or <see cref="PeerDisconnected"/>.</summary>
    internal static void RaisePeerEvent(bool isConnected) => (isConnected ? PeerReconnected : PeerDisconnected).Raise();

    /// <summary>Checks the connections of both clients. Called every frame.</summary>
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

        // If the opponent is still here this long after a pause of this game, they haven't continued without it.
        togetherSeconds = NetworkFacade.IsComplete ? togetherSeconds + passed : 0;
        hadLongPause &= togetherSeconds < GlobalValues.NetworkWait;

        TrackOpponent(passed);
        if (WasLeftBehind) DeclareTotalDisconnect();
        else if (IsOpponentLost) DeclareRealtimeDisconnect();
    }

    /// <summary>
    /// Called when the turn passes. Resets the time limits, so that short connection losses in different turns don't add up.
    /// </summary>
    public void OnTurnPassed()
    {
        ownAbsence = 0;
        opponentTurnTime = 0;
    }

    /// <summary>Called when this game is paused or resumed. Notifies the opponent's client.</summary>
    public void OnPause(bool paused)
    {
        if (isBattleOver || !MultiplayerStuff.HasRemoteOpponent) return;
        MsgRouter.Send(MsgCodeName.OnPlayerSuspend, paused);
        if (paused) pausedAt = Time.UnscaledNow;
        else OnResumed(Time.UnscaledNow - pausedAt);
    }

    /// <summary>
    /// Sets whether this game is waiting for the opponent's client. Tells the player about it, unless something is still moving on the
    /// screen.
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
    /// Continues the battle without the opponent's client. If this game was paused for a long time and isn't in the room, the opponent has
    /// probably continued alone. This game then counts as disconnected instead.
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

    /// <summary>Declares this game disconnected because it was away for too long.</summary>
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
        NetworkFacade.SignOut();                                    // otherwise it would keep trying to reconnect
    }

    /// <summary>
    /// Updates how long the opponent's client has been silent and how long its turn has lasted. Only messages that advance the battle
    /// count, because a modified game could send others forever. The time keeps running if a silent opponent disconnects.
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
    /// Updates how long this game or the opponent has been away. After a server failure, one game returns first. It then waits the full
    /// time for the other one, no matter how long it was away itself.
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
        // The opponent needs a moment to continue after reconnecting. The turn has its own time limit.
        if (RemoteOpponent.IsAuthoritative) opponentSilence = 0;
        SetWaiting(false);
        RaisePeerEvent(isConnected: true);
    }

    /// <summary>Called when this game resumes after a pause, for example because the machine was asleep.</summary>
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
    /// <param name="SetupMessageCount">Number of messages received that set up the battle.</param>
    /// <param name="Time">Turn time of the last message, in seconds.</param>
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
