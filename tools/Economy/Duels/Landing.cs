/*
 * Resolves one arrow's effect on both archers' health and shield. The constructor fixes the
 * geometry before anything is hurt: body part, distance from the feet on the ground, and whether
 * the shield is in the way. Strike then picks one handler by arrowhead, which changes the fighters
 * directly and returns whether the shot counts as a hit. Duel.Shoot calls Strike once per landing
 * and compares the target's health before and after, so a second call would apply the damage
 * twice.
 */
namespace Kelthorn.Tools.Economy.Duels;

/// <summary>What an arrow does where it comes down.</summary>
internal sealed class Landing
{
    private readonly ArrowKind kind;
    private readonly int level;
    private readonly Fighter shooter, target;
    private readonly Random chance;
    private readonly float height;
    private readonly float beside; // on the ground, from the feet; 0: it meets the archer
    private readonly float damage; // with the bow's
    private readonly bool meetsShield;

    /// <summary>What it meets; null: it misses.</summary>
    public BodyPart? Part { get; }

    public Landing(Stack stack, Fighter shooter, Fighter target, float height, float drop, Random chance)
    {
        (kind, level) = (stack.Kind, stack.Level);
        (this.shooter, this.target, this.height, this.chance) = (shooter, target, height, chance);
        // A flat or rising arrow would otherwise give a zero or negative divisor below.
        drop = Math.Max(drop, 0.1f);
        // Extends the path to the ground in a straight line: height -0.3 with drop 0.5 lands 0.6
        // short of the feet, while height 2.4 with drop 0.6 lands 4 behind them.
        beside = height < 0 ? -height / drop : height > Flight.Tall ? height / drop : 0;
        damage = kind.Damage(level) + shooter.BowDamage;
        Part = Flight.Part(height, chance);
        meetsShield = MeetsShield(height);
    }

    /// <returns>Whether it was a hit.</returns>
    public bool Strike() => kind.Head switch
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
        ArrowheadType.Vampire => Suck(),
        ArrowheadType.Ghost => PassShield(),
        _ => Hit(damage),
    };

    private bool MeetsShield(float at) => target.Shield > 0 && Flight.MeetsShield(at);

    private void HurtPart(float amount) => target.Hurt(Part is { } p ? amount * Power.Factor(p) : 0);

    /// <summary>
    /// A shield absorbs the whole amount, even if it had less left. It still counts as a hit,
    /// because shield heights lie within the body's.
    /// </summary>
    private bool Hit(float amount)
    {
        if (meetsShield) target.HurtShield(amount);
        else HurtPart(amount);
        return Part != null;
    }

    private bool Burn()
    {
        if (meetsShield) target.HurtShield(1);
        else if (Part != null || beside <= 0.1f * kind["Spreads", level]) target.Hurt(damage * kind["PostDamageRate", level]);
        else return false;
        return true;
    }

    /// <summary>At half-way one arrow becomes several, eight degrees apart.</summary>
    private bool Scatter()
    {
        bool isHit = false;
        for (int i = 0; i < kind.Count("SubArrows", level); i++)
        {
            // Offsets run -2.1, 0, 2.1 and so on, so each arrow needs its own shield and body
            // check instead of the stored ones.
            float at = height + 2.1f * (i - 1);
            if (MeetsShield(at)) target.HurtShield(damage);
            else if (Flight.Part(at, chance) is { } met) target.Hurt(damage * Power.Factor(met));
            else continue;
            isHit = true;
        }
        return isHit;
    }

    private bool Blast()
    {
        float radius = kind["Radius", level], blast = damage * kind["DamageRate", level];
        if (meetsShield)
        {
            target.HurtShield(damage);
            // The blast reaches past the shield as if from 0.5 away: radius 2 leaves 75%. The
            // lower bound of 0 stops a small radius from healing the target.
            target.Hurt(blast * Math.Max(0, 1 - 0.5f / radius));
        }
        else if (Part != null) HurtPart(damage);
        else if (beside < radius) target.Hurt(blast * (1 - beside / radius));
        else return false;
        return true;
    }

    private bool Freeze()
    {
        Hit(damage);
        if (Part == null && beside > 0.1f * kind["Spreads", level]) return false;
        Hinder();
        return true;
    }

    private bool Shock()
    {
        // Gap between arrow and body, 0 on contact. For a short shot, the smaller of the vertical
        // and horizontal gaps counts.
        float past = height < 0 ? Math.Min(-height, beside) : Math.Max(0, height - Flight.Tall);
        if (past > kind["Distance", level]) return false;
        target.Hurt(kind.Damage(level));
        Hinder();
        if (meetsShield) target.HurtShield(shooter.BowDamage);
        else if (Part != null) target.Hurt(shooter.BowDamage);
        return true;
    }

    /// <summary>
    /// Taking the maximum keeps a longer effect running and discards a counter that Duel.Shoot has
    /// taken below 0.
    /// </summary>
    private void Hinder() => target.Hindered = Math.Max(target.Hindered, kind.Count("PostDur", level));

    /// <summary>Goes through the shield.</summary>
    private bool Cut()
    {
        if (meetsShield) target.HurtShield(1);
        HurtPart(damage);
        return Part != null;
    }

    private bool Beam()
    {
        if (beside > kind["Radius", level]) return false;
        // A direct hit deals two halves, a near one a single half. Hurt rounds each separately, so
        // damage 5 costs 4 health.
        int beams = Part != null ? 2 : 1;
        for (int i = 0; i < beams; i++)
        {
            if (target.Shield > 0) target.HurtShield(damage / 2);
            target.Hurt(damage / 2);
        }
        return true;
    }

    private bool Splinter()
    {
        if (Part != null || beside >= 1.2f) return Hit(damage);
        target.Hurt(MathF.Round(damage * kind["DmgMultiply", level] / kind.Count("Shards", level)));
        return true;
    }

    private bool Corrode()
    {
        bool isBeforeShield = Part == null && beside < 1.5f && target.Shield > 0;
        if (!meetsShield && !isBeforeShield) return Hit(damage);
        // The effect's whole duration is charged at once: 2 per turn for 3 turns takes 6.
        target.HurtShield(kind["PostEffectDamage", level] * kind.Count("PostEffectDuration", level));
        return true;
    }

    /// <summary>Heals the shooter, or costs him health if it misses.</summary>
    private bool Suck()
    {
        float share = damage * kind["Ratio", level];
        Hit(damage);
        // This can defeat the shooter, which is why Duel.Fight checks both archers. A blocked
        // arrow neither heals nor costs health.
        if (Part == null) shooter.Hurt(share);
        else if (!meetsShield) shooter.Hurt(-share);
        return Part != null;
    }

    private bool PassShield()
    {
        // The loss is rounded up: damage 10 with loss 0.25 leaves 7. The shield itself stays
        // intact.
        HurtPart(meetsShield ? damage - MathF.Ceiling(kind["Loss", level] * damage) : damage);
        return Part != null;
    }
}
