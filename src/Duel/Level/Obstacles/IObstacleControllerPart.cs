namespace Kelthorn.Level;

/// <summary>A part of an obstacle layout that is notified when the round begins and before each turn.</summary>
public interface IObstacleControllerPart
{
    IObstacleTurnHandler TurnHandler { get; }

    /// <summary>Called when the round begins.</summary>
    void Activate();
}

public interface IObstacleTurnHandler
{
    /// <summary>Called before each turn, as soon as the next shooter is in view.</summary>
    void OnTurnPassed();
}
