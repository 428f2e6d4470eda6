namespace Kelthorn.Battle;

/// <summary>
/// A way of controlling the battle camera, such as following an arrow. Each request to <see cref="CameraBehavior"/> creates a new instance,
/// which starts from the current view.
/// </summary>
public interface ICameraMode
{
    /// <summary>Whether the mode is updated in fixed physics steps, like arrows and ragdolls, rather than every frame.</summary>
    bool UsesFixedUpdate { get; }

    void Step(float dt);

    /// <summary>Called when the mode is replaced or stopped.</summary>
    void Dispose();

    /// <summary>Called when an arrow has come to a stop.</summary>
    /// <param name="kind">Unused, always 0.</param>
    void OnArrowEnded(byte kind);
}
