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

/// <summary>A small fly that arrows skewer and carry along. The fly slows the arrow down and remains where the arrow lands.</summary>
public sealed class SimpleFly : BaseFly, IPenetrable
{
    /// <summary>Half the length of the fly, in canvas units.</summary>
    private const float Size = 52;

    /// <summary>Radius of the collider, in canvas units.</summary>
    private const float Radius = 34;

    /// <summary>
    /// Largest speed loss of an arrow that skewers a fly, as a negative value in the unit of <see cref="ArrowController.GetSpeed"/>.
    /// </summary>
    private const float MinSpeedChange = -3;

    /// <summary>
    /// Smallest speed loss of an arrow that skewers a fly, as a negative value in the unit of <see cref="ArrowController.GetSpeed"/>.
    /// </summary>
    private const float MaxSpeedChange = -1;

    /// <summary>
    /// Minimum speed of an arrow after it has skewered a fly, in the same unit as <see cref="ArrowController.GetSpeed"/>.
    /// </summary>
    private const float MinSpeed = 1;

    /// <summary>Speed at which a skewered fly slides along the arrow, in world units per second.</summary>
    private const float SlideSpeed = 8;

    /// <summary>
    /// Position of a skewered fly relative to the arrow, or to the point of impact once the arrow has landed. Slightly to one side of the
    /// shaft, so the fly's eyes remain visible.
    /// </summary>
    private static readonly Vector3 skeweredOffset = new(-0.23f, 0.24f, 0);

    private float? speedChange;
    private ArrowController? skewerArrow;
    private bool isDead;

    /// <summary>Raised when an arrow has skewered a fly. The other flies then let arrows pass through until the shot is over.</summary>
    public static event Action? FlySkewered;

    public override bool StopsArrow => false;

    public override HitSurfaceType Surface => HitSurfaceType.Weak;

    public override HitTargetType? TargetType => HitTargetType.SimpleFly;

    public override IObstacleDamageReceiver DamageReceiver => new DamageRelay(this);

    protected override bool IsFlying => !isDead;

    /// <summary>
    /// Speed change of an arrow that skewers this fly, in the same unit as <see cref="ArrowController.GetSpeed"/>. Generated with a
    /// separate random number generator to be the same on both clients, because hovering advances the fly's own generator.
    /// </summary>
    private float SpeedChange => speedChange ??= float.Lerp(MinSpeedChange, MaxSpeedChange, RoundController.I.CreateRandom(Id).NextSingle());

    public static SceneObject Build(Transform? parent)
    {
        var fly = new SceneObject(nameof(SimpleFly), parent) { Layer = GameLayers.Obstacle };
        fly.Add(new CircleCollider { Radius = Radius / Style.WorldUnit, IsTrigger = true });
        fly.Add(new View { Fly = fly.Add<SimpleFly>() });
        return fly;
    }

    public override byte[] GetStartData() => SpeedChange.ToBytes();

