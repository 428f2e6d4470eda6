namespace Kelthorn.Look;

/// <summary>Number, speed and size of the weather particles in a world.</summary>
/// <param name="CalmCount">Number of particles when there is no wind.</param>
/// <param name="FullWindCount">Number of particles in full wind.</param>
/// <param name="FallSpeed">Falling speed, in canvas units per second. Negative values make the particles rise.</param>
/// <param name="FullWindSpeed">Horizontal speed in full wind, in canvas units per second.</param>
/// <param name="MinSize">Minimum particle size, in canvas units.</param>
/// <param name="MaxSize">Maximum particle size, in canvas units.</param>
public sealed record WeatherParameters(int CalmCount, int FullWindCount, float FallSpeed, float FullWindSpeed, float MinSize, float MaxSize)
{
    /// <summary>Rotation speed, as a multiple of 60 degrees per second. At 0, particles point in their flight direction instead.</summary>
    public float Spin { get; init; } = 1;

    /// <summary>Order of a particle's rotational symmetry, such as 6 for a hexagon. Must be a divisor of 30.</summary>
    public int Sides { get; init; } = 1;

    /// <summary>The length of a particle's trail is this factor times the particle's speed and size. 0 means no trail.</summary>
    public float TrailLength { get; init; }
}
