using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Behaviour of the arc arrow: knocks archers over. The more steeply it is shot, the more damage it does.</summary>
public sealed class ArcArrowhead : Arrowhead
{
    /// <summary>How long the cracks in the ground are shown, in seconds.</summary>
    private const float CrackTime = 0.6f;

    /// <summary>Maximum length of the ground cracks on each side of a hit, in world units.</summary>
    private const float CrackReach = 3;

    /// <summary>Maximum height above the ground at which a hit still cracks the ground, in world units.</summary>
    private const float MaxGroundDistance = 3;

    /// <summary>Vertical speed below which the flight sound fades out at the top of the flight, in world units per second.</summary>
    private const float MaxSilentSpeed = 2;

    /// <summary>Fade-out speed of the flight sound, as a fraction of full volume per second.</summary>
    private const float SoundFadeRate = 3;

    /// <summary>Minimum height above the launch position for the flight sound to fade out, in world units.</summary>
    private const float MinSilentHeight = 3;

    private readonly ArcArrowDamage charge;
    private readonly float damage, maxBonusDamage;
    private float launchHeight;
    private bool isSilent;

    public ArcArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : base(arrow)
    {
        damage = BaseDamage(parameters, bowDamage);
        maxBonusDamage = ((Arc)parameters.Other).DamageInc;
        charge = arrow.Object.Get<ArcArrowDamage>()!;
    }

    public override ArrowheadType Type => ArrowheadType.Arc;

    public override void OnLaunch()
    {
        charge.SetAim(Arrow.Owner.AimBlend);
        launchHeight = Arrow.GetPosition2D().Y;
        Arrow.Owner.Body.RaiseArrowDamageChanged(ArrowheadType.Arc);
    }

    public override void OnStep(float seconds)
    {
        if (Arrow.Id == 0) UpdateCharge();
        else UpdateFlightSound();
    }

    public override float GetMaxDamage(float headFactor) => (MathF.Ceiling(damage + maxBonusDamage) * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        SoundManager.PlaySound("ArcArrowHit", info.Point);
        if (info.Type != HitSurfaceType.Weak) ShowCracks(info.Point);
        return receiver.TakeHit(new Damage(MathF.Ceiling(damage + charge.Fill * maxBonusDamage)), CreateDamageData(info, DamageKind.Heavy), Arrow, null);
    }

    /// <summary>Updates the arrow's bonus damage to match the archer's current aim.</summary>
    private void UpdateCharge()
    {
        float before = charge.Fill;
        charge.SetAim(Arrow.Owner.IsAiming ? Arrow.Owner.AimBlend : 0);
        if (charge.Fill != before) Arrow.Owner.Body.RaiseArrowDamageChanged(ArrowheadType.Arc);
    }

    /// <summary>Fades out the flight sound at the top of the flight and starts it again when the arrow falls.</summary>
    private void UpdateFlightSound()
    {
        float verticalSpeed = Arrow.GetVelocity().Y * MathUtils.TrajectoryTimeScale;
        if (verticalSpeed < -MaxSilentSpeed && isSilent)
        {
            isSilent = false;
            Arrow.PlayFlightSound();
        }
        else if (MathF.Abs(verticalSpeed) < MaxSilentSpeed && Arrow.GetPosition2D().Y > launchHeight + MinSilentHeight && !isSilent)
        {
            isSilent = true;
            Arrow.FadeFlightSound(SoundFadeRate);
        }
    }

    /// <summary>Shows cracks in the ground below a hit.</summary>
    private static void ShowCracks(Vector2 hitPoint)
    {
        var above = hitPoint + new Vector2(0, 0.1f);
        var below = hitPoint - new Vector2(0, MaxGroundDistance);
        if (!Stage.Current.Physics.LineCast(above, below, 1 << GameLayers.Geometry, out var ground)) return;

        var (left, right) = GroundExtent.Find(ground.Point, CrackReach);
        TimedDrawing.Show(
            ground.Point.To_XYz(0), CrackTime,
            (paper, progress) => Impact.Quake(paper, default, progress, left * Style.WorldUnit, right * Style.WorldUnit), order: 1);
        VisualParticle.SpawnToward(PoolController.I.Dust, ground.Point, ground.Normal);
    }
}
