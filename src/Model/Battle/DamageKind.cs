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

    /// <summary>Direct hit by a tesla arrow.</summary>
    Tesla = 6,

    /// <summary>Lightning from a tesla arrow.</summary>
    TeslaSphere = 7,

    /// <summary>Needle from a shard arrow.</summary>
    ArrowShard = 8,
    FireballShard = 9,
    Bird = 10,

    /// <summary>Hit by an arc arrow.</summary>
    Heavy = 11,

    /// <summary>Direct hit by a shard arrow.</summary>
    Shard = 12,
    Sword = 13,
    Cluster = 14,
    Fish = 15,
    Vampire = 16,
    Dispel = 17,
    Ghost = 18,

    /// <summary>Hit by a drop of acid from an acid arrow.</summary>
    AcidClot = 19,

    /// <summary>Bite of the bat that attacks the shooter if their vampire arrow fails to restore health.</summary>
    VampiricBacklash = 20,
}
