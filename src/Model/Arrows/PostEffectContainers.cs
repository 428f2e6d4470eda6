namespace Kelthorn.Arrows;

// Additional data for some status effects, sent to the opponent's client together with PostEffectStuff.

/// <summary>Minimum and maximum interval between the electric shocks that an archer suffers while aiming.</summary>
/// <param name="MinTime">Minimum interval, in seconds.</param>
/// <param name="MaxTime">Maximum interval, in seconds.</param>
public readonly record struct ElectroContainer(float MinTime, float MaxTime);

/// <summary>Defines the aim wobble of a frozen archer.</summary>
/// <param name="Dispersion">Maximum aim deviation. 1 is 180°.</param>
/// <param name="MinSpeed">Minimum wobble speed. 1 is 180° per second.</param>
/// <param name="MaxSpeed">Maximum wobble speed. 1 is 180° per second.</param>
/// <param name="MinTime">Minimum time between changes of direction, in seconds.</param>
/// <param name="MaxTime">Maximum time between changes of direction, in seconds.</param>
public readonly record struct FreezeContainer(float Dispersion, float MinSpeed, float MaxSpeed, float MinTime, float MaxTime);
