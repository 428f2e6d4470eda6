using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;
using Morvek.Common.Pool;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Variants of birds, which only differ in appearance and collider shape. The launch height determines the variant.</summary>
public enum BirdKind { Dropper, Exploder }

/// <summary>
/// A bird that crosses the sky and falls when it is hit. If it falls on an archer, it damages them and passes on status effects such as
/// fire. On the ground, it lies still for a while and then sinks out of view.
/// </summary>
public sealed class Bird : Script, IObstacle, IPoolable, ICollisionReceiver
{
    /// <summary>Half the length of a bird, in canvas units.</summary>
    private const float HalfLength = 64;

    /// <summary>
    /// Maximum force of a hit on a bird, along each axis. Half of the force is added to the bird's velocity, in world units per second.
    /// </summary>
    private const float MaxForce = 10;

    /// <summary>Damage that a falling bird does to an archer, as a fraction of the archer's full health.</summary>
    public const float DamageRate = 0.08f;

    /// <summary>Spin of a bird after a hit, in radians per second.</summary>
    private const float Spin = 3;

    /// <summary>Upward speed of a bird bouncing off an archer, shield or obstacle, in world units per second.</summary>
    private const float Rebound = 3;

    /// <summary>Maximum time that a falling bird delays the next turn, in seconds.</summary>
    private const float MaxTurnDelay = 6;

    /// <summary>How long a bird still delays the next turn after it has hit an archer or the ground, in seconds.</summary>
    private const float ImpactTurnDelay = 1;

    /// <summary>How long a bird lies still before it starts to sink, in seconds.</summary>
    private const float BuryDelay = 4;

    /// <summary>How long a bird takes to sink into the ground, in seconds.</summary>
    private const float BuryTime = 8;

    /// <summary>How far a bird sinks into the ground, in world units.</summary>
    private const float BuryDepth = 2;

    /// <summary>How far behind an archer a bird can fall and still delay the next turn, in world units.</summary>
    private const float TurnDelayMargin = 3;

    /// <summary>Offset added to a bird's ID to get the ID of its hit box. Lower IDs are used for other hit boxes.</summary>
    private const uint FirstReceiverId = 1 << 16;

    /// <summary>Layers that a falling bird can hit.</summary>
    private static readonly int targetLayers = new BitMask(GameLayers.ExplHitBox, GameLayers.Shield, GameLayers.Obstacle);

    private Body body = null!;
    private BirdState state;

    /// <summary>Status effect of the most recent hit, such as fire. Passed on to an archer that the bird falls on.</summary>
    private PostEffect? storedEffect;

    /// <summary>Kind of damage that made the bird fall. Determines whether the bird smokes or sparks on the ground.</summary>
    private DamageKind fallCause;

    private Routine? delayedRelease;
    private Area bounds;

    /// <summary>Horizontal movement per fixed step, in world units. Negative values move the bird to the left.</summary>
    private float stepX;

    private bool isCountedAsActor;

    /// <summary>Whether the opponent's client made the bird fall. If so, that client also reports any damage done by the bird.</summary>
    private bool isDroppedRemotely;

    private enum BirdState
    {
        Flying = 0,
        Dropped = 1,

        /// <summary>The bird is still falling, but can no longer hurt anyone.</summary>
        Gone = 2,
        Landed = 3,
    }

    public required BirdKind Kind { get; init; }

    public uint Id
    {
        get;
        set
        {
            field = value;
            DamageReceiverController.I.Renumber(Get<MediatorDamageReceiver>()!, FirstReceiverId + value);
        }
    }

    public BitMask AcceptedDamageKinds { get; } = new(true);

    public bool DestroysArrow => false;

    public bool StopsArrow => true;

    public HitSurfaceType Surface => HitSurfaceType.Resistant;

    public HitTargetType? TargetType => HitTargetType.HighFlyingBird;

    /// <summary>Whether the bird has hit an archer, an obstacle or the ground, and can no longer hurt anyone.</summary>
    public bool IsHarmless => state is BirdState.Gone or BirdState.Landed;

    Transform IObstacle.Transform => Transform;

    public IObstacleDamageReceiver DamageReceiver => new Relay(this);

