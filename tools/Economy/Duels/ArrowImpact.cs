namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Calculates the effects of an arrow that has reached the opponent or the ground nearby.</summary>
internal sealed class ArrowImpact
{
    private readonly ArrowKind kind;
    private readonly int level;
    private readonly Fighter shooter, target;
    private readonly Random random;

    /// <summary>Height at which the arrow reaches the opponent, in world units. Negative if the arrow hits the ground first.</summary>
    private readonly float height;

    /// <summary>
    /// Distance from the opponent's feet to the point where the arrow hits the ground, in world units. 0 if the arrow hits the opponent.
    /// </summary>
    private readonly float distanceFromFeet;

    /// <summary>Combined damage of the arrow and the bow.</summary>
    private readonly float damage;
    private readonly bool hitsShield;

    /// <summary>Body part that the arrow hits, or null if the arrow misses. Also set if the shield stops the arrow.</summary>
    public BodyPart? BodyPart { get; }

    /// <summary>Determines what an arrow hits. No damage is dealt until <see cref="Apply"/> is called.</summary>
    /// <param name="stack">Stack that the arrow was taken from.</param>
    /// <param name="shooter">The archer who shot the arrow.</param>
    /// <param name="target">The opponent.</param>
    /// <param name="height">Height at which the arrow reaches the opponent, in world units.</param>
    /// <param name="drop">How far the arrow drops per unit of horizontal distance when it reaches the opponent.</param>
    /// <param name="random">Random number generator for the duel.</param>
    public ArrowImpact(ArrowStack stack, Fighter shooter, Fighter target, float height, float drop, Random random)
    {
        kind = stack.Kind;
        level = stack.Level;
        (this.shooter, this.target, this.height, this.random) = (shooter, target, height, random);
        distanceFromFeet = GetDistanceFromFeet(height, Math.Max(drop, 0.1f));
        damage = kind.Damage(level) + shooter.BowDamage;
        BodyPart = ArrowFlight.GetBodyPart(height, random);
        hitsShield = HitsShield(height);
    }

    /// <summary>Applies the arrow's damage and other effects to the opponent. Some arrows also heal or hurt the shooter.</summary>
    /// <returns>Whether the shot counts as a hit.</returns>
    public bool Apply() => kind.Head switch
    {
        ArrowheadType.Fire => Burn(),
        ArrowheadType.Cluster => Scatter(),
        ArrowheadType.Bomb => Blast(),
        ArrowheadType.Ice => Freeze(),
        ArrowheadType.Tesla => Shock(),
        ArrowheadType.Arc => Hit(damage + kind["DamageInc", level] / 2),
        ArrowheadType.Sword => Cut(),
        ArrowheadType.Laser => Beam(),
        ArrowheadType.Shard => Splinter(),
        ArrowheadType.Acid => Corrode(),
        ArrowheadType.Vampire => DrainHealth(),
        ArrowheadType.Ghost => PassShield(),
        _ => Hit(damage),
    };

    private static float GetDistanceFromFeet(float height, float drop)
    {
        if (height < 0) return -height / drop;
        return height > ArrowFlight.ArcherHeight ? height / drop : 0;
    }

    private bool HitsShield(float at) => target.Shield > 0 && ArrowFlight.HitsShield(at);

    /// <summary>
    /// Reduces the opponent's health by the given amount, scaled by the damage factor of the body part. Does nothing after a miss.
    /// </summary>
    private void HurtPart(float amount) => target.Hurt(BodyPart is { } p ? amount * BodyPartDamage.Factor(p) : 0);

    private bool Hit(float amount)
    {
        if (hitsShield) target.HurtShield(amount);
        else HurtPart(amount);
        return BodyPart != null;
    }

    private bool Burn()
    {
        if (hitsShield) target.HurtShield(1);
        else if (BodyPart != null || distanceFromFeet <= 0.1f * kind["Spreads", level])
            target.Hurt(damage * kind["PostDamageRate", level]);
        else return false;
        return true;
    }

