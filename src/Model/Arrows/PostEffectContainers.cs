namespace Kelthorn.Arrows;

// Additional data of some status effects. It is sent to the opponent's client together with PostEffectStuff.

/// <summary>Range of the random interval between the electric shocks that an archer gets while aiming.</summary>
/// <param name="MinTime">Minimum interval, in seconds.</param>
/// <param name="MaxTime">Maximum interval, in seconds.</param>
public readonly record struct ElectroContainer(float MinTime, float MaxTime);

/// <summary>Defines how a frozen archer's aim wavers.</summary>
/// <param name="Dispersion">Maximum deviation of the aim, in half turns.</param>
/// <param name="MinSpeed">Minimum speed of the movement, in half turns per second.</param>
/// <param name="MaxSpeed">Maximum speed of the movement, in half turns per second.</param>
/// <param name="MinTime">Minimum time before the movement changes direction, in seconds.</param>
/// <param name="MaxTime">Maximum time before the movement changes direction, in seconds.</param>
public readonly record struct FreezeContainer(float Dispersion, float MinSpeed, float MaxSpeed, float MinTime, float MaxTime);
