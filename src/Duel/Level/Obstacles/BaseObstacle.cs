using System.Collections;
using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Base class for nearly all obstacles. An obstacle has the same <see cref="Id"/> on both clients, because both build the same level.
/// </summary>
public abstract class BaseObstacle : Script, IObstacle
{
    /// <summary>Multiplier applied to the speed that is passed to <see cref="MoveTo"/>.</summary>
    private const float SpeedFactor = 2.5f;

    private Random? random;

    public uint Id { get; set; }

    /// <summary>The spot that holds and moves the obstacle, or null if the obstacle isn't on a spot.</summary>
    public SpotController? Spot { get; set; }

    /// <summary>
    /// State that affects the rest of the battle, or null if the obstacle is out of play. <see cref="BattleStateDump"/> uses it to check
    /// that both clients agree.
    /// </summary>
    public virtual object? State => Spot is null ? null : Get<ObstacleDestroyLogic>()?.HealthLeft ?? 1;

    /// <summary>
    /// Random number generator that produces the same sequence on both clients. Don't use it before the round's seed is known, which may be
    /// after the level has been built.
    /// </summary>
    public Random Random => random ??= RoundController.I.CreateRandom(Id);

    public virtual BitMask AcceptedDamageKinds => new(true);

    public virtual bool DestroysArrow => false;

    public virtual bool StopsArrow => true;

    public virtual HitSurfaceType Surface => HitSurfaceType.Resistant;

    public virtual HitTargetType? TargetType => null;

    Transform IObstacle.Transform => Transform;

    public virtual IObstacleDamageReceiver DamageReceiver => this;

    /// <summary>Hit box that forwards all hits to this obstacle.</summary>
    protected MediatorDamageReceiver HitBox { get; private set; } = null!;

    public abstract float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect);

    public virtual void OnArrowHit(ArrowController arrow) { }

    /// <summary>Sets whether raycasts pass through the obstacle.</summary>
    public virtual void SetIgnoreRaycast(bool on) => HitBox.SetIgnoreRaycast(on);

    /// <summary>
    /// Returns the initial state to send to the opponent's client before the first turn, or null if there is nothing to send.
    /// </summary>
    public virtual byte[]? GetStartData() => null;

    /// <summary>Applies the initial state from the opponent's client.</summary>
    /// <param name="data">Result of <see cref="GetStartData"/> on the opponent's client.</param>
    public virtual void SetStartData(byte[]? data) { }

    /// <summary>Handles a message from the same obstacle on the opponent's client.</summary>
    public virtual void OnMessage(string name, byte[]? data) { }

    /// <summary>Coroutine that detaches the obstacle from its parent and moves it to a target, which may itself be moving.</summary>
    /// <param name="target">The object to follow until the obstacle reaches it.</param>
    /// <param name="speed">Speed in world units per second, before it is multiplied by <see cref="SpeedFactor"/>.</param>
    /// <param name="onEnd">Called when the obstacle has reached the target.</param>
    public IEnumerator MoveTo(Transform target, float speed, Action onEnd)
    {
        Transform.Free();
        while (true)
        {
            float step = speed * SpeedFactor * Time.Delta;
            var delta = target.Position - Transform.Position;
            if (delta.XY().Length() <= step) break;
            Transform.Position += Vector3.Normalize(delta) * step;
            yield return null;
        }

        Transform.Position = target.Position;
        onEnd();
    }

    /// <summary>Detaches the obstacle from its spot, for example when it starts to fall. Doesn't destroy the obstacle.</summary>
    protected void LeaveSpot()
    {
        Transform.Free();
        if (Spot is { IsDestroyed: false, IsRunning: true }) Spot.OnObstacleDestroyed();
        Spot = null;
    }

    /// <summary>Returns the object whose collider is used as the hit box. By default, this is the obstacle's own object.</summary>
    protected virtual SceneObject CreateHitBox() => Object;

    protected override void OnCreated()
    {
        ObstaclesController.I.AddObstacle(this);
        HitBox = CreateHitBox().Add<MediatorDamageReceiver>();
        HitBox.Init(this);
    }

    protected override void OnDestroyed()
    {
        if (!ObstaclesController.Exists) return;
        ObstaclesController.I.IgnoreRaycastChanged -= SetIgnoreRaycast;
        ObstaclesController.I.RemoveObstacle(Id);
        if (Spot is { IsDestroyed: false, IsRunning: true }) Spot.OnObstacleDestroyed();
    }
}
