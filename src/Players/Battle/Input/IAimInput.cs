namespace Kelthorn.Battle;

/// <summary>An input method for aiming, such as dragging or a game pad.</summary>
public interface IAimInput
{
    /// <summary>Called every frame while the player may shoot and their archer is ready.</summary>
    void Step();

    /// <summary>Stops aiming without a shot. Does nothing if the player isn't aiming.</summary>
    void Cancel();
}
