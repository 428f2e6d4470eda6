using System.Collections;
using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>What nearly all obstacles have in common. Two games that build the same level give each the same <see cref="Id"/>.</summary>
public abstract class BaseObstacle : Script, IObstacle
{
    /// <summary>Every way of <see cref="MoveTo"/> is this much faster than its speed says.</summary>
    private const float SpeedFactor = 2.5f;

    private Random? random;

    public uint Id { get; set; }

    /// <summary>What carries it, if anything does.</summary>
    public SpotController? Spot { get; set; }

    /// <summary>What counts of it for the rest of the battle, for <see cref="BattleStateDump"/>; nothing once it is out of play.</summary>
    public virtual object? State => Spot is null ? null : Get<ObstacleDestroyLogic>()?.Left ?? 1;

    /// <summary>For what both players' games have to draw alike. Not before the round has its seed, which may come after the level was built.</summary>
    public Random Random => random ??= RoundController.I.CreateRandom(Id);

    public virtual BitMask AcceptedDamageKinds => new(true);

    public virtual bool DestroysArrow => false;

    public virtual bool StopsArrow => true;

    public virtual HitSurfaceType Surface => HitSurfaceType.Resistant;

    public virtual HitTargetType? TargetType => null;

    Transform IObstacle.Transform => Transform;

    public virtual IObstacleDamageReceiver DamageReceiver => this;

    /// <summary>Where it can be hit.</summary>
    protected MediatorDamageReceiver HitBox { get; private set; } = null!;

    public abstract float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect);

    public virtual void OnArrowHit(ArrowController arrow) { }

    /// <summary>Whether lines pass through it for a while.</summary>
    public virtual void SetIgnoreRaycast(bool on) => HitBox.SetIgnoreRaycast(on);

    /// <summary>What the other player's game has to know of it before the first turn; nothing for most.</summary>
    public virtual byte[]? GetStartData() => null;

    /// <param name="data">What <see cref="GetStartData"/> has given in the other player's game.</param>
    public virtual void SetStartData(byte[]? data) { }

    /// <summary>A word from the same obstacle in the other player's game.</summary>
    public virtual void OnMessage(string name, byte[]? data) { }

    /// <summary>Takes it off what carries it and moves it to another object, wherever that goes.</summary>
    public IEnumerator MoveTo(Transform target, float speed, Action onEnd)
    {
        Transform.Free();
        while (true)
        {
            float step = speed * SpeedFactor * Time.Delta;
            var way = target.Position - Transform.Position;
            if (way.XY().Length() <= step) break;
            Transform.Position += Vector3.Normalize(way) * step;
            yield return null;
        }
        Transform.Position = target.Position;
        onEnd();
    }

    /// <summary>It falls, or somebody takes it along; its spot has lost it, though it may still be seen.</summary>
    protected void LeaveSpot()
    {
        Transform.Free();
        if (Spot is { IsDestroyed: false, IsRunning: true }) Spot.OnObstacleDestroyed();
        Spot = null;
    }

    /// <summary>The object that can be hit, with its collider. Its own, unless it says otherwise.</summary>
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
