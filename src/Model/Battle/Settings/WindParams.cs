using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Battle;

/// <summary>Defines the random wind of a round.</summary>
/// <param name="Min">Minimum strength, from 0 to 5.</param>
/// <param name="Max">Maximum strength, from 0 to 5.</param>
/// <param name="Chance">Probability of wind in a turn. Otherwise, the turn is calm.</param>
/// <param name="IsEnabled">Whether there is any random wind.</param>
public readonly record struct WindParams(
    [property: Range(0, 5)] int Min, [property: Range(0, 5)] int Max, [property: Range(0.0, 1.0)] float Chance, bool IsEnabled);
