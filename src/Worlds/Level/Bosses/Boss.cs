using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Base class for the large obstacles of a boss battle. They are notified when the round begins and when the next shooter has come into
/// view.
/// </summary>
public abstract class Boss : Script, IObstacleControllerPart, IObstacleTurnHandler
{
    public IObstacleTurnHandler TurnHandler => this;

    public virtual void Activate() { }

    public abstract void OnTurnPassed();
}
