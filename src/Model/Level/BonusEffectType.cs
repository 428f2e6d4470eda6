namespace Kelthorn.Level;

/// <summary>Effects that a bonus box can have when an archer hits it.</summary>
public enum BonusEffectType
{
    DealDamageToEnemy = 0,
    Heal = 1,
    CreateHealthHeart = 2,

    /// <summary>Gives both archers the average of their health.</summary>
    Equality = 3,
}
