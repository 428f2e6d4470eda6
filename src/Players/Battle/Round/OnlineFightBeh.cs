using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common.Async;

namespace Kelthorn.Battle;

/// <summary>
/// Base class for online battles between two clients. The left player's client chooses the level and starts the first turn. During each
/// turn, the shooter's client is authoritative. Both clients create the same objects in the same order, so the object IDs match.
/// </summary>
public abstract class OnlineFightBeh(IRoundController round) : FightBeh(round)
{
    /// <summary>
    /// How long this client stays connected after the battle, in seconds. The opponent's client may still have to request missing messages.
    /// </summary>
    private const float LeaveDelay = 2;

    private TaskInfo setupTask;

    /// <summary>Whether the opponent's client has reached the end of the round, or has left for good.</summary>
    private bool isPeerDone;

    public sealed override bool UsesTurnTimer => true;

    protected static MultiplayerStuff Session => MultiplayerStuff.I;

    protected static Side OwnSide => Session.OwnLocation.Side;

    protected static Side OpponentSide => OwnSide.Opposite();

    /// <summary>Whether the level and both archers have been created.</summary>
    protected bool IsSceneReady { get; private set; }

    public override void Run()
    {
        RoundController.I.Listen(
            () =>
            {
                MsgDispatcher.OpponentLeft += OnParticipantLeft;
                DResolver.RealtimeDisconnect += OnRealtimeDisconnect;
                DResolver.TotalDisconnect += OnTotalDisconnect;
            },
            StopListening);
        RoundController.I.Listen(() => MsgDispatcher.MessageReceived += OnMessage, () => MsgDispatcher.MessageReceived -= OnMessage);
        RoundController.I.Listen(() => MsgDispatcher.OpponentLeft += OnPeerLeft, () => MsgDispatcher.OpponentLeft -= OnPeerLeft);
        setupTask = Tasks.StartAsync(SetUpBattle());

        // The connection may have been lost while the scene was loading.
        if (Session.State != ConnectionState.Connected) OnParticipantLeft();
        else if (Session.Resolver.IsRealtimeDeclared) OnRealtimeDisconnect();
        else if (Session.Resolver.IsTotalDeclared) OnTotalDisconnect();
    }

    public sealed override void Finish(Archer? winner)
    {
        StopWaiting();
        Session.Resolver.StopWatching();
        ShowOutcome(winner);
        if (winner is null || RoundController.I.HasLeft) Leave();
        else Tasks.StartAsync(LeaveWithDelay(winner.Side));
    }

    /// <summary>Prepares the result that the menus show after the battle.</summary>
    /// <param name="winner">The winner, or null if the round ended without one.</param>
    protected abstract void ShowOutcome(Archer? winner);

    /// <summary>Returns a player's data with the equipment for this battle. By default, players use their own equipment.</summary>
    protected virtual PlayerStartSyncData Equip(PlayerStartSyncData data) => data;

    /// <summary>Called just before the first turn.</summary>
    protected virtual void OnBegin() { }

    /// <summary>Called when the opponent has given up or has left before the round began.</summary>
    protected abstract void OnParticipantLeft();

    /// <summary>Called when the connection to the opponent's client has been permanently lost.</summary>
    protected abstract void OnRealtimeDisconnect();

    /// <summary>Stops waiting for the opponent's client and ignores any further connection events.</summary>
    protected void StopWaiting()
    {
        StopListening();
        setupTask.Stop();
    }

    /// <summary>Chooses a random level and builds it.</summary>
    protected NetRoundData CreateRandomLevel()
    {
        SetSeed();
        var level = LevelPick.ForOpponents(Session.GetPlayerData((byte)OwnSide), Session.GetPlayerData((byte)OpponentSide), Session.StrengthIndex);
        BuildLevel(level);
        return level;
    }

    protected void PlaceArchers()
    {
        Controllers = [[CreateArcher(Side.Left)], [CreateArcher(Side.Right)]];
        GetArchers();
        PrepareRound(GlobalValues.DefaultWind, GlobalValues.DefaultGravity, FightState.Fighting);
        IsSceneReady = true;
    }

