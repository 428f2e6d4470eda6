using static System.MathF;

namespace Kelthorn.Look;

/// <summary>A damped spring that makes loose parts sway, such as the tip of an archer's head.</summary>
/// <param name="hertz">Oscillations per second.</param>
/// <param name="damping">Damping ratio. At 1 or more, the value doesn't overshoot.</param>
public sealed class Wobble(float hertz, float damping)
{
    private float speed;

    public float Value { get; private set; }

    /// <summary>Applies an impulse to the spring. From rest, the value swings by at most <paramref name="strength"/>.</summary>
    public void Push(float strength) => speed += strength * hertz * Tau;

    /// <summary>Advances the spring towards a target.</summary>
    /// <param name="target">Target of the value.</param>
    /// <param name="dt">Elapsed time, in seconds.</param>
    public void Step(float target, float dt)
    {
        float x = Value;
        new PoseEase(hertz, damping).Advance(ref x, ref speed, target, dt);
        Value = x;
    }
}
