using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Reaction to a hit on the shield that the archer is holding.</summary>
public sealed class ReactToShieldDamageAction(ArcherBody body, DamageKind kind) : ArcherAction(body), IDebugLogger
{
    /// <summary>Animation variant for an especially hard hit. Variants start at 1.</summary>
    private const int HeavyVariant = 6;

    /// <summary>Chance that an arc arrow or an explosion triggers the animation for an especially hard hit, from 0 to 1.</summary>
    private const float HeavyChance = 0.15f;

    public override int Priority => 20;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug("ReactToShieldDamageAction:: Begin");
        Body.Camera?.FocusArcher(Body);
        bool isHeavy = kind is DamageKind.Heavy or DamageKind.Explosion && Rnd.Chance(HeavyChance);
        Play("shield", isHeavy ? HeavyVariant : HitAnimationVariants.NextCycled(HitKind.ShieldDmg));
        if (kind == DamageKind.Ice)
            Body.SlowDown(() => Body.Shield?.SetActive(active: false, nextFrame: false, ArcherShield.DefaultForce));
    }

    public override void End(bool interrupted) => Body.SetShieldPose(false);
}