    private static void BuildLevel(NetRoundData data)
    {
        LevelController.I.BuildLevelFromRoundData(data);
        TurnController.I.SetStrategy(InputModeType.Simple);
    }

    /// <summary>
    /// Leaves the battle after a delay. The client that finishes the battle first also waits for the other one to finish. Either client can
    /// be first, because the authoritative client may have changed in the meantime.
    /// </summary>
    private IEnumerator LeaveWithDelay(Side winner)
    {
        bool waits = !isPeerDone && MultiplayerStuff.HasRemoteOpponent && Session.State == ConnectionState.Connected;
        if (!waits) MsgRouter.Send(MsgCodeName.OnRoundEnded, winner);
        yield return Wait.Seconds(LeaveDelay);
        if (waits) yield return NetworkControlFactory.Wait(GlobalValues.NetworkWait, () => isPeerDone || NetworkFacade.RoomPlayerCount == 1);
        Leave();
    }

    private static void Leave()
    {
        if (NetworkFacade.IsInRoom) NetworkFacade.LeaveRoom();
        MsgRouter.DisposeRoom();
        Session.State = ConnectionState.Disconnected;       // otherwise, the menus would wait for the opponent
        SceneLoader.LoadScene(SceneId.Start);
    }

    /// <summary>Sets the random seed of the round. Call this before creating the level, which already uses random numbers.</summary>
    private void SetSeed() => SetRandomSeed(Side.Left, Session.GetPlayerData((byte)Side.Left).RandomSeed);

    /// <summary>Sets up the battle in sync with the opponent's client, and starts it when both clients are ready.</summary>
    private IEnumerator SetUpBattle()
    {
        while (!Session.OpponentDataReceived) yield return null;

        if (OwnSide == Side.Left)
        {
            MsgRouter.Send(MsgCodeName.RoundSet, CreateRandomLevel());
            MsgRouter.Send(MsgCodeName.ObstStartSync1, ObstaclesController.I.GetStartObstData());
            MsgRouter.Send(MsgCodeName.ObstStartSync2, ObstaclesController.I.GetStartTranspData());
        }
        else
        {
            while (!Session.IsStartDataComplete) yield return null;
            SetSeed();
            BuildLevel(Session.RoundData!.Value);
            ObstaclesController.I.SetStartObstData(Session.ObstacleSync1!);
            ObstaclesController.I.SetStartTranspData(Session.ObstacleSync2!);
        }

        PlaceArchers();
        MsgRouter.Send(MsgCodeName.SceneReady);

        while (!Session.IsPeerSceneReady) yield return null;
        Begin();
    }

    private void Begin()
    {
        Round.Begin(isMaster: OwnSide == Side.Left);
        OnBegin();
        Session.SubscribeTurnEvents();
        if (OwnSide == Side.Left) TurnController.I.BeginFirstTurn(new(Side.Left, 0));
    }

    private ArcherController CreateArcher(Side side)
    {
        var location = new Location(side, 0);
        var kind = side == OwnSide ? ArcherControllerKind.Input : ArcherControllerKind.Remote;
        var data = Equip(Session.GetPlayerData((byte)side)) with { Loc = location };
        return ArcherFactory.CreateFromStartData(location, data, kind, new InputSetup(InputModeType.Simple));
    }

    private void OnMessage(MsgCodeName code, byte[]? data) => isPeerDone |= code == MsgCodeName.OnRoundEnded;

    private void OnPeerLeft() => isPeerDone = true;

    private void OnTotalDisconnect() => RoundController.I.OnDisconnect();

    private void StopListening()
    {
        MsgDispatcher.OpponentLeft -= OnParticipantLeft;
        DResolver.RealtimeDisconnect -= OnRealtimeDisconnect;
        DResolver.TotalDisconnect -= OnTotalDisconnect;
    }
}
