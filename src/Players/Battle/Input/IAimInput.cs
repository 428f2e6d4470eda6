namespace Kelthorn.Battle;

/// <summary>An input method for aiming, such as dragging or a gamepad.</summary>
public interface IAimInput
{
    /// <summary>Updates the aim. Called every frame while the player may shoot and their archer is ready.</summary>
    void Step();

    /// <summary>Stops aiming without a shot. Does nothing if the player isn't aiming.</summary>
    void Cancel();
}
