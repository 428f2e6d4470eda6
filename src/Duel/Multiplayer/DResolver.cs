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
    private const double LongestFrame = 0.5;

    /// <summary>Seconds of a loss that nobody need notice.</summary>
    private const double QuietTime = 2;

    private long lastLook = NetworkControlFactory.Clock.GetTimestamp();
    private double awayTime, absence, silence, pausedAt;
    private bool isAway, isOver;

    public DResolver()
    {
        MsgDispatcher.RoomConnected += OnRoomRejoined;
        MsgDispatcher.MessageReceived += OnMessage;
    }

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

    /// <summary>His game sets up the battle or decides the turn, and is never silent for long.</summary>
    private static bool AwaitsWord => RoundController.Exists && RoundController.I is { IsEnded: false } and ({ IsStarted: false } or { IsMaster: false });

    internal static void TellPeer(bool isConnected) => (isConnected ? PeerReconnected : PeerDisconnected).Raise();

    /// <summary>Each frame.</summary>
    public void Watch()
    {
        var clock = NetworkControlFactory.Clock;
        double passed = Math.Min(clock.GetElapsedTime(lastLook).TotalSeconds, LongestFrame);
        lastLook = clock.GetTimestamp();
        if (isOver || !MultiplayerStuff.HasRemoteOpponent || MultiplayerStuff.I.State != ConnectionState.Connected) return;
        if (NetworkFacade.IsComplete) OnConnect();
        else OnDisconnect(passed);
        silence = AwaitsWord && NetworkFacade.IsComplete ? silence + passed : 0;
        if (!IsRealtimeDeclared && (Math.Max(awayTime, absence) >= GlobalValues.NetworkWaitTime || silence >= GlobalValues.NetworkWait)) DeclareRealtimeDisconnect();
        else if (!IsTotalDeclared && awayTime >= GlobalValues.MaxSuspendTime) DeclareTotalDisconnect();
    }

    /// <summary>The turn passes: this game's losses of a few seconds don't add up beyond it.</summary>
    public void ForgetAwayTime() => awayTime = 0;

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

    public void DeclareRealtimeDisconnect()
    {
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
        MsgDispatcher.MessageReceived -= OnMessage;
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

    private void OnMessage(MsgCodeName code, byte[]? data) => silence = 0;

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
        SetWaiting(false);
        TellPeer(isConnected: true);
    }

    /// <summary>This game stood still, as when the machine slept.</summary>
    private void OnReturn(double away)
    {
        bool isFriend = BattleHandover.PendingGameMode == GameMode.WithFriendOnline;
        if (isAway) awayTime += away;
        else if (away >= (isFriend ? GlobalValues.NetworkWaitTime : GlobalValues.MaxSuspendTime)) DeclareTotalDisconnect();
        else if (away >= GlobalValues.NetworkWaitTime) DeclareRealtimeDisconnect();
    }

    /// <summary>A battle that goes on without the other player's game doesn't take it back.</summary>
    private void OnRoomRejoined()
    {
        if (IsRealtimeDeclared && NetworkFacade.IsSignedIn) NetworkFacade.SignOut();
    }
}
