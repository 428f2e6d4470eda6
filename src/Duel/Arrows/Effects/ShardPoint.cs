using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// A small piece that flies on its own after something has burst, and hurts what it hits. Shields throw it back. It flies in steps of the clock, so that it
/// hits the same in both players' games; the turn waits for it. Its origin is its middle; it flies along its x axis.
/// </summary>
public abstract class ShardPoint : PaperDrawable
{
    private ArrowHitDetector detector = null!;
    private float damage;
    private DamageKind kind;
    private bool isFlying;

    /// <summary>Seconds since the launch.</summary>
    protected float Elapsed { get; private set; }

    protected Vector2 Place => Transform.Position.XY();

    /// <param name="amount">For what it hits.</param>
    /// <param name="source">Of what it is a piece.</param>
    protected void Launch(float amount, DamageKind source)
    {
        (damage, kind, Elapsed, isFlying) = (amount, source, 0, true);
        detector = new DefaultArrowHitDetector(Transform, Transform, Transform);
        detector.Prepare(armNow: true);
        ActorsCounter.I.Add(this);
    }

    protected sealed override void OnFixedStep()
    {
        if (!isFlying) return;
        Elapsed += Time.FixedDelta;
        var before = Place;
        Transform.Position = GetPlace().To_XYz(0);
        if (!RoundCamera.I.PlayRect.Contains(Place) || IsOver())
        {
            End();
            return;
        }
        if (detector.Check() == ArrowContact.Hit) Meet(detector.Contact, before);
        else if (Place != before) Point(Place - before);
    }

    /// <summary>Where it is now.</summary>
    protected abstract Vector2 GetPlace();

    /// <summary>It has flown long enough.</summary>
    protected virtual bool IsOver() => false;

    /// <summary>A shield has thrown it back.</summary>
    /// <param name="normal">Of the shield.</param>
    protected virtual void Bounce(Vector2 normal) { }

    protected virtual void OnHit(IDamageReceiver target, Vector2 direction, bool isHitBox) =>
        target.TakeHit(new(damage), new(Place.X, Place.Y, direction.X, direction.Y, 0, kind), null, null);

    /// <summary>Its flight is over, however it ended.</summary>
    protected virtual void Finish() { }

    protected override void OnDestroyed() => ActorsCounter.Leave(this);

    private void Meet(Hit contact, Vector2 before)
    {
        if (contact.IsLayer(GameLayers.Shield))
        {
            Bounce(contact.Normal);
            return;
        }
        var way = Place - before;
        if (ActorsCounter.Counts(this) && GameUtils.GetDamageTarget(contact) is { } target) OnHit(target, way == default ? default : Vector2.Normalize(way), contact.IsHitBox());
        End();
    }

    private void End()
    {
        isFlying = false;
        Finish();
        ActorsCounter.Leave(this);
        Object.Destroy();
    }

    private void Point(Vector2 way) => Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
}
