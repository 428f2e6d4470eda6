namespace Kelthorn.Battle;

/// <summary>The stages of a turn, as the strategies report them. All are told whose turn it is.</summary>
public interface ITurnController
{
    /// <summary>The camera has the shooter in view.</summary>
    void OnArcherShown(Location shooter);

    void OnCamFinishMoving(Location shooter);

    /// <summary>The shooter can act: time runs.</summary>
    void StartTurn(Location shooter);

    /// <summary>The turn passes to him; the camera begins to move.</summary>
    void OnArcherSwitched(Location shooter);

    void NotifyPostEffectEnded(Location shooter);

    void OnTurnTimeout(Location shooter);
}
