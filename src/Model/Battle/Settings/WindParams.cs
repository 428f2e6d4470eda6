using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Battle;

/// <param name="Min">The weakest wind, from 0 to 5.</param>
/// <param name="Chance">That it changes from one turn to the next.</param>
public readonly record struct WindParams([property: Range(0, 5)] int Min, [property: Range(0, 5)] int Max, [property: Range(0.0, 1.0)] float Chance, bool IsEnabled);
