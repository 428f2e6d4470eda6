using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>Throws what has befallen its shooter at whom it hits. If it finds nobody, he is at least rid of it.</summary>
public sealed class DispelArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : Arrowhead(arrow)
{
    private const float SweepTime = 0.7f, SweepSize = 118;

    private readonly float damage = BaseDamage(numbers, bowDamage);
    private bool isSpent;

    public override ArrowheadType Type => ArrowheadType.Dispel;

    /// <summary>It has to find them as they were when it was shot.</summary>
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

    /// <summary>The ring opens round who is rid of it, and closes on who gets it.</summary>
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
        VisitorView.Show(round.Body.Stuff.Hips.Position, SweepTime, (paper, part) => Impact.Sweep(paper, default, SweepSize, isCaught ? 1 - part : part, colors), order: 1);
    }
}
