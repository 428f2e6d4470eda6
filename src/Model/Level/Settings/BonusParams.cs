using System.ComponentModel.DataAnnotations;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Parameters of the bonus that wounds the opponent.</summary>
/// <param name="DamageFactor">Damage per turn, as a fraction of the opponent's maximum health.</param>
/// <param name="Duration">Number of turns that the wound lasts.</param>
public sealed record DealDamageToEnemyParams([property: Range(0.0, 1.0)] float DamageFactor, int Duration);

/// <summary>Parameters of the bonus that heals the archer.</summary>
/// <param name="HealFactor">Health restored immediately and then every turn, as a fraction of the archer's maximum health.</param>
/// <param name="Duration">Number of turns that the healing lasts.</param>
public sealed record HealParams([property: Range(0.0, 1.0)] float HealFactor, int Duration);

/// <summary>
/// Parameters of the bonus that takes health from both archers and puts it into a heart. The first archer to hit the heart gets all of it.
/// </summary>
/// <param name="Factor">Health that each archer gives, as a fraction of their maximum health.</param>
/// <param name="Duration">Minimum and maximum number of turns that each archer has to hit the heart.</param>
public sealed record CreateHealthHeartParams([property: Range(0.0, 1.0)] float Factor, Pair<int, int> Duration)
{
    /// <summary>Returns how much health an archer puts into the heart, rounded to a whole number.</summary>
    /// <param name="fullHealth">The archer's maximum health.</param>
    public float GetShare(float fullHealth) => (fullHealth * Factor).Round();
}
