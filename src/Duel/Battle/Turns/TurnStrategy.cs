using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>How the turns of a round follow one another: who shoots next, what comes after a shot, when it is over.</summary>
public abstract class TurnStrategy
{
    /// <summary>The shooter's.</summary>
    public abstract Location CurrentLocation { get; }

    public abstract bool IsWaitingForActors { get; }

    public static TurnStrategy Create(InputModeType mode, ITurnController controller) => mode switch
    {
        InputModeType.Simple => new RegularStrategy(controller),
        InputModeType.Doll => new DollStrategy(controller),
        InputModeType.FreeShooting => new FreeShootingStrategy(controller),
        InputModeType.Training => new TrainingStrategy(controller),
        _ => throw new UnsupportedValueException(mode),
    };

    public abstract void BeginFirstTurn(Location first);

    public abstract void OnShotDone();

    public virtual void OnArcherDied() { }

    public virtual void OnTurnTimeout() { }

    public virtual void OnPostEffectEnd() { }

    public virtual void NextTurn() { }

    public virtual void Dispose() { }
}
