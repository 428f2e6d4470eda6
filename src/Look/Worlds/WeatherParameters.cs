namespace Kelthorn.Look;

/// <summary>Number, speed and size of the weather particles in a world.</summary>
/// <param name="CalmCount">Number of particles without wind.</param>
/// <param name="FullWindCount">Number of particles in full wind.</param>
/// <param name="FallSpeed">Falling speed, in canvas units per second. Particles with a negative speed rise.</param>
/// <param name="FullWindSpeed">Horizontal speed in full wind, in canvas units per second.</param>
/// <param name="MinSize">Minimum size, in canvas units.</param>
/// <param name="MaxSize">Maximum size, in canvas units.</param>
public sealed record WeatherParameters(int CalmCount, int FullWindCount, float FallSpeed, float FullWindSpeed, float MinSize, float MaxSize)
{
    /// <summary>Rotation speed, in units of 60 degrees per second. 0 means that particles point in their flight direction.</summary>
    public float Spin { get; init; } = 1;

    /// <summary>
    /// Number of times a particle looks the same during a full rotation, such as 6 for a hexagon. Must be a divisor of 30.
    /// </summary>
    public int Sides { get; init; } = 1;

    /// <summary>Length of the trail behind a particle, as a multiple of its speed times its size. 0 means no trail.</summary>
    public float TrailLength { get; init; }
}
