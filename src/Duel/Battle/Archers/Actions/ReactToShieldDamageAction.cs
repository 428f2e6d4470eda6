using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A hit on the shield that he holds.</summary>
public sealed class ReactToShieldDamageAction(ArcherBody body, DamageKind kind) : ArcherAction(body), IDebugLogger
{
    private const int HeavyVariant = 6;
    private const float HeavyChance = 0.15f;

    public override int Priority => 20;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug("ReactToShieldDamageAction:: Begin");
        Body.Camera?.FocusArcher(Body);
        bool isHeavy = kind is DamageKind.Heavy or DamageKind.Explosion && Rnd.Chance(HeavyChance);
        Play("shield", isHeavy ? HeavyVariant : HitAnimationVariants.NextCycled(HitKind.ShieldDmg));
        if (kind == DamageKind.Ice) Body.SlowDown(() => Body.Shield?.SetActive(false, false, ArcherShield.DefaultForce));
    }

    public override void End(bool interrupted) => Body.SetShieldPose(false);
}
