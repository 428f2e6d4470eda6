using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Battle;

/// <summary>Settings for the random wind in a round.</summary>
/// <param name="Min">Minimum wind strength, from 0 to 5.</param>
/// <param name="Max">Maximum wind strength, from 0 to 5.</param>
/// <param name="Chance">Probability that there is any wind in a turn, from 0 to 1.</param>
/// <param name="IsEnabled">Whether random wind is enabled.</param>
public readonly record struct WindParams(
    [property: Range(0, 5)] int Min, [property: Range(0, 5)] int Max, [property: Range(0.0, 1.0)] float Chance, bool IsEnabled);
