using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>The higher it is shot, the harder it comes down, and throws over whom it hits.</summary>
public sealed class ArcArrowhead : Arrowhead
{
    private const float QuakeTime = 0.6f, QuakeReach = 3;

    /// <summary>So far below the hit the ground still breaks.</summary>
    private const float GroundNear = 3;

    /// <summary>At the top of its way nothing is heard of it: so slowly it climbs there, in units a second, and so fast the sound goes.</summary>
    private const float Calm = 2, HushRate = 3, MinHeight = 3;

    private readonly ArcArrowDamage charge;
    private readonly float damage, maxBonusDamage;
    private float start, height;
    private bool isHushed;

    public ArcArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : base(arrow) =>
        (damage, maxBonusDamage, charge) = (BaseDamage(numbers, bowDamage), ((Arc)numbers.Other).DamageInc, arrow.Object.Get<ArcArrowDamage>()!);

    public override ArrowheadType Type => ArrowheadType.Arc;

    public override void OnLaunch()
    {
        charge.SetAim(Arrow.Owner.AimBlend);
        start = height = Arrow.GetPosition2D().Y;
        Arrow.Owner.Body.RaiseArrowDamageChanged(ArrowheadType.Arc);
    }

    public override void OnStep(float seconds)
    {
        if (Arrow.Id == 0) ShowCharge();
        else KeepSilence(seconds);
    }

    public override float GetMaxDamage(float head) => (MathF.Ceiling(damage + maxBonusDamage) * head).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        SoundManager.PlaySound("ArcArrowHit", info.Point);
        if (info.Type != HitSurfaceType.Weak) BreakGround(info.Point);
        return receiver.TakeHit(new Damage(MathF.Ceiling(damage + charge.Fill * maxBonusDamage)), Push(info, DamageKind.Heavy), Arrow, null);
    }

    /// <summary>While he aims.</summary>
    private void ShowCharge()
    {
        float before = charge.Fill;
        charge.SetAim(Arrow.Owner.IsAiming ? Arrow.Owner.AimBlend : 0);
        if (charge.Fill != before) Arrow.Owner.Body.RaiseArrowDamageChanged(ArrowheadType.Arc);
    }

    private void KeepSilence(float seconds)
    {
        float now = Arrow.GetPosition2D().Y, climb = (now - height) / seconds;
        height = now;
        if (climb < -Calm && isHushed)
        {
            isHushed = false;
            Arrow.PlayFlightSound();
        }
        else if (MathF.Abs(climb) < Calm && now > start + MinHeight && !isHushed)
        {
            isHushed = true;
            Arrow.FadeFlightSound(HushRate);
        }
    }

    private static void BreakGround(Vector2 at)
    {
        var above = at + new Vector2(0, 0.1f);
        if (!Stage.Current.Physics.LineCast(above, at - new Vector2(0, GroundNear), 1 << GameLayers.Geometry, out var ground)) return;
        var (left, right) = GroundExtent.Find(ground.Point, QuakeReach);
        VisitorView.Show(ground.Point.To_XYz(0), QuakeTime, (paper, part) => Impact.Quake(paper, default, part, left * Style.Unit, right * Style.Unit), order: 1);
        VisualParticle.SpawnToward(PoolController.I.Dust, ground.Point, ground.Normal);
    }
}
