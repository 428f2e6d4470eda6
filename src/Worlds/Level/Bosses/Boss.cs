using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Base class for bosses, which are large obstacles or groups of obstacles. A boss is notified when the round begins and before each turn,
/// as soon as the next shooter is in view.
/// </summary>
public abstract class Boss : Script, IObstacleControllerPart, IObstacleTurnHandler
{
    public IObstacleTurnHandler TurnHandler => this;

    public virtual void Activate() { }

    public abstract void OnTurnPassed();
}
