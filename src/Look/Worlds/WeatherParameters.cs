namespace Kelthorn.Look;

/// <summary>
/// How much is in the air when it is calm and in full wind, how fast it falls (below 0: rises), how fast a full wind carries it, and how
/// large it is.
/// </summary>
public sealed record WeatherParameters(int Calm, int Full, float Fall, float Carry, float Small, float Large)
{
    /// <summary>How fast it turns; 0 for what heads where it flies.</summary>
    public float Spin { get; init; } = 1;

    /// <summary>It looks the same so many times in a turn, as a hexagon does six times. A divisor of 30.</summary>
    public int Sides { get; init; } = 1;

    /// <summary>Length of the line behind each piece, as a part of the way that it flies in a second and of its size.</summary>
    public float Trail { get; init; }
}
