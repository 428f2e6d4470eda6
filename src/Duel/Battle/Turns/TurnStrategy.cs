using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Determines the course of a round: who shoots next, what happens after a shot, and when the round ends.</summary>
public abstract class TurnStrategy
{
    /// <summary>Side and index of the archer whose turn it is.</summary>
    public abstract Location CurrentLocation { get; }

    /// <summary>Whether the shooter has finished and the turn is waiting for the effects of the shot to end.</summary>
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
