namespace Kelthorn.Arrows;

/// <summary>Parameters specific to plain arrows.</summary>
/// <param name="IsSubArrow">Whether the arrow was released by a cluster arrow that split in flight.</param>
public sealed record Empty(bool IsSubArrow);

/// <summary>Parameters specific to fire arrows.</summary>
/// <param name="Spreads">Distance that the fire spreads along the ground on each side, in steps of 0.1 world units.</param>
/// <param name="PostDur">How long an archer burns, in turns.</param>
/// <param name="PostDamageRate">Total burn damage over all turns, as a multiple of the arrow's damage.</param>
public sealed record Fire(int Spreads, int PostDur, float PostDamageRate);

/// <summary>Parameters specific to cluster arrows, which split in flight.</summary>
/// <param name="SubArrows">Number of arrows that the arrow splits into.</param>
public sealed record Cluster(int SubArrows);

/// <summary>Parameters specific to bomb arrows.</summary>
/// <param name="Radius">Radius of the explosion, in world units.</param>
/// <param name="DamageRate">Damage at the centre of the explosion, as a fraction of the arrow's damage.</param>
public sealed record Bomb(float Radius, float DamageRate);

/// <summary>Parameters specific to ice arrows.</summary>
/// <param name="Dispersion">Maximum aim deviation of a frozen archer. 1 is 180°.</param>
/// <param name="MinSpeed">Minimum speed of the aim wobble. 1 is 180° per second.</param>
/// <param name="MaxSpeed">Maximum speed of the aim wobble. 1 is 180° per second.</param>
/// <param name="MinTime">Minimum time before the wobble changes direction, in seconds.</param>
/// <param name="MaxTime">Maximum time before the wobble changes direction, in seconds.</param>
/// <param name="Spreads">Distance that the ice spreads along the ground on each side, in steps of 0.1 world units.</param>
/// <param name="PostDur">How long the freeze effect lasts, in turns.</param>
public sealed record Ice(float Dispersion, float MinSpeed, float MaxSpeed, float MinTime, float MaxTime, int Spreads, int PostDur)
{
    /// <summary>Aim wobble of a frozen archer.</summary>
    public FreezeContainer Tremor => new(Dispersion, MinSpeed, MaxSpeed, MinTime, MaxTime);
}

/// <summary>Parameters specific to tesla arrows, which strike nearby archers with lightning.</summary>
/// <param name="Distance">Maximum distance at which lightning strikes an archer, in world units.</param>
/// <param name="PostDur">How long the archer keeps getting electric shocks, in turns.</param>
/// <param name="MinTime">Minimum time between two shocks, in seconds.</param>
/// <param name="MaxTime">Maximum time between two shocks, in seconds.</param>
public sealed record Tesla(float Distance, int PostDur, float MinTime, float MaxTime)
{
    /// <summary>Minimum and maximum interval between the electric shocks that an archer suffers while aiming.</summary>
    public ElectroContainer ShockInterval => new(MinTime, MaxTime);
}

/// <summary>Parameters specific to arc arrows, which do more damage the higher the archer aims.</summary>
/// <param name="DamageInc">Maximum bonus damage for aiming high.</param>
public sealed record Arc(float DamageInc);

/// <summary>Placeholder for sword arrows, which have no parameters of their own.</summary>
public sealed record Sword;

/// <summary>Parameters specific to laser arrows, which call down two beams where they land.</summary>
/// <param name="Radius">Initial horizontal distance of each beam from the arrow's impact point, in world units.</param>
/// <param name="MinPushForce">
/// Minimum push force on birds and obstacles, per world unit of horizontal distance from the impact point.
/// </param>
/// <param name="MaxPushForce">
/// Maximum push force on birds and obstacles, per world unit of horizontal distance from the impact point.
/// </param>
public sealed record Laser(float Radius, float MinPushForce, float MaxPushForce);

/// <summary>Parameters specific to shard arrows, which burst into needles.</summary>
/// <param name="Shards">Number of needles that the arrow bursts into.</param>
/// <param name="ShardPath">Maximum flight time of the needles, in seconds.</param>
/// <param name="DmgMultiply">Total damage of all needles, as a multiple of the arrow's damage.</param>
/// <param name="Angle">Direction of the first needle: 0 is forwards, 0.5 is upwards and 1 is backwards.</param>
public sealed record Shard(int Shards, float ShardPath, float DmgMultiply, float Angle);

/// <summary>Parameters specific to acid arrows, which splash drops of acid ("clots") on impact.</summary>
/// <param name="AcidClotFlightDuration">Maximum flight time of the clots, in seconds.</param>
/// <param name="AcidClotsCount">Number of clots.</param>
/// <param name="AcidClotArcherDamage">Damage that a clot does to a bird. Despite the name, clots don't damage archers.</param>
/// <param name="ForceFactor">Launch speed of the clots, as a multiple of the arrow's speed.</param>
/// <param name="PostEffectDuration">How long the acid corrodes a shield, in turns.</param>
/// <param name="PostEffectDamage">Damage to the shield per turn.</param>
public sealed record Acid(
    float AcidClotFlightDuration, int AcidClotsCount, float AcidClotArcherDamage, float ForceFactor, int PostEffectDuration, float PostEffectDamage);

/// <summary>Parameters specific to vampire arrows, which can restore the shooter's health.</summary>
/// <param name="HealthRecoveryOrLossRatio">Health that the shooter gains or loses, as a fraction of the arrow's damage.</param>
/// <param name="VampirismAllowedTargetTypes">
/// Target types that restore the shooter's health when hit. Otherwise, the shooter loses health.
/// </param>
public sealed record Vampire(float HealthRecoveryOrLossRatio, IReadOnlyList<HitTargetType> VampirismAllowedTargetTypes)
{
    /// <summary>Returns how much health the shooter gains or loses for the given arrow damage, rounded to whole points.</summary>
    public float GetDrain(float damage) => MathF.Round(HealthRecoveryOrLossRatio * damage);
}

/// <summary>Placeholder for dispel arrows, which have no parameters of their own.</summary>
public sealed record Dispel;

/// <summary>Parameters specific to ghost arrows, which fly through some types of targets.</summary>
/// <param name="DamageReductionFactor">Fraction of the full damage that the arrow loses for each target it flies through.</param>
/// <param name="PassThroughTargetTypes">Target types that the arrow flies through.</param>
public sealed record Ghost(float DamageReductionFactor, IReadOnlyList<HitTargetType> PassThroughTargetTypes)
{
    /// <summary>Returns the damage that the arrow loses each time it flies through a target, rounded up to whole points.</summary>
    public float GetDamageLossPerObstaclePassedThrough(float fullDamage) => MathF.Ceiling(DamageReductionFactor * fullDamage);
}
