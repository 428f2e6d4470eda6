namespace Kelthorn.Arrows;

// What only one kind of arrow has. Durations of effects that stay on an archer are turns, all others seconds.

/// <param name="IsSubArrow">One that a cluster arrow has split into.</param>
public sealed record Empty(bool IsSubArrow);

/// <param name="Spreads">Flames that walk along the ground.</param>
/// <param name="PostDamageRate">What the fire does in all its turns, as a part of the arrow's damage.</param>
public sealed record Fire(int Spreads, int PostDur, float PostDamageRate);

public sealed record Cluster(int SubArrows);

public sealed record Bomb(float Radius, float DamageRate);

/// <param name="Dispersion">How far a frozen hand trembles; speeds and times say how.</param>
public sealed record Ice(float Dispersion, float MinSpeed, float MaxSpeed, float MinTime, float MaxTime, int Spreads, int PostDur)
{
    public FreezeContainer Tremor => new(Dispersion, MinSpeed, MaxSpeed, MinTime, MaxTime);
}

public sealed record Tesla(float Distance, int PostDur, float MinTime, float MaxTime)
{
    public ElectroContainer Strokes => new(MinTime, MaxTime);
}

/// <param name="DamageInc">Added in full to a shot straight up.</param>
public sealed record Arc(float DamageInc);

public sealed record Sword;

public sealed record Laser(float Radius, float MinPushForce, float MaxPushForce);

/// <param name="ShardPath">Seconds that a shard flies.</param>
public sealed record Shard(int Shards, float ShardPath, float DmgMultiply, float Angle);

public sealed record Acid(
    float AcidClotFlightDuration, int AcidClotsCount, float AcidClotArcherDamage, float ForceFactor, int PostEffectDuration, float PostEffectDamage);

/// <param name="HealthRecoveryOrLossRatio">Of the arrow's damage: regained with an allowed target, else lost.</param>
public sealed record Vampire(float HealthRecoveryOrLossRatio, IReadOnlyList<HitTargetType> VampirismAllowedTargetTypes)
{
    /// <summary>In whole points.</summary>
    public float GetDrain(float damage) => MathF.Round(HealthRecoveryOrLossRatio * damage);
}

public sealed record Dispel;

public sealed record Ghost(float DamageReductionFactor, IReadOnlyList<HitTargetType> PassThroughTargetTypes)
{
    /// <summary>In whole points, rounded up.</summary>
    public float GetDamageLossPerObstaclePassedThrough(float fullDamage) => MathF.Ceiling(DamageReductionFactor * fullDamage);
}
