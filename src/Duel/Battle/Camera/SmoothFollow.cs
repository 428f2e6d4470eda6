using System.Numerics;

namespace Kelthorn.Battle;

/// <summary>
/// A value that follows a target smoothly, like a critically damped spring. It speeds up and slows down gradually, without oscillating.
/// </summary>
internal struct SmoothFollow(Vector3 start)
{
    private Vector3 velocity;

    public Vector3 Value { get; private set; } = start;

    /// <summary>Moves the value towards a target. The speed doesn't depend on the frame rate.</summary>
    /// <param name="target">The value to approach.</param>
    /// <param name="lag">How far the value lags behind a steadily moving target, in seconds.</param>
    /// <param name="dt">Time since the last call, in seconds.</param>
    public void Follow(Vector3 target, float lag, float dt)
    {
        float rate = 2 / lag;
        float decay = MathF.Exp(-rate * dt);
        var offset = Value - target;
        var push = velocity + rate * offset;
        Value = target + (offset + push * dt) * decay;
        velocity = (velocity - rate * push * dt) * decay;
    }
}
