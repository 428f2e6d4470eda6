namespace Kelthorn.Level;

/// <summary>Effects that a bonus box can have when an archer hits it.</summary>
public enum BonusEffectType
{
    DealDamageToEnemy = 0,
    Heal = 1,
    CreateHealthHeart = 2,

    /// <summary>Sets both archers' health to the average of the two.</summary>
    Equality = 3,
}
