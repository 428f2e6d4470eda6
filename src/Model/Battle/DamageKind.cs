namespace Kelthorn.Battle;

/// <summary>Causes of damage.</summary>
public enum DamageKind
{
    ArrowRegular = 0,
    Explosion = 1,
    Fire = 2,
    Ice = 3,
    Laser = 4,
    Acid = 5,
    Tesla = 6,
    TeslaSphere = 7,
    ArrowShard = 8,
    FireballShard = 9,
    Bird = 10,
    Heavy = 11,
    Shard = 12,
    Sword = 13,
    Cluster = 14,
    Fish = 15,
    Vampire = 16,
    Dispel = 17,
    Ghost = 18,
    AcidClot = 19,
    VampiricBacklash = 20,
}
