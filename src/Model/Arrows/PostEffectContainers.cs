namespace Kelthorn.Arrows;

// What some lasting effects tell the other player's game of themselves, besides their PostEffectStuff.

/// <summary>Seconds between two strokes of lightning while he aims.</summary>
public readonly record struct ElectroContainer(float MinTime, float MaxTime);

/// <summary>How a frozen archer's aim wanders.</summary>
/// <param name="Dispersion">The farthest, as a part of the aim from 0 to 1.</param>
/// <param name="MinSpeed">In a second.</param>
/// <param name="MaxSpeed">In a second.</param>
/// <param name="MinTime">Seconds until it turns back.</param>
/// <param name="MaxTime">Seconds until it turns back.</param>
public readonly record struct FreezeContainer(float Dispersion, float MinSpeed, float MaxSpeed, float MinTime, float MaxTime);
