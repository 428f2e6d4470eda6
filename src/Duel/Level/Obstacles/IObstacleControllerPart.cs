namespace Kelthorn.Level;

/// <summary>A part of an obstacle layout that is notified when the round begins and when the turn passes.</summary>
public interface IObstacleControllerPart
{
    IObstacleTurnHandler TurnHandler { get; }

    /// <summary>Called when the round begins.</summary>
    void Activate();
}

public interface IObstacleTurnHandler
{
    /// <summary>Called when the next shooter has come into view.</summary>
    void OnTurnPassed();
}
