using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>The effect of a <see cref="BonusBox"/> on the archers.</summary>
public abstract class BonusEffect
{
    /// <summary>Icon displayed on the box.</summary>
    public abstract BonusIcon Icon { get; }

    /// <summary>Relative probability that a box has this effect. An effect with 0.5 is half as likely as one with 1.</summary>
    public virtual float Chance => 1;

    /// <summary>Creates a bonus effect of the given type. New effect types must be added here.</summary>
    /// <param name="type">Type of the effect.</param>
    /// <param name="parameters">Parameters of the effect, from <see cref="Content.ConfigProvider.GetBonusParams"/>.</param>
    public static BonusEffect Create(BonusEffectType type, object? parameters) => type switch
    {
        BonusEffectType.DealDamageToEnemy => new DealDamageToEnemyEffect((DealDamageToEnemyParams)parameters!),
        BonusEffectType.Heal => new HealEffect((HealParams)parameters!),
        BonusEffectType.CreateHealthHeart => new CreateHealthHeartEffect((CreateHealthHeartParams)parameters!),
        BonusEffectType.Equality => new EqualityEffect(),
        _ => throw new UnsupportedValueException(type),
    };

    /// <summary>
    /// Applies the effect. Runs on both clients, so health and status effects must be changed through <see cref="Archer.Notifier"/>, which
    /// prevents applying a change twice.
    /// </summary>
    /// <param name="picker">The archer who hit the box.</param>
    /// <param name="boxId">ID of the box, used as the seed for random numbers that must be the same on both clients.</param>
    public abstract void Apply(Archer picker, uint boxId);

    /// <summary>Returns the archer that the box flies to after the hit, or null if the effect has no single target.</summary>
    /// <param name="picker">The archer who hit the box.</param>
    public virtual Archer? FindTarget(Archer picker) => null;
}