    /// <summary>
    /// Whether the bird can currently hurt archers. Always false if the opponent's client made it fall, because that client then reports
    /// the damage, even in a later turn.
    /// </summary>
    private bool CanHurt => state == BirdState.Dropped && !isDroppedRemotely && RoundController.I.AllowsGameEvents;

    public static Bird Create(BirdKind kind, Transform parent)
    {
        const float unit = HalfLength / Style.WorldUnit;
        var birdObject = new SceneObject($"{kind}", parent) { Layer = GameLayers.BirdAndRT };
        birdObject.Add<Collider>(kind == BirdKind.Dropper
            ? new CapsuleCollider { Start = new(-0.5f * unit, 0), End = new(0.5f * unit, 0), Radius = 0.34f * unit }
            : new CircleCollider { Radius = 0.72f * unit });
        birdObject.Add<VisualReactor>();
        var bird = birdObject.Add(new Bird { Kind = kind });
        birdObject.Add(new View { Bird = bird });
        return bird;
    }

    /// <summary>Pushes and spins the body of a bird that has been hit.</summary>
    public static void Knock(Body body, DamageData hit)
    {
        var push = Vector2.Clamp(hit.ForceVector, new(-MaxForce), new(MaxForce));
        body.AddImpulse(push * body.Mass / 2);
        body.Spin = push.X < 0 ? Spin : -Spin;
    }

    /// <summary>Moves the bird to its start position and sets its flight direction and speed.</summary>
    /// <param name="side">Side from which the bird comes.</param>
    /// <param name="speed">Speed in thousandths of a world unit per fixed step.</param>
    /// <param name="position">Start position, in world units.</param>
    public void Launch(Side side, float speed, Vector2 position)
    {
        stepX = (side == Side.Left ? speed : -speed) / 1000;
        Transform.Position = (position + new Vector2(stepX, 0)).To_XYz(0);
        Get<View>()!.FacesRight = side == Side.Left;
    }

    /// <summary>
    /// Applies a hit without telling the opponent's client. Use <see cref="DamageReceiver"/> for hits that originate on this client.
    /// </summary>
    public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (state == BirdState.Gone) return damage.Base;
        storedEffect = effect;

