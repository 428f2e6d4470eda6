namespace Kelthorn.Look;

/// <summary>One of the <see cref="Ailments"/> of somebody. It grows when it comes, and goes as it came.</summary>
public sealed class ActiveAilment
{
    private float left;

    internal ActiveAilment(Ailment kind, float seconds, float strength) => (Kind, left, Strength) = (kind, seconds, strength);

    public Ailment Kind { get; }

    /// <summary>How strong it is to be, from 0 to 1: flames flare up and burn low. It comes to that little by little.</summary>
    public float TargetStrength { get; set; } = 1;

    /// <summary>How strong it is now.</summary>
    public float Strength { get; private set; }

    internal float Age { get; private set; }

    internal bool IsEnding => left <= 0;

    internal bool IsGone => IsEnding && Strength <= 0;

    /// <summary>Seconds in which it comes and goes. A block of ice bursts.</summary>
    private (float Grow, float Fade) Pace => Kind switch
    {
        Ailment.Burning => (0.25f, 1.6f),
        Ailment.Smoking => (0.3f, 1.2f),
        Ailment.Frozen => (0.3f, 0),
        Ailment.Frosted => (0, 0.5f),
        Ailment.Poisoned => (1, 1),
        Ailment.Electrified or Ailment.Charged => (0, 0),
        _ => (0.3f, 0.5f),
    };

    public void End() => left = 0;

    internal void Step(float dt)
    {
        (Age, left) = (Age + dt, left - dt);
        float goal = IsEnding ? 0 : TargetStrength, seconds = goal > Strength ? Pace.Grow : Pace.Fade;
        float step = seconds > 0 ? dt / seconds : 1;
        Strength += Math.Clamp(goal - Strength, -step, step);
    }
}
