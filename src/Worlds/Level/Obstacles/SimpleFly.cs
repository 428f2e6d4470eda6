using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Serialization;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>A small fly that an arrow skewers and carries along. The fly slows the arrow down and stays where the arrow lands.</summary>
public sealed class SimpleFly : BaseFly, IPenetrable
{
    /// <summary>Half the length of the fly, in canvas units.</summary>
    private const float Size = 52;

    /// <summary>Radius of the collider, in canvas units.</summary>
    private const float Radius = 34;

    /// <summary>Strongest slowdown of an arrow, in the unit of <see cref="ArrowController.GetSpeed"/>.</summary>
    private const float MinReduceSpeed = -3;

    /// <summary>Weakest slowdown of an arrow, in the unit of <see cref="ArrowController.GetSpeed"/>.</summary>
    private const float MaxReduceSpeed = -1;

    /// <summary>Minimum speed of an arrow after it has skewered a fly, in the unit of <see cref="ArrowController.GetSpeed"/>.</summary>
    private const float MinSpeed = 1;

    /// <summary>Speed at which a skewered fly slides along the arrow, in world units per second.</summary>
    private const float SlideSpeed = 8;

    /// <summary>
    /// Offset of a skewered fly from the arrow, and from the point of impact once the arrow has landed. The fly is a little to one side of
    /// the shaft, so that its eyes remain visible.
    /// </summary>
    private static readonly Vector3 aside = new(-0.23f, 0.24f, 0);

    private float? reduceSpeed;
    private ArrowController? skewerArrow;
    private bool isDead;

    /// <summary>Raised when an arrow has skewered a fly. The other flies then avoid this arrow.</summary>
    public static event Action? FlySkewered;

    public override bool StopsArrow => false;

    public override HitSurfaceType Surface => HitSurfaceType.Weak;

    public override HitTargetType? TargetType => HitTargetType.SimpleFly;

    public override IObstacleDamageReceiver DamageReceiver => new DamageRelay(this);

    protected override bool IsFlying => !isDead;

    /// <summary>
    /// Change of an arrow's speed when it skewers this fly, in the unit of <see cref="ArrowController.GetSpeed"/>. The same in both
    /// players' games. Drawn from a new random generator, because hovering has already used some numbers of the fly's own generator.
    /// </summary>
    private float ReduceSpeed => reduceSpeed ??= float.Lerp(MinReduceSpeed, MaxReduceSpeed, RoundController.I.CreateRandom(Id).NextSingle());

    public static SceneObject Build(Transform? parent)
    {
        var fly = new SceneObject(nameof(SimpleFly), parent) { Layer = GameLayers.Obstacle };
        fly.Add(new CircleCollider { Radius = Radius / Style.Unit, IsTrigger = true });
        fly.Add(new View { Fly = fly.Add<SimpleFly>() });
        return fly;
    }

    public override byte[] GetStartData() => ReduceSpeed.ToBytes();

    public override void SetStartData(byte[]? data)
    {
        if (data?.FromBytes<float>() is >= MinReduceSpeed and <= MaxReduceSpeed and var speed) reduceSpeed = speed;
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (isDead) return damage.Base;
        isDead = true;
        Collider.Enabled = false;
        LeaveSpot();

        if (arrow is { ArrowLevel: { IsDestroyable: false, ThrustBehavior: not ThrustBehavior.Never } })
        {
            GoAlong(arrow);
        }
        else
        {
            VisualParticle.Spawn(PoolController.I.FlyRemains, Transform.Position);
            Object.Destroy();
        }
        return damage.Base;
    }

    public void OnPenetrated(Hit hit)
    {
        var met = hit.Collider!.Transform;
        ApplyPenetration(hit.IsHitBox() ? met.Parent ?? met : met, hit.Point);
    }

    public void ApplyPenetration(Transform target, Vector2 point)
    {
        Transform.Position = point.To_XYz(0);
        Transform.LocalPosition += aside;
        target.Attach(Transform);
        Destroy();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(() => FlySkewered += KeepOut, () => FlySkewered -= KeepOut);
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        if (!skewerArrow.IsAlive() || Transform.Parent != skewerArrow.Transform) return;
        // The fly is skewered at the point of contact and then slides onto the shaft.
        Transform.LocalPosition = new(Toward(Transform.LocalPosition.XY(), aside.XY(), SlideSpeed), 0);
    }

    /// <summary>Changes the speed of the arrow that has skewered this fly, and notifies the other flies.</summary>
    private void GoAlong(ArrowController arrow)
    {
        skewerArrow = arrow;
        var way = arrow.Transform.Right;
        arrow.Relaunch(MathF.Atan2(way.Y, way.X), Math.Max(MinSpeed, arrow.GetSpeed() + ReduceSpeed));
        FlySkewered.Raise();
    }

    /// <summary>Lets arrows pass through this fly until all movement has ended, so that an arrow skewers only one fly.</summary>
    private void KeepOut()
    {
        if (isDead) return;
        Collider.Enabled = false;
        RunByCondition(static () => ActorsCounter.I.Count == 0, () => Collider.Enabled = !isDead);
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>Minimum speed at which the fly is drawn stretched, in world units per second.</summary>
        private const float SlowestStretch = 0.9f;

        /// <summary>Speed at which the fly reaches its maximum stretch, in world units per second.</summary>
        private const float FullStretch = 39;

        /// <summary>Minimum and maximum duration of a nap, in seconds.</summary>
        private readonly Pair<float, float> naps = new(3, 5);

        /// <summary>Minimum and maximum time between two naps, in seconds.</summary>
        private readonly Pair<float, float> waking = new(5, 10);

        private FlyEyes eyes = null!;
        private Vector2 before;
        private Vector2 speed;
        private float nextNap;
        private float wakesAt;

        public required SimpleFly Fly { get; init; }

        protected override void OnCreated()
        {
            eyes = new(Transform);
            before = Transform.Position.XY();
            nextNap = Time.Now + Rnd.Random(waking);
        }

        protected override void OnFrame()
        {
            eyes.Step(Time.Delta);
            if (Time.Delta > 0) speed = (Transform.Position.XY() - before) / Time.Delta;
            before = Transform.Position.XY();
            if (Time.Now < nextNap) return;
            wakesAt = Time.Now + Rnd.Random(naps);
            nextNap = wakesAt + Rnd.Random(waking);
        }

        protected override void Draw(Paper paper)
        {
            if (!Fly.isDead) Stretch(paper.Canvas);
            float lid = Time.Now < wakesAt && MissileCounter.I.Count == 0 ? 0.42f : 0;
            Flies.Small(paper, default, Size, Time.Now, eyes.Left, Fly.isDead, lid);
        }

        private void Stretch(SKCanvas canvas)
        {
            float pace = speed.Length();
            if (pace < SlowestStretch) return;
            float narrow = 1 - 0.9f * (pace / FullStretch).Saturate();
            float angle = -MathF.Atan2(speed.Y, speed.X).ToDegrees();
            canvas.RotateDegrees(angle);
            canvas.Scale(2 - narrow, narrow);
            canvas.RotateDegrees(-angle);
        }
    }
}
