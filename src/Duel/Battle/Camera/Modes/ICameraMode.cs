namespace Kelthorn.Battle;

/// <summary>One way to move the camera. Each request makes a new one, which begins where the former has left the camera.</summary>
public interface ICameraMode
{
    /// <summary>It moves in fixed steps, as arrows and bodies do.</summary>
    bool UsesFixedUpdate { get; }

    void Step(float dt);

    /// <summary>Another one takes its place, or none.</summary>
    void Dispose();

    /// <summary>The arrow that it follows has come to an end.</summary>
    /// <param name="kind">Always 0.</param>
    void OnArrowEnded(byte kind);
}
