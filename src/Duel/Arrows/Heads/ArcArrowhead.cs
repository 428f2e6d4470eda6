using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Knocks archers over. The more steeply the arrow is shot, the more damage it does.</summary>
public sealed class ArcArrowhead : Arrowhead
{
    /// <summary>Seconds for which the cracks in the ground are shown.</summary>
    private const float QuakeTime = 0.6f;

    /// <summary>How far the ground cracks to each side, in world units.</summary>
    private const float QuakeReach = 3;

    /// <summary>Maximum height above the ground at which a hit still cracks it, in world units.</summary>
    private const float GroundNear = 3;

    /// <summary>Vertical speed below which the flight sound fades out at the top of the flight, in world units per second.</summary>
    private const float Calm = 2;

    /// <summary>Volume that the flight sound loses per second while it fades out.</summary>
    private const float HushRate = 3;

    /// <summary>Minimum height above the launch position for the flight sound to fade out, in world units.</summary>
    private const float MinHeight = 3;

    private readonly ArcArrowDamage charge;
    private readonly float damage, maxBonusDamage;
    private float start, height;
    private bool isHushed;

    public ArcArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : base(arrow)
    {
        damage = BaseDamage(numbers, bowDamage);
        maxBonusDamage = ((Arc)numbers.Other).DamageInc;
        charge = arrow.Object.Get<ArcArrowDamage>()!;
    }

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

    /// <summary>Updates the arrow's charge while the archer is aiming.</summary>
    private void ShowCharge()
    {
        float before = charge.Fill;
        charge.SetAim(Arrow.Owner.IsAiming ? Arrow.Owner.AimBlend : 0);
        if (charge.Fill != before) Arrow.Owner.Body.RaiseArrowDamageChanged(ArrowheadType.Arc);
    }

    /// <summary>Fades out the flight sound at the top of the flight and starts it again when the arrow falls.</summary>
    private void KeepSilence(float seconds)
    {
        float now = Arrow.GetPosition2D().Y;
        float climb = (now - height) / seconds;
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

    /// <summary>Shows cracks in the ground below a hit.</summary>
    private static void BreakGround(Vector2 at)
    {
        var above = at + new Vector2(0, 0.1f);
        var below = at - new Vector2(0, GroundNear);
        if (!Stage.Current.Physics.LineCast(above, below, 1 << GameLayers.Geometry, out var ground)) return;

        var (left, right) = GroundExtent.Find(ground.Point, QuakeReach);
        VisitorView.Show(
            ground.Point.To_XYz(0), QuakeTime,
            (paper, part) => Impact.Quake(paper, default, part, left * Style.Unit, right * Style.Unit), order: 1);
        VisualParticle.SpawnToward(PoolController.I.Dust, ground.Point, ground.Normal);
    }
}