        if (data.Source == DamageKind.Explosion)
        {
            SoundManager.PlaySound("BirdHit", Transform.Position);
            Explode();
        }
        else if (state == BirdState.Flying)
        {
            fallCause = data.Source;
            Get<VisualReactor>()!.React(data.Source);
            if (data.Source is DamageKind.Fire or DamageKind.Vampire) RoundCamera.I.Behavior.FollowTarget(Transform);
            else if (arrow is null) RoundCamera.I.Behavior.ShowFalling(Transform);
            Drop();
            Knock(body, data);
        }
        return damage.Base;
    }

    public void OnArrowHit(ArrowController arrow)
    {
        if (state != BirdState.Flying) return;
        Drop();
        MsgRouter.Send(MsgCodeName.DropBird, Id);
    }

    /// <summary>Makes the bird fall. If it is between the archers or close to them, the next turn is delayed until it has landed.</summary>
    public void Drop()
    {
        if (state == BirdState.Flying) OpponentTurnBudget.Current?.ExpectFall(DamageRate, hasEffect: storedEffect is not null);
        HoldTurnIfBetweenArchers();
        SoundManager.PlaySound("BirdHit", Transform.Position);
        VisualParticle.Spawn(PoolController.I.Feathers, Transform.Position);

        state = BirdState.Dropped;
        isDroppedRemotely = RemoteOpponent.IsAuthoritative;
        body.IsKinematic = false;
        body.Velocity = new(stepX / Time.FixedDelta, 0);
    }

    /// <summary>Removes the bird in a burst of feathers.</summary>
    public void Explode()
    {
        VisualParticle.Spawn(PoolController.I.Feathers, Transform.Position);
        Leave();
    }

    public void Release() => Leave();

    public byte[] GetPosData()
    {
        var position = Transform.Position;
        return new Pos2D(position.X, position.Y).ToBytes();
    }

    public void SetPosData(byte[]? data)
    {
        if (data?.FromBytes<Pos2D>() is { } position && bounds.Contains(position)) MoveTo(position);
    }

    public void MoveTo(Pos2D position) => Transform.Position = ((Vector2)position).To_XYz(0);

    public void Reinit()
    {
        Object.SetActive(true);
        Object.Layer = GameLayers.BirdAndRT;
        state = BirdState.Flying;
        storedEffect = null;
        fallCause = default;
        body.IsKinematic = true;
        Get<Collider>()!.Enabled = true;
        Get<View>()!.SortingOrder = 0;
        Get<VisualReactor>()!.Ailments.Clear();
        Transform.Rotation = Quaternion.Identity;
        bounds = LevelController.I.Bounds.ExpandedBy(BirdsController.Margin);
    }

    public void CleanUp()
    {
        StopAllRoutines();
        StopHoldingTurn();
        foreach (var stuck in Transform.Children.ToArray()) stuck.Object.Destroy();
        Object.SetActive(false);
    }

    public bool IsExist() => this.IsAlive();

    /// <summary>Called when the bird has collided with the ground or another bird.</summary>
    public void OnBodyCollision(Contact contact)
    {
        int layer = contact.Other.Object.Layer;
        if (layer == GameLayers.Geometry) Land();
        else if (layer == GameLayers.BirdAndRT && CanHurt) Hurt(contact.Other);
    }

    protected override void OnCreated()
    {
        body = Object.Add(new Body { IsKinematic = true });
        Object.Add(new MediatorDamageReceiver { Id = FirstReceiverId }).Init(this);
        Listen(() => ObstaclesController.I.IgnoreRaycastChanged += SetIgnoreRaycast, () =>
        {
            if (ObstaclesController.Exists) ObstaclesController.I.IgnoreRaycastChanged -= SetIgnoreRaycast;
        });
    }

    protected override void OnDestroyed() => StopHoldingTurn();

    protected override void OnContact(Contact contact) => OnBodyCollision(contact);

    protected override void OnFixedStep()
    {
        if (state == BirdState.Flying && !ShotTimerController.IsAwaitingReplay) Transform.Position += new Vector3(stepX, 0, 0);
        if (!bounds.Contains(Transform.Position.XY()))
        {
            LevelController.I.Background?.OnObjectLost(Transform.Position.XY());
            Leave();
        }
        else if (state == BirdState.Dropped) HitTouchedTarget();
    }

    private void SetIgnoreRaycast(bool on) => Get<MediatorDamageReceiver>()!.SetIgnoreRaycast(on);

    /// <summary>
    /// Hits the archer or obstacle that the falling bird touches, if there is one. The bird then bounces off, even if it can't hurt anyone on
    /// this client. Searches for colliders that overlap the bird, because birds don't physically collide with hit boxes.
    /// </summary>
    private void HitTouchedTarget()
    {
        foreach (var other in Stage.Physics.OverlapCircle(Transform.Position.XY(), HalfLength * 0.7f / Style.WorldUnit, targetLayers))
        {
            if (other.Get<MediatorDamageReceiver>()?.Owner is IFly) continue;
            if (CanHurt && other.Object.Layer != GameLayers.Shield) Hurt(other);
            if (state != BirdState.Dropped) return;         // the bird has burst on impact

            ReleaseTurn(ImpactTurnDelay);
            state = BirdState.Gone;
            body.Velocity = new(body.Velocity.X / 2, Rebound);
            Get<View>()!.SortingOrder = -1;
            return;
        }
    }

    private void Hurt(Collider other)
    {
        if (GameUtils.GetDamageTarget(other) is not { } target) return;
        target.TakeHit(new(DamageRate), new(0, 0, 0, 0, 0, DamageKind.Bird), null, storedEffect);
        if (!target.DestroysArrow) return;
        Explode();
        MsgRouter.Send(MsgCodeName.ExplodeBird, Id);
    }

    private void Land()
    {
        if (state == BirdState.Landed) return;
        SoundManager.PlaySound("BirdHitGround", Transform.Position);
        Get<VisualReactor>()!.ReactToLanding(fallCause);
        if (state != BirdState.Gone) ReleaseTurn(ImpactTurnDelay);
        state = BirdState.Landed;
        StartRoutine(Bury());
    }

    private IEnumerator Bury()
    {
        for (float waited = 0; body.Velocity.Length() > 0.01f && waited < BuryDelay; waited += Time.Delta) yield return null;
        yield return Wait.Seconds(BuryDelay);

        body.IsKinematic = true;
        Get<Collider>()!.Enabled = false;
        Get<View>()!.SortingOrder = BackController.PlatformOrder - 1;
        foreach (var drawn in Object.GetAllInChildren<Drawable>()) drawn.SortingOrder = BackController.PlatformOrder - 1;

        var start = Transform.Position;
        for (float t = 0; t < 1; t += Time.Delta / BuryTime)
        {
            Transform.Position = start - new Vector3(0, BuryDepth * t, 0);
            yield return null;
        }
        Leave();
    }

    private void Leave()
    {
        if (!IsHarmless) state = BirdState.Gone;
        BirdsController.I.ReturnBird(this);
    }

    private void HoldTurnIfBetweenArchers()
    {
        float x = Transform.Position.X;
        if (isCountedAsActor || x < GetArcherX(Side.Left) - TurnDelayMargin || x > GetArcherX(Side.Right) + TurnDelayMargin)
            return;
        ActorsCounter.I.Add(this);
        isCountedAsActor = true;
        ReleaseTurn(MaxTurnDelay);

        static float GetArcherX(Side side) => RoundController.I.GetArcher(side, 0).Body.Position.X;
    }

    /// <summary>Stops delaying the next turn after the given time, in seconds. Replaces any previously scheduled time.</summary>
    private void ReleaseTurn(float delay)
    {
        delayedRelease?.Stop();
        if (isCountedAsActor) delayedRelease = StartRoutine(RunDelayedRoutine(delay, StopHoldingTurn));
    }

    private void StopHoldingTurn()
    {
        isCountedAsActor = false;
        ActorsCounter.RemoveIfPresent(this);
    }

    /// <summary>Applies hits that originate on this client, and reports them to the opponent's client.</summary>
    private sealed class Relay(Bird bird) : IObstacleDamageReceiver
    {
        public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
        {
            var position = bird.Transform.Position;
            float dealt = bird.TakeDamage(damage, data, arrow, effect);
            var hit = new OnDmgDoneToObstacleData(bird.Id, damage, data, arrow?.Id ?? 0, effect?.GetStuff() ?? default, effect?.GetSubData());
            MsgRouter.Send(MsgCodeName.OnDmgDoneToBird, new OnDmgDoneToBirdData(hit, new(position.X, position.Y)));
            return dealt;
        }

        public void OnArrowHit(ArrowController arrow) => bird.OnArrowHit(arrow);
    }

    private sealed class View : PaperDrawable
    {
        private static readonly SKPoint stone = new(0.1f * HalfLength, 0.68f * HalfLength);

        public required Bird Bird { get; init; }

        public bool FacesRight { get; set; }

        private bool IsHit => Bird.state != BirdState.Flying;

        protected override void Draw(Paper paper)
        {
            if (FacesRight) paper.Canvas.Scale(-1, 1);      // the drawings face left
            Get<VisualReactor>()!.Draw(paper, GetOutline, () =>
            {
                // A constant time freezes the wings of a bird that has been hit.
                if (Bird.Kind == BirdKind.Dropper)
                {
                    Look.Birds.Dropper(paper, default, HalfLength, IsHit ? 0.1f : Time.WrappedNow, isHit: IsHit);
                }
                else
                {
                    Look.Birds.Exploder(paper, default, HalfLength, IsHit ? 0.08f : Time.WrappedNow, IsHit);
                }
            });
        }

        /// <summary>Returns the outline of the bird, including the stone it may carry.</summary>
        private SKPath GetOutline() => Bird.Kind == BirdKind.Dropper
            ? Shape.Join(Shape.Disc(default, 0.8f * HalfLength, 0.36f * HalfLength), Shape.Disc(stone, 0.3f * HalfLength))
            : Shape.Disc(default, 0.74f * HalfLength, 0.7f * HalfLength);
    }
}
