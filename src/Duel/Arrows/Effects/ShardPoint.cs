using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// A small piece of something that has burst. It flies on its own, damages what it hits and bounces off shields. It moves in fixed updates,
/// so that it hits the same objects in both players' games. The turn waits for it.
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

    /// <summary>Returns the position for the current fixed update. Called exactly once per update.</summary>
    protected abstract Vector2 GetNextPosition();

    /// <summary>Whether the piece has reached the end of its flight.</summary>
    protected virtual bool IsOver() => false;

    /// <summary>Called when the piece has hit a shield, to change the direction of the flight.</summary>
    /// <param name="normal">Normal of the shield where it was hit.</param>
    protected virtual void Bounce(Vector2 normal) { }

    protected virtual void OnHit(IDamageReceiver target, Vector2 direction, bool isHitBox) =>

        target.TakeHit(new(damage), new(Position.X, Position.Y, direction.X, direction.Y, 0, kind), null, null);

    /// <summary>Called at the end of the flight, whether or not the piece has hit anything.</summary>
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
        if (ActorsCounter.MayDealDamage(this) && GameUtils.GetDamageTarget(contact) is { } target) OnHit(target, direction, contact.IsHitBox());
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
