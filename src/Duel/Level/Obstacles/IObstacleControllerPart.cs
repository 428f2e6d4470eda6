namespace Kelthorn.Level;

/// <summary>On a layout that takes part in the course of the battle.</summary>
public interface IObstacleControllerPart
{
    IObstacleTurnHandler TurnHandler { get; }

    /// <summary>The round begins.</summary>
    void Activate();
}

public interface IObstacleTurnHandler
{
    /// <summary>The next shooter has come into view.</summary>
    void OnTurnPassed();
}
