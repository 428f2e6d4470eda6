using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>What is in a <see cref="BonusBox"/>.</summary>
public abstract class BonusEffect
{
    public abstract BonusSign Sign { get; }

    /// <summary>How often it comes, compared with the others.</summary>
    public virtual float Chance => 1;

    /// <summary>The only list of kinds.</summary>
    /// <param name="type">Its kind.</param>
    /// <param name="numbers">See <see cref="Content.ConfigProvider.GetBonusParams"/>.</param>
    public static BonusEffect Create(BonusEffectType type, object? numbers) => type switch
    {
        BonusEffectType.DealDamageToEnemy => new DealDamageToEnemyEffect((DealDamageToEnemyParams)numbers!),
        BonusEffectType.Heal => new HealEffect((HealParams)numbers!),
        BonusEffectType.CreateHealthHeart => new CreateHealthHeartEffect((CreateHealthHeartParams)numbers!),
        BonusEffectType.Equality => new EqualityEffect(),
        _ => throw new UnsupportedValueException(type),
    };

    /// <summary>In both players' games: what changes an archer goes through his notifier.</summary>
    /// <param name="picker">Who has hit the box.</param>
    /// <param name="boxId">What two games draw alike comes from it.</param>
    public abstract void Apply(Archer picker, uint boxId);

    /// <summary>On whom it works, unless that is both or neither.</summary>
    public virtual Archer? FindTarget(Archer picker) => null;
}
