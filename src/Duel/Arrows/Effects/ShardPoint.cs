using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Base class for small projectiles, such as shard arrow needles. A projectile damages the first object it hits, but isn't stopped by
/// shields. It moves in fixed steps, so both clients calculate the same hits. The next turn waits until the projectile is gone.
/// </summary>
public abstract class ShardPoint : PaperDrawable
{
    private ArrowHitDetector detector = null!;
    private float damage;
    private DamageKind kind;
    private bool isFlying;

    /// <summary>Time since the launch, in seconds.</summary>
    protected float Elapsed { get; private set; }

    protected Vector2 Position => Transform.Position.XY();

    /// <summary>Starts the flight from the current position.</summary>
    /// <param name="amount">Damage to the target.</param>
    /// <param name="source">Kind of damage.</param>
    protected void Launch(float amount, DamageKind source)
    {
        damage = amount;
        kind = source;
        Elapsed = 0;
        isFlying = true;
        detector = new DefaultArrowHitDetector(Transform, Transform, Transform);
        detector.Prepare(armNow: true);
        ActorsCounter.I.Add(this);
    }

    protected sealed override void OnFixedStep()
    {
        if (!isFlying) return;

        Elapsed += Time.FixedDelta;
        var previousPosition = Position;
        Transform.Position = GetNextPosition().To_XYz(0);
        if (!RoundCamera.I.PlayRect.Contains(Position) || IsOver())
        {
            End();
            return;
        }

        if (detector.Check() == ArrowContact.Hit) HandleHit(detector.Contact, previousPosition);
        else if (Position != previousPosition) PointTowards(Position - previousPosition);
    }

    /// <summary>Returns the projectile's position for the current fixed step. Called exactly once per step.</summary>
    protected abstract Vector2 GetNextPosition();

    /// <summary>Returns whether the projectile's flight ends now, even without a hit.</summary>
    protected virtual bool IsOver() => false;

    /// <summary>Called when the projectile hits a shield. Override this to make it bounce off. Otherwise, it flies through.</summary>
    /// <param name="normal">Surface normal of the shield at the point of impact.</param>
    protected virtual void Bounce(Vector2 normal) { }

    protected virtual void OnHit(IDamageReceiver target, Vector2 direction, bool isHitBox) =>
        target.TakeHit(new(damage), new(Position.X, Position.Y, direction.X, direction.Y, 0, kind), null, null);

    /// <summary>Called when the projectile's flight ends, even if it hasn't hit anything.</summary>
    protected virtual void Finish() { }

    protected override void OnDestroyed() => ActorsCounter.RemoveIfPresent(this);

    private void HandleHit(Hit contact, Vector2 previousPosition)
    {
        if (contact.IsLayer(GameLayers.Shield))
        {
            Bounce(contact.Normal);
            return;
        }

        var movement = Position - previousPosition;
        var direction = movement == default ? default : Vector2.Normalize(movement);
        if (ActorsCounter.MayDealDamage(this) && GameUtils.GetDamageTarget(contact) is { } target)
            OnHit(target, direction, contact.IsHitBox());
        End();
    }

    private void End()
    {
        isFlying = false;
        Finish();
        ActorsCounter.RemoveIfPresent(this);
        Object.Destroy();
    }

    private void PointTowards(Vector2 direction) =>
        Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(direction.Y, direction.X));
}
