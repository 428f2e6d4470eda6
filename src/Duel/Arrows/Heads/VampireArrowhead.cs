using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Restores health to the shooter if it hits an archer. Otherwise, the arrowhead turns into a bat that flies back and bites the shooter.
/// </summary>
public sealed class VampireArrowhead : Arrowhead
{
    private const float DrainTime = 1.2f;

    private readonly Vampire vampire;
    private readonly float damage, drain;
    private bool isSated;

    public VampireArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : base(arrow)
    {
        vampire = (Vampire)numbers.Other;
        damage = BaseDamage(numbers, bowDamage);
        drain = vampire.GetDrain(damage);
    }

    /// <summary>Whether the last vampire arrow has hit a shield.</summary>
    public static bool HasHitShield { get; private set; }

    public override ArrowheadType Type => ArrowheadType.Vampire;

    public override float MaxHealing => drain;

    public override void OnLaunch() => HasHitShield = false;

    public override void OnDeflected() => TurnBack(Arrow.GetPosition2D(), 1);

    public override void OnOutOfBounds(Vector2 direction, float speed) => TurnBack(Arrow.GetPosition2D(), speed);

    public override float GetMaxDamage(float head) => (damage * head).Round();

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        HasHitShield |= info.Layer == GameLayers.Shield;
        ShowHit(info);
        if (info.Type == HitSurfaceType.Soft)
            return receiver.TakeHit(default, Push(info, DamageKind.Vampire), Arrow, null);

        if (ArrowheadParams.IsTargetTypeAllowed(info.Layer, receiver, vampire.VampirismAllowedTargetTypes))
        {
            Feed(info.Point);
        }
        else
        {
            TurnBack(info.Point, info.Speed);
        }

        return receiver.TakeHit(new Damage(damage), Push(info, DamageKind.Vampire), Arrow, null);
    }

    private void Feed(Vector2 at)
    {
        isSated = true;
        var shooter = Arrow.Owner;
        shooter.Notifier.RestoreHealth(drain);
        var way = (shooter.Body.Stuff.Hips.Position.XY() - at).OnCanvas();
        VisitorView.Show(at.To_XYz(0), DrainTime, (paper, part) => Impact.Drain(paper, default, way, part, shooter.Team), order: 1);
    }

    /// <summary>Sends a bat back to the shooter, unless the arrow has already done so or has restored health.</summary>
    private void TurnBack(Vector2 from, float force)
    {
        if (isSated) return;
        isSated = true;
        Arrow.Object.Get<ArrowView>()!.Pieces = Look.Arrow.Stick;
        VampireBat.Send(from, Arrow.Owner, drain, force, Random);
    }
}