    public override void SetStartData(byte[]? data)
    {
        if (data?.FromBytes<float>() is >= MinSpeedChange and <= MaxSpeedChange and var speed) speedChange = speed;
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (isDead) return damage.Base;
        isDead = true;
        Collider.Enabled = false;
        LeaveSpot();

        if (arrow is { ArrowLevel: { IsDestroyable: false, ThrustBehavior: not ThrustBehavior.Never } })
        {
            OnSkewered(arrow);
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
        var hitTransform = hit.Collider!.Transform;
        ApplyPenetration(hit.IsHitBox() ? hitTransform.Parent ?? hitTransform : hitTransform, hit.Point);
    }

    public void ApplyPenetration(Transform target, Vector2 point)
    {
        Transform.Position = point.To_XYz(0);
        Transform.LocalPosition += skeweredOffset;
        var support = skewerArrow?.Transform ?? target;     // if the target breaks, the fly falls with the arrow
        support.Attach(Transform);
        skewerArrow = null;
        Destroy();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(() => FlySkewered += AvoidArrow, () => FlySkewered -= AvoidArrow);
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        if (!skewerArrow.IsAlive() || Transform.Parent != skewerArrow.Transform) return;
        // The fly is skewered at the point of contact and then slides onto the shaft.
        Transform.LocalPosition = new(StepTowards(Transform.LocalPosition.XY(), skeweredOffset.XY(), SlideSpeed), 0);
    }

    /// <summary>Slows down the arrow that has skewered this fly, and notifies the other flies.</summary>
    private void OnSkewered(ArrowController arrow)
    {
        skewerArrow = arrow;
        var direction = arrow.Transform.Right;
        arrow.Relaunch(MathF.Atan2(direction.Y, direction.X), Math.Max(MinSpeed, arrow.GetSpeed() + SpeedChange));
        FlySkewered.Raise();
    }

    /// <summary>Lets arrows pass through this fly until the shot is over, so an arrow skewers only one fly.</summary>
    private void AvoidArrow()
    {
        if (isDead) return;
        Collider.Enabled = false;
        RunByCondition(static () => ActorsCounter.I.Count == 0, () => Collider.Enabled = !isDead);
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>Minimum speed at which the fly is drawn stretched, in world units per second.</summary>
        private const float MinStretchSpeed = 0.9f;

        /// <summary>Speed at which the fly reaches its maximum stretch, in world units per second.</summary>
        private const float FullStretchSpeed = 39;

        /// <summary>How long the fly takes to grow when it appears, in seconds.</summary>
        private const float GrowTime = 0.4f;

        /// <summary>Minimum and maximum duration of a nap, in seconds. The fly's eyes are half closed during a nap.</summary>
        private readonly Pair<float, float> napDuration = new(3, 5);

        /// <summary>Minimum and maximum time between the fly's naps, in seconds.</summary>
        private readonly Pair<float, float> timeBetweenNaps = new(5, 10);

        private FlyEyes eyes = null!;
        private Vector2 positionLastFrame;
        private Vector2 velocity;
        private float nextNapTime;
        private float wakeTime;

        /// <summary>Current size as a fraction of the full size.</summary>
        private float scale;

        public required SimpleFly Fly { get; init; }

        protected override void OnCreated()
        {
            eyes = new(Transform);
            positionLastFrame = Transform.Position.XY();
            nextNapTime = Time.Now + Rnd.Random(timeBetweenNaps);
        }

        protected override void OnFrame()
        {
            eyes.Step(Time.Delta);
            scale = Math.Min(1, scale + Time.Delta / GrowTime);
            if (Time.Delta > 0) velocity = (Transform.Position.XY() - positionLastFrame) / Time.Delta;
            positionLastFrame = Transform.Position.XY();
            if (Time.Now < nextNapTime) return;
            wakeTime = Time.Now + Rnd.Random(napDuration);
            nextNapTime = wakeTime + Rnd.Random(timeBetweenNaps);
        }

        protected override void Draw(Paper paper)
        {
            paper.Canvas.Scale(MathF.Max(0.01f, Ease.Out(scale)));
            if (!Fly.isDead) Stretch(paper.Canvas);
            float lid = Time.Now < wakeTime && MissileCounter.I.Count == 0 ? 0.42f : 0;
            Flies.Small(paper, default, Size, Time.WrappedNow, eyes.Left, Fly.isDead, lid);
        }

        private void Stretch(SKCanvas canvas)
        {
            float speed = velocity.Length();
            if (speed < MinStretchSpeed) return;
            float thickness = 1 - 0.9f * (speed / FullStretchSpeed).Saturate();
            float angle = -MathF.Atan2(velocity.Y, velocity.X).ToDegrees();
            canvas.RotateDegrees(angle);
            canvas.Scale(2 - thickness, thickness);
            canvas.RotateDegrees(-angle);
        }
    }
}
