using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Serialization;

namespace Kelthorn.Multiplayer;

// Channels for the opponent's own actions: aiming, shooting and changing arrows.

/// <summary>
/// Base class for messages about the opponent's own actions. Only accepted during their turn, and only for their own archer.
/// </summary>
public abstract class MoveChannel<T> : RecordChannel<T> where T : notnull
{
    protected static Archer Archer => RoundController.I.GetArcherByLocation(RemoteOpponent.Place);

    protected static RemoteArcherController? Hand => RoundController.I.GetArcherController(RemoteOpponent.Place) as RemoteArcherController;

    /// <summary>Returns the location of the archer that the message is about.</summary>
    protected abstract Location GetPlace(T data);

    /// <summary>Whether the action itself is possible. Called only after the turn and the archer have been checked.</summary>
    protected virtual bool CanDo(T data) => true;

    protected sealed override bool IsPossible(T data) => RemoteOpponent.Moves(GetPlace(data)) && !Archer.HasHadTurn && Hand is not null && CanDo(data);
}

public sealed class ArcherBeginAimChannel : MoveChannel<ArcherBeginAimData>
{
    protected override Location GetPlace(ArcherBeginAimData data) => data.Loc;

    protected override void Apply(ArcherBeginAimData data)
    {
        ObstaclesController.I.SetTurnData(data.ObstData ?? []);
        BirdsController.SetPosData(data.BirdData);
        Hand!.BeginAim();
    }
}

public sealed class ArcherPullAimChannel : MoveChannel<ArcherPullAimData>
{
    protected override Location GetPlace(ArcherPullAimData data) => data.Loc;

    protected override bool CanDo(ArcherPullAimData data) => RemoteOpponent.IsAim(data.Pull) && data.ListAims!.TrueForAll(RemoteOpponent.IsAim);

    protected override void Apply(ArcherPullAimData data) => Hand!.SetAimSamples(data.Pull, data.ListAims!);
}

public sealed class ArcherShotChannel : MoveChannel<ArcherShotData>
{
    protected override Location GetPlace(ArcherShotData data) => data.Loc;

    /// <summary>Whether the camera has reached the shooter. Nobody can shoot before that.</summary>
    private static bool HasTurnCome => !TurnControllerSlave.I.IsSwitching && (TurnController.I.IsAboutToStart || TurnController.I.TurnCount > 0);

    protected override bool CanDo(ArcherShotData data) =>
        HasTurnCome && RemoteOpponent.IsAim(data.Pull) && RemoteOpponent.IsAim(data.Aim) && RemoteOpponent.IsInLevel(data.ArrowPos)
        && Archer.HasArrows(Hand!.Arrow);

    /// <summary>Starts moving the bow to its final position before the shot is due.</summary>
    public override void Foresee(byte[]? data)
    {
        try
        {
            var shot = (data ?? []).FromBytes<ArcherShotData>();
            if (IsPossible(shot)) Hand!.SetAim(shot.Aim, shot.Pull);
        }
        catch (BadRecordException) { }                              // logged and dropped when the message is due
    }

    protected override void Apply(ArcherShotData data)
    {
        TurnControllerSlave.I.StartTurn();
        TurnController.I.StopTurnTimer();
        ObstaclesController.I.SetTurnData(data.ObstData ?? []);
        BirdsController.SetPosData(data.BirdData);

        OpponentTurnBudget.I.ExpectHits(Hand!.Shoot(data.Aim, data.Pull, data.ArrowPos with { Z = Archer.Body.ArrowPosition.Z }));
        Archer.EndTurn(skipped: false);

        RoundUI.I.HideCurrentTimer();
    }
}

public sealed class ArcherEndAimChannel : MoveChannel<Location>
{
    protected override Location GetPlace(Location data) => data;

    protected override void Apply(Location data) => Hand!.EndAim();
}

public sealed class OnArrowChangedChannel : MoveChannel<OnArrowChangedData>
{
    protected override Location GetPlace(OnArrowChangedData data) => data.Loc;

    protected override bool CanDo(OnArrowChangedData data) => Archer.HasArrows(data.Arrow);

    protected override void Apply(OnArrowChangedData data) => Hand!.ChangeArrow(data.Arrow);
}
