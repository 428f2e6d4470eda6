using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Drives the great pieces of a layout: it hears when the battle begins and when the next shooter has come into view.</summary>
public abstract class Boss : Script, IObstacleControllerPart, IObstacleTurnHandler
{
    public IObstacleTurnHandler TurnHandler => this;

    public virtual void Activate() { }

    public abstract void OnTurnPassed();
}
