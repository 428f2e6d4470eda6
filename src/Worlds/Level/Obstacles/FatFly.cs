using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>
/// A fat fly that stops arrows. The first hit only pushes it aside, and the second one kills it. An explosion kills it immediately.
/// </summary>
public sealed class FatFly : BaseFly
{
    /// <summary>Radius of the body, in canvas units.</summary>
    private const float Radius = 62;

    /// <summary>Speed at which a hit pushes the fly aside, in world units per second.</summary>
    private const float KnockSpeed = 3;

    /// <summary>Strength of the impulse that the fatal hit gives the fly, in kg·m/s.</summary>
    private const float DeathImpulse = 4;

    /// <summary>Maximum random spin added to a dying fly in either direction, in radians per second.</summary>
    private const float MaxDeathSpin = 4;

    private bool isHurt, isDead;

    public override HitTargetType? TargetType => HitTargetType.FatFly;

    public override IObstacleDamageReceiver DamageReceiver => new DamageRelay(this);

    protected override bool IsFlying => !isDead;

    public static SceneObject Build(Transform? parent)
    {
        var fly = new SceneObject(nameof(FatFly), parent) { Layer = GameLayers.Obstacle };
        fly.Add(new CircleCollider { Radius = Radius * 0.96f / Style.WorldUnit, IsTrigger = true });
        fly.Add(new ObstacleDestroyLogic
        {
            MinHealth = 2,
            MaxHealth = 2,
            DamageValues = new Dictionary<DamageKind, int> { [DamageKind.Explosion] = 2 },
        });
        fly.Add<VisualReactor>();
        fly.Add(new View { Fly = fly.Add<FatFly>() });
        return fly;
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (isDead) return 0;
        SoundManager.PlaySound("FatFlyHit", Transform.Position);
        Get<VisualReactor>()!.React(data.Source);
        var force = data.ForceDirection;
        isHurt = true;
        if (Get<ObstacleDestroyLogic>()!.TakeDamage(data.Source)) Fall(force, new(data.HitPoint.X, data.HitPoint.Y));
        else FollowPath((force, KnockSpeed), (default, HoverSpeed));
        Get<View>()!.Eyes.LookAtShooter();
        return damage.Base;
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        if (!isDead || LevelController.I.Bounds.ExpandedBy(1).Contains(GetPosition2D())) return;
        LevelController.I.Background?.OnObjectLost(GetPosition2D());
        Object.SetActive(false);
        Object.Destroy();
    }

    private void Fall(Vector2 force, Vector2 point)
    {
        isDead = true;
        Collider.IsTrigger = false;
        LeaveSpot();
        Object.SetLayerRecursively(GameLayers.Bones);
        var body = Object.Add(new Body());
        body.AddImpulse(force * DeathImpulse, point);
        body.Spin += MaxDeathSpin * (2 * Random.NextSingle() - 1);
    }

    private sealed class View : PaperDrawable
    {
        public required FatFly Fly { get; init; }

        public FlyEyes Eyes { get; private set; } = null!;

        protected override void OnCreated() => Eyes = new(Transform);

        protected override void OnFrame() => Eyes.Step(Time.Delta);

        protected override void Draw(Paper paper) => Get<VisualReactor>()!.Draw(
            paper, static () => Shape.Disc(default, Radius),
            () => Flies.Fat(paper, default, Radius, Fly.isDead ? 0 : Time.WrappedNow, Eyes.Left, Fly.isHurt, Eyes.Right, Fly.isDead));
    }
}
