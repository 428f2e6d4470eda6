using Kelthorn.Battle;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// Channels for the progress of a turn, which is reported by the authoritative client.

public sealed class PlayTermsSyncChannel : RecordChannel<PlayTermsSyncData>
{
    protected override bool IsPossible(PlayTermsSyncData data) => data.Wind is >= 0 and <= BattleConstants.MaxWind;

    protected override void Apply(PlayTermsSyncData data) => PlayTerms.I.SetWind(data.Wind, data.ToTheLeft);
}

public sealed class BonusControllerSyncChannel : RecordChannel<BonusControllerSync>
{
    /// <summary>Only accepted just before the next shooter comes into view, because bonuses appear at that moment.</summary>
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

    /// <summary>Allowed once per turn. Otherwise, a modified client could keep obstacles moving until one blocks the shot.</summary>
    protected override bool IsPossible => !PostTurnStep.I.IsRunning && TurnController.I.TurnCount != lastTurn;

    protected override void Apply()
    {
        lastTurn = TurnController.I.TurnCount;
        PostTurnStep.I.Run();
    }
}

/// <summary>Passes the turn to the next archer once everything has come to rest on this client, too.</summary>
public sealed class ArcherSwitchChannel : RecordChannel<Location>
{
    /// <summary>
    /// Maximum time to wait for moving objects to come to rest on this client, in seconds. After that, the turn passes anyway, because they
    /// have already come to rest on the opponent's client.
    /// </summary>
    private const double MaxRestSeconds = 3;

    protected override bool IsReady(Location next) =>
        (ActorsCounter.I.Count == 0 && !PostTurnStep.I.IsRunning) || MsgQueue.I.WaitSeconds > MaxRestSeconds;

    protected override void OnDue()
    {
        if (RemoteOpponent.IsAuthoritative) MultiplayerStuff.I.MarkSwitchPending();
    }

    /// <summary>Only accepts an archer on the opposite side from the current shooter, except in the first turn.</summary>
    protected override bool IsPossible(Location next) =>
        RemoteOpponent.ArcherExists(next) && !TurnControllerSlave.I.IsSwitching
        && (next.Side != TurnControllerSlave.I.CurrentLocation.Side || TurnController.I.TurnCount == 0);

    protected override void Apply(Location next) => TurnControllerSlave.I.Switch(next, null, null);
}

public sealed class ArcherOnShownChannel : PlainChannel
{
    protected override bool IsPossible => TurnControllerSlave.I is { IsSwitching: true, IsShown: false };

    protected override void Apply() => TurnControllerSlave.I.OnArcherShown();
}

/// <summary>Begins the next turn when the camera has reached the shooter. The shooter's client is authoritative from then on.</summary>
public sealed class OnCamFinishMovingChannel : PlainChannel
{
    protected override bool IsPossible => TurnControllerSlave.I.IsSwitching;

    /// <summary>
    /// Stops waiting for moving objects, because everything has come to rest on the opponent's client. Does nothing during this player's
    /// own turn, which the opponent can't end.
    /// </summary>
    protected override void OnDue()
    {
        if (RemoteOpponent.IsAuthoritative && !RoundController.I.IsEnded) ActorsCounter.I.ResetCount();
    }

    protected override void Apply()
    {
        ActorsCounter.I.ResetCount();                       // delayed messages may have set something in motion only now
        ShotTimerController.I.ResetShotTimer();
        TurnControllerSlave.I.OnCamFinishMoving();
    }
}

/// <summary>Ends the round. Only accepted after the decisive hit, so no archer loses while they are still alive.</summary>
public sealed class OnRoundEndedChannel : RecordChannel<Side>
{
    /// <summary>
    /// Whether the opponent's client may send this message. Allowed even if this client has become authoritative in the meantime.
    /// </summary>
    protected override bool IsSenderAllowed => MultiplayerStuff.HasRemoteOpponent;

    protected override bool IsPossible(Side winner) => RoundController.I.IsEnded && (int)winner < 2 && RemoteOpponent.CanHaveWon(winner);

    protected override void Apply(Side winner)
    {
        this.LogMatchmaking("OnRoundEndedChannel");
        TurnControllerSlave.I.OnFinal(winner, "", showText: true);
    }
}

public sealed class OnTimerEndChannel : PlainChannel
{
    protected override bool IsPossible => RemoteOpponent.Controls(TurnController.I.CurrentLocation) && !RoundController.I.GetCurrentArcher().HasHadTurn;

    protected override void Apply()
    {
        TurnControllerSlave.I.StartTurn();                  // the shooter may not have been ready on this client yet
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

/// <summary>
/// Does nothing. The message only reports how far the turn has progressed on the opponent's client, which the shot timer has already noted.
/// </summary>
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
