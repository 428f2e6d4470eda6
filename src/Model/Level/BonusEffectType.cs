namespace Kelthorn.Level;

/// <summary>What a bonus box does to the archer who hits it.</summary>
public enum BonusEffectType
{
    DealDamageToEnemy = 0,
    Heal = 1,
    CreateHealthHeart = 2,
    Equality = 3,
}
