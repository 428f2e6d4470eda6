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

/// <summary>An arrow skewers it and takes it along, which slows the arrow down. Where that lands, the fly stays too.</summary>
public sealed class SimpleFly : BaseFly, IPenetrable
{
    /// <summary>In canvas units: half its length, and its body.</summary>
    private const float Size = 52, Radius = 34;

    /// <summary>What it changes the speed of its arrow by.</summary>
    private const float MinReduceSpeed = -3, MaxReduceSpeed = -1;

    /// <summary>An arrow never gets slower than this by it.</summary>
    private const float MinSpeed = 1;

    private const float SlideSpeed = 8;

    /// <summary>From the shaft that has run it through, so that one sees its eyes; and behind the place where the arrow lands.</summary>
    private static readonly Vector3 aside = new(-0.23f, 0.24f, 0);

    private float? reduceSpeed;
    private ArrowController? skewerArrow;
    private bool isDead;

    /// <summary>One of them has been skewered; the others keep out of that arrow's way.</summary>
    public static event Action? FlySkewered;

    public override bool StopsArrow => false;

    public override HitSurfaceType Surface => HitSurfaceType.Weak;

    public override HitTargetType? TargetType => HitTargetType.SimpleFly;

    public override IObstacleDamageReceiver DamageReceiver => new DamageRelay(this);

    protected override bool IsFlying => !isDead;

    /// <summary>How much faster or slower an arrow leaves it, the same in both players' games. Not from its own row of numbers, of which it has used up some by hovering.</summary>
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
        if (arrow is { ArrowLevel: { IsDestroyable: false, ThrustBehavior: not ThrustBehavior.Never } }) GoAlong(arrow);
        else
        {
            VisualParticle.Spawn(PoolController.I.FlyRemains, Transform.Position);
            Object.Destroy();
        }
        return damage.Base;
    }

    public void OnPenetrated(Hit hit) => ApplyPenetration(hit.IsHitBox() ? hit.Collider!.Transform.Parent ?? hit.Collider.Transform : hit.Collider!.Transform, hit.Point);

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
        // It was run through where the point has met it, and slides onto the shaft.
        Transform.LocalPosition = new(Toward(Transform.LocalPosition.XY(), aside.XY(), SlideSpeed), 0);
    }

    private void GoAlong(ArrowController arrow)
    {
        skewerArrow = arrow;
        var way = arrow.Transform.Right;
        arrow.Relaunch(MathF.Atan2(way.Y, way.X), Math.Max(MinSpeed, arrow.GetSpeed() + ReduceSpeed));
        FlySkewered.Raise();
    }

    /// <summary>Until all is still, so that one arrow takes only one fly along.</summary>
    private void KeepOut()
    {
        if (isDead) return;
        Collider.Enabled = false;
        RunByCondition(static () => ActorsCounter.I.Count == 0, () => Collider.Enabled = !isDead);
    }

    private sealed class View : PaperDrawable
    {
        /// <summary>Units in a second: above the first it is drawn out along its way, the more so up to the second.</summary>
        private const float SlowestStretch = 0.9f, FullStretch = 39;

        private readonly Pair<float, float> naps = new(3, 5), waking = new(5, 10);
        private FlyEyes eyes = null!;
        private Vector2 before, speed;
        private float nextNap, wakesAt;

        public required SimpleFly Fly { get; init; }

        protected override void OnCreated()
        {
            (eyes, before) = (new(Transform), Transform.Position.XY());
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
            float narrow = 1 - 0.9f * (pace / FullStretch).Saturate(), angle = -MathF.Atan2(speed.Y, speed.X).ToDegrees();
            canvas.RotateDegrees(angle);
            canvas.Scale(2 - narrow, narrow);
            canvas.RotateDegrees(-angle);
        }
    }
}
