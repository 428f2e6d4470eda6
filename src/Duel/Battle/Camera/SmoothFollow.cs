using System.Numerics;

namespace Kelthorn.Battle;

/// <summary>Follows something without a jerk: it gathers speed and brakes, and never shoots past what has come to rest.</summary>
internal struct SoftMotion(Vector3 start)
{
    private Vector3 velocity;

    public Vector3 Value { get; private set; } = start;

    /// <param name="goal">What it follows.</param>
    /// <param name="lag">Seconds that it stays behind something that moves evenly.</param>
    /// <param name="dt">Seconds since the last call; how they are cut makes no difference.</param>
    public void Follow(Vector3 goal, float lag, float dt)
    {
        float rate = 2 / lag, left = MathF.Exp(-rate * dt);
        var away = Value - goal;
        var push = velocity + rate * away;
        Value = goal + (away + push * dt) * left;
        velocity = (velocity - rate * push * dt) * left;
    }
}
