using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common.Async;

namespace Kelthorn.Battle;

/// <summary>
/// Against a player whose game is elsewhere. The left player's game draws the level and begins; from then on the game of whoever shoots decides. Both build the same
/// things in the same order, so that a number means the same thing in both.
/// </summary>
public abstract class OnlineFightBeh(IRoundController round) : FightBeh(round)
{
    /// <summary>Seconds in which the other game can still ask for what it has missed.</summary>
    private const float LeaveDelay = 2;

    private TaskInfo opening;
    private bool isPeerDone;

    public sealed override bool UsesTurnTimer => true;

    protected static MultiplayerStuff Session => MultiplayerStuff.I;

    protected static Side OwnSide => Session.OwnLocation.Side;

    protected static Side OpponentSide => OwnSide.Opposite();

    /// <summary>The level and both archers are there.</summary>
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
        opening = Tasks.StartAsync(Open());
        // It can have happened while the scene was loaded.
        if (Session.State != ConnectionState.Connected) OnParticipantLeft();
        else if (Session.Resolver.IsRealtimeDeclared) OnRealtimeDisconnect();
    }

    public sealed override void Finish(Archer? winner)
    {
        StopWaiting();
        Session.Resolver.Rest();
        ShowOutcome(winner);
        if (winner is null || RoundController.I.HasLeft) Leave();
        else Tasks.StartAsync(SayGoodbye(winner.Side));
    }

    /// <summary>What the menus show afterwards.</summary>
    protected abstract void ShowOutcome(Archer? winner);

    /// <summary>What a player takes into this battle.</summary>
    protected virtual PlayerStartSyncData Equip(PlayerStartSyncData data) => data;

    /// <summary>The turns are about to begin.</summary>
    protected virtual void OnBegin() { }

    /// <summary>The other player has given up, or left before the round has begun.</summary>
    protected abstract void OnParticipantLeft();

    /// <summary>The other player's game is lost.</summary>
    protected abstract void OnRealtimeDisconnect();

    /// <summary>From now on nobody waits for the other player's game.</summary>
    protected void StopWaiting()
    {
        StopListening();
        opening.Stop();
    }

    /// <summary>Draws the level and builds it.</summary>
    protected NetRoundData DrawLevel()
    {
        Seed();
        var drawn = LevelPick.ForOpponents(Session.GetPlayerData((byte)OwnSide), Session.GetPlayerData((byte)OpponentSide), Session.StrengthIndex);
        BuildLevel(drawn);
        return drawn;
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

    /// <summary>Whose game has come to the end first stays until the other one has, too. It needn't be the one that decides now: the turn can have passed meanwhile.</summary>
    private IEnumerator SayGoodbye(Side winner)
    {
        bool waits = !isPeerDone && MultiplayerStuff.HasRemoteOpponent && Session.State == ConnectionState.Connected;
        if (!waits) MsgRouter.Send(MsgCodeName.OnRoundEnded, winner);
        yield return Wait.Seconds(LeaveDelay);
        if (waits) yield return NetworkControlFactory.Wait(GlobalValues.NetworkWait, () => isPeerDone);
        Leave();
    }

    private static void Leave()
    {
        if (NetworkFacade.IsInRoom) NetworkFacade.LeaveRoom();
        MsgRouter.DisposeRoom();
        Session.State = ConnectionState.Disconnected;               // in the menus nobody waits for the other one
        SceneLoader.LoadScene(SceneId.Start);
    }

    /// <summary>Before anything of the level draws from it.</summary>
    private void Seed() => SetRandomSeed(Side.Left, Session.GetPlayerData((byte)Side.Left).RandomSeed);

    private IEnumerator Open()
    {
        while (!Session.OpponentDataReceived) yield return null;
        if (OwnSide == Side.Left)
        {
            MsgRouter.Send(MsgCodeName.RoundSet, DrawLevel());
            MsgRouter.Send(MsgCodeName.ObstStartSync1, ObstaclesController.I.GetStartObstData());
            MsgRouter.Send(MsgCodeName.ObstStartSync2, ObstaclesController.I.GetStartTranspData());
        }
        else
        {
            while (!Session.IsStartDataComplete) yield return null;
            Seed();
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
        var place = new Location(side, 0);
        var kind = side == OwnSide ? ArcherControllerKind.Input : ArcherControllerKind.Remote;
        return ArcherFactory.CreateFromStartData(place, Equip(Session.GetPlayerData((byte)side)) with { Loc = place }, kind, new InputSetup(InputModeType.Simple));
    }

    private void OnMessage(MsgCodeName code, byte[]? data) => isPeerDone |= code == MsgCodeName.OnRoundEnded;

    private void OnTotalDisconnect() => RoundController.I.OnDisconnect();

    private void StopListening()
    {
        MsgDispatcher.OpponentLeft -= OnParticipantLeft;
        DResolver.RealtimeDisconnect -= OnRealtimeDisconnect;
        DResolver.TotalDisconnect -= OnTotalDisconnect;
    }
}
