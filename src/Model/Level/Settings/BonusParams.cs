using System.ComponentModel.DataAnnotations;
using Morvek.Common;

namespace Kelthorn.Level;

/// <param name="DamageFactor">Part of each rival's health.</param>
/// <param name="Duration">Turns.</param>
public sealed record DealDamageToEnemyParams([property: Range(0.0, 1.0)] float DamageFactor, int Duration);

/// <param name="HealFactor">Part of the archer's health.</param>
/// <param name="Duration">Turns.</param>
public sealed record HealParams([property: Range(0.0, 1.0)] float HealFactor, int Duration);

/// <param name="Factor">Part of each archer's health.</param>
/// <param name="Duration">Turns of each archer.</param>
public sealed record CreateHealthHeartParams([property: Range(0.0, 1.0)] float Factor, Pair<int, int> Duration)
{
    /// <summary>What an archer gives, in whole points.</summary>
    /// <param name="fullHealth">Of his.</param>
    public float GetShare(float fullHealth) => (fullHealth * Factor).Round();
}
