using Kelthorn.Battle;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// How the turn goes on in the game that decides it.

public sealed class PlayTermsSyncChannel : RecordChannel<PlayTermsSyncData>
{
    protected override bool IsPossible(PlayTermsSyncData data) => data.Wind is >= 0 and <= BattleConstants.MaxWind;

    protected override void Apply(PlayTermsSyncData data) => PlayTerms.I.SetWind(data.Wind, data.ToTheLeft);
}

public sealed class BonusControllerSyncChannel : RecordChannel<BonusControllerSync>
{
    /// <summary>It sets out just before the next shooter comes into view.</summary>
    protected override bool IsPossible(BonusControllerSync data) =>
        TurnControllerSlave.I is { IsSwitching: true, IsShown: false } && BonusesController.Exists && BonusesController.I.CanSpawn(data);

    protected override void Apply(BonusControllerSync data) => BonusesController.I.SpawnBonus(data.Bonus, data.RouteNum, data.Height);
}

public sealed class ObstaclesSyncChannel : RecordChannel<SerData[]>
{
    protected override bool IsPossible(SerData[] data) => true;

    protected override void Apply(SerData[] data) => ObstaclesController.I.SetTurnData(data);
}

public sealed class OnPostTurnStepChannel : PlainChannel
{
    private int lastTurn;

    /// <summary>Once in a turn, or he could let what moves go on until it stands in the way.</summary>
    protected override bool IsPossible => !PostTurnStep.I.IsRunning && TurnController.I.TurnCount != lastTurn;

    protected override void Apply()
    {
        lastTurn = TurnController.I.TurnCount;
        PostTurnStep.I.Run();
    }
}

/// <summary>The next archer's turn begins, as soon as the last shot has come to rest here too.</summary>
public sealed class ArcherSwitchChannel : RecordChannel<Location>
{
    /// <summary>Seconds; in the other game all is still already.</summary>
    private const double MaxRestSeconds = 3;

    protected override bool IsReady(Location next) => (ActorsCounter.I.Count == 0 && !PostTurnStep.I.IsRunning) || MsgQueue.I.Waited > MaxRestSeconds;

    protected override void OnDue()
    {
        if (RemoteOpponent.Decides) MultiplayerStuff.I.MarkSwitchPending();
    }

    /// <summary>The sides take turns; only the first shooter has nobody before him.</summary>
    protected override bool IsPossible(Location next) =>
        RemoteOpponent.Knows(next) && !TurnControllerSlave.I.IsSwitching && (next.Side != TurnControllerSlave.I.CurrentLocation.Side || TurnController.I.TurnCount == 0);

    protected override void Apply(Location next) => TurnControllerSlave.I.Switch(next, null, null);
}

public sealed class ArcherOnShownChannel : PlainChannel
{
    protected override bool IsPossible => TurnControllerSlave.I is { IsSwitching: true, IsShown: false };

    protected override void Apply() => TurnControllerSlave.I.OnArcherShown();
}

/// <summary>Who shoots next decides from now on.</summary>
public sealed class OnCamFinishMovingChannel : PlainChannel
{
    protected override bool IsPossible => TurnControllerSlave.I.IsSwitching;

    /// <summary>There all is still. Whatever moves on here doesn't hold the turn any longer, unless it is this game's turn: that isn't his to end.</summary>
    protected override void OnDue()
    {
        if (RemoteOpponent.Decides && !RoundController.I.IsEnded) ActorsCounter.I.ResetCount();
    }

    protected override void Apply()
    {
        ActorsCounter.I.ResetCount();                               // what he has told last may have waited, and only now set something off
        ShotTimerController.I.ResetShotTimer();
        TurnControllerSlave.I.OnCamFinishMoving();
    }
}

/// <summary>Not before the hit that has decided the round, so that nobody loses it in good health.</summary>
public sealed class OnRoundEndedChannel : RecordChannel<Side>
{
    /// <summary>This game can have taken over the turn meanwhile.</summary>
    protected override bool IsHeard => MultiplayerStuff.HasRemoteOpponent;

    protected override bool IsPossible(Side winner) => RoundController.I.IsEnded && (int)winner < 2 && RemoteOpponent.CanHaveWon(winner);

    protected override void Apply(Side winner)
    {
        this.LogMatchmaking("OnRoundEndedChannel");
        TurnControllerSlave.I.OnFinal(winner, "", showText: true);
    }
}

public sealed class OnTimerEndChannel : PlainChannel
{
    protected override bool IsPossible => RemoteOpponent.Moves(TurnController.I.CurrentLocation) && !RoundController.I.GetCurrentArcher().HasHadTurn;

    protected override void Apply()
    {
        TurnControllerSlave.I.StartTurn();                          // here he may not even have been ready
        TurnControllerSlave.I.OnTurnTimeout();
    }
}

public sealed class ShotTimerStartChannel : RecordChannel<ArcherShotData>
{
    protected override bool IsPossible(ArcherShotData data) => true;

    protected override void Apply(ArcherShotData data)
    {
        ObstaclesController.I.SetTurnData(data.ObstData ?? []);
        BirdsController.SetPosData(data.BirdData);
        ShotTimerController.I.StartShotTimer();
    }
}

/// <summary>It only says how late it is there.</summary>
public sealed class ShotTimerUpdateChannel : PlainChannel
{
    protected override bool IsPossible => true;

    protected override void Apply() { }
}

public sealed class ShotTimerEndChannel : PlainChannel
{
    protected override bool IsPossible => true;

    protected override void Apply() => ShotTimerController.I.ResetShotTimer();
}
