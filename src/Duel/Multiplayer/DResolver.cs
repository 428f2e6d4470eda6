using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Judges lost links. A link that comes back soon costs nothing; after a while the battle has to go on without the other player's game, and in the end this game
/// counts as the one that has gone. Each session has one.
/// </summary>
public sealed class DResolver : IDebugLogger
{
    /// <summary>Seconds. What a frame took beyond that was this game's own doing: it says nothing about the link.</summary>
    private const double MaxFrameSeconds = 0.5;

    /// <summary>Seconds of a loss that nobody need notice.</summary>
    private const double QuietTime = 2;

    /// <summary>Seconds in which a game that has stood still is back in the room and heard again.</summary>
    private const double WayBack = 0.5;

    /// <summary>Seconds for which this game can stand still before the other one goes on without it. Who leaves after a shorter halt has given up.</summary>
    private const double MaxHarmlessPause = GlobalValues.NetworkWait - 1;

    /// <summary>Seconds from when the turn passes to the other player until he has shot, with what lasts on him and with a short loss, and until all is over that his shot has set off.</summary>
    private const double MaxAimSeconds = TurnTimer.TurnDuration + 2 * GlobalValues.NetworkWait, MaxTurnSeconds = 90;

    private long lastLook = NetworkControlFactory.Clock.GetTimestamp();
    private double awayTime, absence, silence, together, turnTime, pausedAt;
    private Progress heard;
    private bool isAway, isOver, hasStoodStill;

    public DResolver() => MsgDispatcher.RoomConnected += OnRoomRejoined;

    /// <summary>The other player's game can't be reached, or can again.</summary>
    public static event Action? PeerDisconnected, PeerReconnected;

    /// <summary>The battle goes on without the other player's game.</summary>
    public static event Action? RealtimeDisconnect;

    /// <summary>This game was away for too long.</summary>
    public static event Action? TotalDisconnect;

    /// <summary>There is no way back to the other player's game.</summary>
    public bool IsRealtimeDeclared { get; private set; }

    public bool IsTotalDeclared { get; private set; }

    /// <summary>The other player's game sleeps or has lost its link, and may come back.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>His game sets up the battle or decides the turn, and never stands still for long. When all of his turn is known it is this game that has to go on.</summary>
    private static bool AwaitsWord =>
        RoundController.Exists && RoundController.I is { IsEnded: false } and ({ IsStarted: false } or { IsMaster: false }) && !(ShotTimerController.Exists && ShotTimerController.I.NextTurnReceived);

    /// <summary>A changed game could go on with its turn for ever.</summary>
    private bool IsTurnTooLong => turnTime >= MaxTurnSeconds || (turnTime >= MaxAimSeconds && !RoundController.I.GetArcherByLocation(RemoteOpponent.Place).HasHadTurn);

    /// <summary>It is this game that was away, and the other one has gone on without it. Only one of the two can win.</summary>
    private bool IsForsaken => (hasStoodStill && NetworkFacade.IsInRoom && NetworkFacade.RoomPlayerCount == 1) || (awayTime >= GlobalValues.NetworkWaitTime && BattleHandover.PendingGameMode == GameMode.WithFriendOnline);

    internal static void TellPeer(bool isConnected) => (isConnected ? PeerReconnected : PeerDisconnected).Raise();

    /// <summary>Each frame.</summary>
    public void Watch()
    {
        var clock = NetworkControlFactory.Clock;
        double passed = Math.Min(clock.GetElapsedTime(lastLook).TotalSeconds, MaxFrameSeconds);
        lastLook = clock.GetTimestamp();
        if (isOver || IsRealtimeDeclared || IsTotalDeclared || !MultiplayerStuff.HasRemoteOpponent || MultiplayerStuff.I.State != ConnectionState.Connected) return;
        if (NetworkFacade.IsComplete) OnConnect();
        else OnDisconnect(passed);
        // Who is still here so long after a halt of this game hasn't gone on without it.
        together = NetworkFacade.IsComplete ? together + passed : 0;
        hasStoodStill &= together < GlobalValues.NetworkWait;
        Listen(passed);
        if (IsForsaken) DeclareTotalDisconnect();
        else if (Math.Max(awayTime, absence) >= GlobalValues.NetworkWaitTime || silence >= GlobalValues.NetworkWait + WayBack || IsTurnTooLong) DeclareRealtimeDisconnect();
    }

    /// <summary>The turn passes: this game's losses of a few seconds don't add up beyond it.</summary>
    public void OnTurnPassed() => (awayTime, turnTime) = (0, 0);

    public void OnPause(bool paused)
    {
        if (isOver || !MultiplayerStuff.HasRemoteOpponent) return;
        MsgRouter.Send(MsgCodeName.OnPlayerSuspend, paused);
        if (paused) pausedAt = Time.UnscaledNow;
        else OnReturn(Time.UnscaledNow - pausedAt);
    }

