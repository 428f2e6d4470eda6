using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Base class that defines when a local player can act, and how their archer responds to each stage of a turn.</summary>
public abstract class ArcherInputMode(ArcherInputController controller)
{
    /// <summary>Whether the player may currently aim and shoot.</summary>
    public abstract bool IsActive { get; }

    protected ArcherInputController Controller => controller;

    protected Archer Archer => controller.Archer;

    protected ArcherBody Body => Archer.Body;

    public static ArcherInputMode Create(InputModeType type, ArcherInputController controller) => type switch
    {
        InputModeType.Simple => new SimpleInputMode(controller),
        InputModeType.Doll => new DollInputMode(controller),
        InputModeType.FreeShooting => new FreeShootingInputMode(controller),
        InputModeType.Training => new TrainingInputMode(controller),
        _ => throw new UnsupportedValueException(type),
    };

    public abstract void OnShot();

    public virtual void Tick(float dt) { }

    public virtual void Dispose() { }

    public virtual void OnArcherShown() { }

    public virtual void StartTurn() { }

    public virtual void OnPostEffectEnd() { }

    public virtual void OnTurnTimeout() { }
}