    /// <summary>
    /// Applies the effects of a cluster arrow, which splits halfway to the opponent. The new arrows fly eight degrees apart.
    /// </summary>
    private bool Scatter()
    {
        const float spread = 2.1f; // vertical distance between two arrows at the opponent, in world units
        bool isHit = false;
        for (int i = 0; i < kind.Count("SubArrows", level); i++)
        {
            float at = height + spread * (i - 1);
            if (HitsShield(at)) target.HurtShield(damage);
            else if (ArrowFlight.GetBodyPart(at, random) is { } met) target.Hurt(damage * BodyPartDamage.Factor(met));
            else continue;
            isHit = true;
        }
        return isHit;
    }

    private bool Blast()
    {
        const float shieldDistance = 0.5f; // between the shield and the body, in world units
        float radius = kind["Radius", level];
        float blast = damage * kind["DamageRate", level];

        if (hitsShield)
        {
            target.HurtShield(damage);
            target.Hurt(blast * Math.Max(0, 1 - shieldDistance / radius));
        }
        else if (BodyPart != null) HurtPart(damage);
        else if (distanceFromFeet < radius) target.Hurt(blast * (1 - distanceFromFeet / radius));
        else return false;
        return true;
    }

    private bool Freeze()
    {
        Hit(damage);
        if (BodyPart == null && distanceFromFeet > 0.1f * kind["Spreads", level]) return false;
        Hinder();
        return true;
    }

    private bool Shock()
    {
        float missDistance = height < 0 ? Math.Min(-height, distanceFromFeet) : Math.Max(0, height - ArrowFlight.ArcherHeight);
        if (missDistance > kind["Distance", level]) return false;
        target.Hurt(kind.Damage(level));
        Hinder();
        if (hitsShield) target.HurtShield(shooter.BowDamage);
        else if (BodyPart != null) target.Hurt(shooter.BowDamage);
        return true;
    }

    /// <summary>Makes the opponent less accurate for a few turns.</summary>
    private void Hinder() => target.HinderedTurns = Math.Max(target.HinderedTurns, kind.Count("PostDur", level));

    /// <summary>Applies the effects of a sword arrow, which deals its full damage even if a shield is in the way.</summary>
    private bool Cut()
    {
        if (hitsShield) target.HurtShield(1);
        HurtPart(damage);
        return BodyPart != null;
    }

    private bool Beam()
    {
        if (distanceFromFeet > kind["Radius", level]) return false;
        int beams = BodyPart != null ? 2 : 1;
        for (int i = 0; i < beams; i++)
        {
            if (target.Shield > 0) target.HurtShield(damage / 2);
            target.Hurt(damage / 2);
        }
        return true;
    }

    private bool Splinter()
    {
        if (BodyPart != null || distanceFromFeet >= 1.2f) return Hit(damage);
        target.Hurt(MathF.Round(damage * kind["DmgMultiply", level] / kind.Count("Shards", level)));
        return true;
    }

    private bool Corrode()
    {
        bool isBeforeShield = BodyPart == null && distanceFromFeet < 1.5f && target.Shield > 0;
        if (!hitsShield && !isBeforeShield) return Hit(damage);
        target.HurtShield(kind["PostEffectDamage", level] * kind.Count("PostEffectDuration", level));
        return true;
    }

    /// <summary>
    /// Applies the effects of a vampire arrow. A hit also heals the shooter, unless the shield stops the arrow. A miss costs the shooter
    /// health.
    /// </summary>
    private bool DrainHealth()
    {
        float share = damage * kind["Ratio", level];
        Hit(damage);
        if (BodyPart == null) shooter.Hurt(share);
        else if (!hitsShield) shooter.Hurt(-share);
        return BodyPart != null;
    }

    private bool PassShield()
    {
        HurtPart(hitsShield ? damage - MathF.Ceiling(kind["Loss", level] * damage) : damage);
        return BodyPart != null;
    }
}
