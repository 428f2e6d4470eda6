namespace Kelthorn.Look;

/// <summary>Visual effect on an archer or object, such as flames or ice. It fades in and out.</summary>
public sealed class ActiveAilment
{
    private float secondsLeft;

    internal ActiveAilment(Ailment kind, float seconds, float strength) => (Kind, secondsLeft, Strength) = (kind, seconds, strength);

    public Ailment Kind { get; }

    /// <summary>
    /// Target value that <see cref="Strength"/> gradually approaches, from 0 to 1. Lower it to make flames burn low, for example.
    /// </summary>
    public float TargetStrength { get; set; } = 1;

    /// <summary>Current strength, from 0 to 1.</summary>
    public float Strength { get; private set; }

    internal float Age { get; private set; }

    internal bool IsEnding => secondsLeft <= 0;

    internal bool IsGone => IsEnding && Strength <= 0;

    /// <summary>
    /// Time that the effect takes to grow from nothing to full strength, and to fade out again, in seconds. 0 is instant.
    /// </summary>
    private (float Grow, float Fade) TransitionTimes => Kind switch
    {
        Ailment.Burning => (0.25f, 1.6f),
        Ailment.Smoking => (0.3f, 1.2f),
        Ailment.Frozen => (0.3f, 0),                        // the ice block shatters
        Ailment.Frosted => (0, 0.5f),
        Ailment.Poisoned => (1, 1),
        Ailment.Electrified or Ailment.Charged => (0, 0),
        _ => (0.3f, 0.5f),
    };

    /// <summary>Starts fading out the effect.</summary>
    public void End() => secondsLeft = 0;

    internal void Step(float dt)
    {
        Age += dt;
        secondsLeft -= dt;

        float target = IsEnding ? 0 : TargetStrength;
        float seconds = target > Strength ? TransitionTimes.Grow : TransitionTimes.Fade;
        float step = seconds > 0 ? dt / seconds : 1;
        Strength += Math.Clamp(target - Strength, -step, step);
    }
}
