using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Behaviour of the vampire arrow: restores health to the shooter if it hits an archer. Otherwise, its head turns into a bat that flies
/// back and bites the shooter.
/// </summary>
public sealed class VampireArrowhead : Arrowhead
{
    private const float DrainTime = 1.2f;

    private readonly Vampire vampire;
    private readonly float damage, drain;
    private bool hasActed;

    public VampireArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams parameters) : base(arrow)
    {
        vampire = (Vampire)parameters.Other;
        damage = BaseDamage(parameters, bowDamage);
        drain = vampire.GetDrain(damage);
    }

    /// <summary>Whether the most recently shot vampire arrow has hit a shield.</summary>
    public static bool HasHitShield { get; private set; }

    public override ArrowheadType Type => ArrowheadType.Vampire;

    public override float MaxHealing => drain;

    public override void OnLaunch() => HasHitShield = false;

    public override void OnDeflected() => SendBat(Arrow.GetPosition2D(), 1);

    public override void OnOutOfBounds(Vector2 direction, float speed) => SendBat(Arrow.GetPosition2D(), speed);

    public override float GetMaxDamage(float headFactor) => (damage * headFactor).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        HasHitShield |= info.Layer == GameLayers.Shield;
        ShowHit(info);
        if (info.Type == HitSurfaceType.Soft)
            return receiver.TakeHit(default, CreateDamageData(info, DamageKind.Vampire), Arrow, null);

        if (ArrowheadParams.IsTargetTypeAllowed(info.Layer, receiver, vampire.VampirismAllowedTargetTypes))
        {
            HealShooter(info.Point);
        }
        else
        {
            SendBat(info.Point, info.Speed);
        }

        return receiver.TakeHit(new Damage(damage), CreateDamageData(info, DamageKind.Vampire), Arrow, null);
    }

    private void HealShooter(Vector2 hitPoint)
    {
        hasActed = true;
        var shooter = Arrow.Owner;
        shooter.Notifier.RestoreHealth(drain);
        var shooterOffset = (shooter.Body.Stuff.Hips.Position.XY() - hitPoint).ToCanvas();
        TimedDrawing.Show(hitPoint.To_XYz(0), DrainTime, (paper, progress) => Impact.Drain(paper, default, shooterOffset, progress, shooter.Team), order: 1);
    }

    /// <summary>Sends a bat back to the shooter, unless the arrow has already sent one or restored health.</summary>
    private void SendBat(Vector2 from, float force)
    {
        if (hasActed) return;
        hasActed = true;
        Arrow.Object.Get<ArrowView>()!.Pieces = Look.Arrow.ShaftPieces;
        VampireBat.Send(from, Arrow.Owner, drain, force, Random);
    }
}
