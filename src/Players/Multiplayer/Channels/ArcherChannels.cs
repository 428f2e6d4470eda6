using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Serialization;

namespace Kelthorn.Multiplayer;

// Channels for the opponent's own actions: aiming, shooting and changing arrows.

/// <summary>
/// Base class for channels whose messages report the opponent's own actions. Messages are only accepted during the opponent's turn and for
/// the opponent's archer.
/// </summary>
public abstract class MoveChannel<T> : RecordChannel<T> where T : notnull
{
    protected static Archer Archer => RoundController.I.GetArcherByLocation(RemoteOpponent.ArcherLocation);

    protected static RemoteArcherController? Controller => RoundController.I.GetArcherController(RemoteOpponent.ArcherLocation) as RemoteArcherController;

    /// <summary>Returns the side and index of the archer that the message is about.</summary>
    protected abstract Location GetLocation(T data);

    /// <summary>Whether the reported action is possible. Only called after the turn and the archer have been checked.</summary>
    protected virtual bool IsValid(T data) => true;

    protected sealed override bool IsPossible(T data) =>
        RemoteOpponent.Controls(GetLocation(data))
        && !Archer.HasHadTurn
        && Controller is not null
        && IsValid(data);
}

public sealed class ArcherBeginAimChannel : MoveChannel<ArcherBeginAimData>
{
    protected override Location GetLocation(ArcherBeginAimData data) => data.Loc;

    protected override void Apply(ArcherBeginAimData data)
    {
        ObstaclesController.I.SetTurnData(data.ObstData ?? []);
        BirdsController.SetPosData(data.BirdData);
        Controller!.BeginAim();
    }
}

public sealed class ArcherPullAimChannel : MoveChannel<ArcherPullAimData>
{
    protected override Location GetLocation(ArcherPullAimData data) => data.Loc;

    protected override bool IsValid(ArcherPullAimData data) => RemoteOpponent.IsValidAim(data.Pull) && data.ListAims!.TrueForAll(RemoteOpponent.IsValidAim);

    protected override void Apply(ArcherPullAimData data) => Controller!.SetAimSamples(data.Pull, data.ListAims!);
}

public sealed class ArcherShotChannel : MoveChannel<ArcherShotData>
{
    protected override Location GetLocation(ArcherShotData data) => data.Loc;

    /// <summary>Whether the camera has reached the shooter. Shots aren't possible before that.</summary>
    private static bool HasCameraArrived => !TurnControllerSlave.I.IsSwitching && (TurnController.I.IsAboutToStart || TurnController.I.TurnCount > 0);

    protected override bool IsValid(ArcherShotData data) =>
        HasCameraArrived && RemoteOpponent.IsValidAim(data.Pull) && RemoteOpponent.IsValidAim(data.Aim) && RemoteOpponent.IsInLevel(data.ArrowPos)
        && !Archer.IsDead && Archer.HasArrows(Controller!.Arrow);

    /// <summary>Starts moving the bow to its final position before the shot is due.</summary>
    public override void OnScheduled(byte[]? data)
    {
        try
        {
            var shot = (data ?? []).FromBytes<ArcherShotData>();
            if (IsPossible(shot)) Controller!.SetAim(shot.Aim, shot.Pull);
        }
        catch (BadRecordException) { }                      // logged and dropped when the message is due
    }

    protected override void Apply(ArcherShotData data)
    {
        TurnControllerSlave.I.StartTurn();
        TurnController.I.StopTurnTimer();
        ObstaclesController.I.SetTurnData(data.ObstData ?? []);
        BirdsController.SetPosData(data.BirdData);

        OpponentTurnBudget.I.ExpectHits(Controller!.Shoot(data.Aim, data.Pull, data.ArrowPos with { Z = Archer.Body.ArrowPosition.Z }));
        Archer.EndTurn(skipped: false);

        RoundUI.I.HideCurrentTimer();
    }
}

public sealed class ArcherEndAimChannel : MoveChannel<Location>
{
    protected override Location GetLocation(Location data) => data;

    protected override void Apply(Location data) => Controller!.EndAim();
}

public sealed class OnArrowChangedChannel : MoveChannel<OnArrowChangedData>
{
    protected override Location GetLocation(OnArrowChangedData data) => data.Loc;

    protected override bool IsValid(OnArrowChangedData data) => Archer.HasArrows(data.Arrow);

    protected override void Apply(OnArrowChangedData data) => Controller!.ChangeArrow(data.Arrow);
}
