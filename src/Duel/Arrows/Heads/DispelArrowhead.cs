using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>Transfers the shooter's lasting effects to the archer who is hit. If nobody is hit, the effects disappear.</summary>
public sealed class DispelArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : Arrowhead(arrow)
{
    /// <summary>Seconds for which the ring around an archer is shown.</summary>
    private const float SweepTime = 0.7f;

    /// <summary>Radius of the ring, in canvas units.</summary>
    private const float SweepSize = 118;

    private readonly float damage = BaseDamage(numbers, bowDamage);
    private bool isSpent;

    public override ArrowheadType Type => ArrowheadType.Dispel;

    public override bool HoldsEffects => true;

    private Archer Shooter => Arrow.Owner;

    public override void OnFinished()
    {
        if (isSpent) return;
        Sweep(Shooter, isCaught: false);
        Shooter.Notifier.RemoveAllPostEffects();
    }

    public override float GetMaxDamage(float head) => (damage * head).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        ShowHit(info);
        if (info.IsHitBox) Spend(FindArcher(info));
        return receiver.TakeHit(new Damage(damage), Push(info, DamageKind.Dispel), Arrow, null);
    }

    private void Spend(Archer hit)
    {
        isSpent = true;
        Sweep(hit, isCaught: hit != Shooter);
        if (hit == Shooter) Shooter.Notifier.ForceEndPostEffects();
        else Shooter.Notifier.TransferPostEffects(Shooter, hit);
    }

    /// <summary>Shows a ring around an archer who loses or receives the effects.</summary>
    /// <param name="round">The archer at the centre of the ring.</param>
    /// <param name="isCaught">Whether the ring closes in on the archer instead of expanding.</param>
    private void Sweep(Archer round, bool isCaught)
    {
        SKColor[] colors = [.. Shooter.PostEffects.Select(static effect => effect.SourceType switch
        {
            EffectSourceType.Arrow_Fire => Element.Fire.Mid,
            EffectSourceType.Arrow_Ice => Element.Ice.Mid,
            EffectSourceType.Arrow_Tesla => Element.Spark.Mid,
            EffectSourceType.Arrow_Acid => Element.Acid.Mid,
            _ => Element.Blood.Mid,
        })];

        VisitorView.Show(
            round.Body.Stuff.Hips.Position, SweepTime,
            (paper, part) => Impact.Sweep(paper, default, SweepSize, isCaught ? 1 - part : part, colors), order: 1);
    }
}
