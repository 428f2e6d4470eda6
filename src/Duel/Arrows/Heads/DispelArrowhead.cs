using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>
/// Behaviour of the dispel arrow: transfers the shooter's status effects to the archer it hits. If it misses, they disappear.
/// </summary>
public sealed class DispelArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : Arrowhead(arrow)
{
    /// <summary>How long a ring is shown around an archer who loses or receives status effects, in seconds.</summary>
    private const float RingTime = 0.7f;

    /// <summary>Maximum radius of the ring around an archer, in canvas units.</summary>
    private const float RingRadius = 118;

    private readonly float damage = BaseDamage(parameters, bowDamage);
    private bool hasHitArcher;

    /// <summary>
    /// The shooter's status effects at launch. On the opponent's client, the effects are already gone when the ring appears.
    /// </summary>
    private PostEffect[] effects = [];

    public override ArrowheadType Type => ArrowheadType.Dispel;

    public override bool PausesEffects => true;

    private Archer Shooter => Arrow.Owner;

    public override void OnLaunch() => effects = [.. Shooter.PostEffects];

    public override void OnFinished()
    {
        if (hasHitArcher) return;
        ShowRing(Shooter, isClosing: false);
        Shooter.Notifier.RemoveAllPostEffects();
    }

    public override float GetMaxDamage(float headFactor) => (damage * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        ShowHit(info);
        if (info.IsHitBox) TransferEffects(FindArcher(info));
        return receiver.TakeHit(new Damage(damage), CreateDamageData(info, DamageKind.Dispel), Arrow, null);
    }

    private void TransferEffects(Archer target)
    {
        hasHitArcher = true;
        ShowRing(target, isClosing: target != Shooter);
        if (target == Shooter) Shooter.Notifier.ForceEndPostEffects();
        else Shooter.Notifier.TransferPostEffects(Shooter, target);
    }

    /// <summary>Shows a ring around an archer who loses or receives status effects.</summary>
    /// <param name="archer">The archer at the centre of the ring.</param>
    /// <param name="isClosing">Whether the ring closes in on the archer instead of expanding.</param>
    private void ShowRing(Archer archer, bool isClosing)
    {
        var shownEffects = effects.Where(effect => !isClosing || effect.KeepType == KeepType.Givable);
        SKColor[] colors = [.. shownEffects.Select(static effect => effect.SourceType switch
        {
            EffectSourceType.Arrow_Fire => Element.Fire.Middle,
            EffectSourceType.Arrow_Ice => Element.Ice.Middle,
            EffectSourceType.Arrow_Tesla => Element.Spark.Middle,
            EffectSourceType.Arrow_Acid => Element.Acid.Middle,
            EffectSourceType.Base_SwampPoison => Element.Poison.Middle,
            _ => Element.Blood.Middle,
        })];

        TimedDrawing.Show(
            archer.Body.Stuff.Hips.Position, RingTime,
            (paper, progress) => Impact.Sweep(paper, default, RingRadius, isClosing ? 1 - progress : progress, colors), order: 1);
    }
}
