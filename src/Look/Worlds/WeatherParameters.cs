namespace Kelthorn.Look;

/// <summary>Number, speed and size of the weather particles in a world.</summary>
/// <param name="Calm">Number of particles without wind.</param>
/// <param name="Full">Number of particles in full wind.</param>
/// <param name="Fall">Falling speed, in canvas units per second. Particles with a negative speed rise.</param>
/// <param name="Carry">Horizontal speed in full wind, in canvas units per second.</param>
/// <param name="Small">Minimum size, in canvas units.</param>
/// <param name="Large">Maximum size, in canvas units.</param>
public sealed record WeatherParameters(int Calm, int Full, float Fall, float Carry, float Small, float Large)
{
    /// <summary>Rotation speed, in units of 60 degrees per second. 0 means that particles point in their flight direction.</summary>
    public float Spin { get; init; } = 1;

    /// <summary>
    /// How many times a particle looks the same during a full rotation, for example 6 for a hexagon. It has to be a divisor of 30.
    /// </summary>
    public int Sides { get; init; } = 1;

    /// <summary>Length of the line behind a particle, relative to its speed times its size. 0 means no line.</summary>
    public float Trail { get; init; }
}
