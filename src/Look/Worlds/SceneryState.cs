namespace Kelthorn.Look;

/// <summary>State of a world's scenery: time, wind and reaction to a headshot.</summary>
/// <param name="Time">Time in seconds.</param>
/// <param name="Wind">Wind from -1 (full wind to the left) to 1 (full wind to the right).</param>
/// <param name="Headshot">Seconds since the headshot that the scenery is reacting to, or a negative number if there is none.</param>
public sealed record SceneryState(float Time, float Wind, float Headshot = -1)
{
    /// <summary>Integral of the wind over time. It keeps things that the wind drives from jumping when the wind changes.</summary>
    public float WindOffset { get; init; } = Time * Wind;

    /// <summary>Seed for random details of the scenery, such as the flights of a dragon. It can be different in each battle.</summary>
    public int Seed { get; init; }
}
