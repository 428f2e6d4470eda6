using static System.MathF;

namespace Kelthorn.Look;

/// <summary>A value on a damped spring, which makes loose parts sway, such as the tip of a wispling's head.</summary>
/// <param name="hertz">Oscillations per second.</param>
/// <param name="damping">Damping ratio. At 1 or more, the value doesn't overshoot.</param>
public sealed class Wobble(float hertz, float damping)
{
    private float speed;

    public float Value { get; private set; }

    /// <summary>Gives the value a sudden push. The higher the strength, the further it swings.</summary>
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