    /// <summary>Tells the player why nothing happens, unless there is something to see.</summary>
    public void SetWaiting(bool waiting)
    {
        IsWaiting = waiting;
        if (!waiting) HideNote();
        else if (RoundController.Exists && RoundController.I.IsRunning && ActorsCounter.I.Count == 0 && RoundController.I.GetCurrentArcher().Body.Keeper.IsIdle) ShowNote();
    }

    /// <summary>Whoever has gone on without this game has left their room. If that can't be seen, a halt speaks against this one.</summary>
    public void DeclareRealtimeDisconnect()
    {
        if (hasStoodStill && !NetworkFacade.IsInRoom)
        {
            DeclareTotalDisconnect();
            return;
        }
        this.LogDebug("REALTIME DISCONNECT");
        IsRealtimeDeclared = true;
        GiveUp();
        RealtimeDisconnect.Raise();
    }

    public void DeclareTotalDisconnect()
    {
        this.LogDebug("TOTAL DISCONNECT");
        IsTotalDeclared = true;
        GiveUp();
        TotalDisconnect.Raise();
    }

    /// <summary>The battle is over, and nobody waits for anybody.</summary>
    public void Rest()
    {
        isOver = true;
        if (IsWaiting) SetWaiting(false);
    }

    public void Dispose()
    {
        this.LogDebug("DResolver Dispose");
        MsgDispatcher.RoomConnected -= OnRoomRejoined;
        if (IsWaiting) HideNote();
    }

    internal static void ShowNote()
    {
        if (UITransitionEffect.Exists) UITransitionEffect.I.ShowLoading(blockInput: false, Localization.Get("lbl_waitingreconnect"), obscure: false, above: true);
    }

    internal static void HideNote()
    {
        if (UITransitionEffect.Exists) UITransitionEffect.I.HideLoading();
    }

    private static void GiveUp()
    {
        HideNote();
        NetworkFacade.SignOut();                                    // or it would go on looking for a way back
    }

    /// <summary>Only what brings the battle further is a sign of life: anybody can talk. Who is silent and then drops is away since his last word.</summary>
    private void Listen(double passed)
    {
        var now = Progress.Now;
        silence = now == heard && NetworkFacade.IsInRoom && AwaitsWord ? silence + passed : 0;
        turnTime = RemoteOpponent.Decides ? turnTime + passed : 0;
        heard = now;
    }

    /// <summary>When a server dies one of the two is back first. He waits for the other as long as for one who has dropped, however long he was away himself.</summary>
    private void OnDisconnect(double passed)
    {
        if (NetworkFacade.IsInRoom) absence += passed;
        else (awayTime, absence) = (awayTime + passed, 0);
        if (!IsWaiting && awayTime + absence >= QuietTime) SetWaiting(true);
        if (isAway) return;
        this.LogDebug("OnDisconnect DResolver");
        isAway = true;
        TellPeer(isConnected: false);
    }

    private void OnConnect()
    {
        if (!isAway) return;
        this.LogDebug("OnConnect DResolver");
        (isAway, absence) = (false, 0);
        if (RemoteOpponent.Decides) silence = 0;                             // he has come back and needs a moment to go on; the turn has its own limit
        SetWaiting(false);
        TellPeer(isConnected: true);
    }

    /// <summary>This game stood still, as when the machine slept. The other one may still be there.</summary>
    private void OnReturn(double away)
    {
        if (away >= GlobalValues.MaxSuspendTime) DeclareTotalDisconnect();
        else if (isAway) awayTime += away;
        else if (away >= MaxHarmlessPause) (hasStoodStill, together) = (true, 0);
    }

    /// <summary>A battle that goes on without the other player's game doesn't take it back.</summary>
    private void OnRoomRejoined()
    {
        if (IsRealtimeDeclared && NetworkFacade.IsSignedIn) NetworkFacade.SignOut();
    }

    /// <summary>How far the other player's game has brought the battle.</summary>
    /// <param name="Parts">Of what belongs to the beginning.</param>
    /// <param name="Time">Of its turn.</param>
    private readonly record struct Progress(int Parts, float Time, Location Shooter, bool IsSwitching, bool IsShown)
    {
        public static Progress Now
        {
            get
            {
                var session = MultiplayerStuff.I;
                int parts = ((ReadOnlySpan<bool>)[session.RoundData is not null, session.ObstacleSync1 is not null, session.ObstacleSync2 is not null, session.IsPeerSceneReady]).Count(true);
                if (!TurnControllerSlave.Exists) return new(parts, 0, default, false, false);
                var turn = TurnControllerSlave.I;
                return new(parts, ShotTimerController.Exists ? ShotTimerController.I.LastToldTime : 0, turn.CurrentLocation, turn.IsSwitching, turn.IsShown);
            }
        }
    }
}
