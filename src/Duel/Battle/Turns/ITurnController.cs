namespace Kelthorn.Battle;

/// <summary>Receives notifications from a turn strategy about the stages of a turn.</summary>
public interface ITurnController
{
    /// <summary>Called when the shooter has come into view.</summary>
    void OnArcherShown(Location shooter);

    /// <summary>Called when the camera has reached the shooter.</summary>
    void OnCamFinishMoving(Location shooter);

    /// <summary>Called when the shooter is ready to act. Starts the turn timer.</summary>
    void StartTurn(Location shooter);

    /// <summary>Called when the turn passes to an archer and the camera begins to move.</summary>
    void OnArcherSwitched(Location shooter);

    void NotifyPostEffectEnded(Location shooter);

    void OnTurnTimeout(Location shooter);
}
