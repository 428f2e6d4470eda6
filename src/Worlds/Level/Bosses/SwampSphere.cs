using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Flies at an archer and does something to him, unless an arrow bursts it before. Flies give way to it, and the turn waits for it.</summary>
public sealed class SwampSphere : BaseObstacle
{
    private const float Radius = 24, PushRadius = 1.5f;

    private IArcherStatModifier modifier = null!;
    private Archer target = null!;
    private Func<float, Vector2> way = null!;
    private Vector2 side;
    private float speed, flown;
    private bool isFlying;

    public override bool DestroysArrow => true;

    public static SwampSphere Create(Transform layout, Vector2 place)
    {
        var sphere = new SceneObject(nameof(SwampSphere), layout) { Layer = GameLayers.Obstacle };
        sphere.Transform.Position = place.To_XYz(0);
        sphere.Add(new CircleCollider { Radius = Radius / Style.Unit });
        sphere.Add<FixedStepInterpolation>();
        var made = sphere.Add<SwampSphere>();
        sphere.Add(new View { Sphere = made });
        return made;
    }

    /// <param name="does">When it arrives.</param>
    /// <param name="archer">At whom it flies.</param>
    /// <param name="flightSpeed">Part of the way in a second.</param>
    /// <param name="height">How far its way bends, to the left seen along it.</param>
    public void LaunchArc(IArcherStatModifier does, Archer archer, float flightSpeed, float height)
    {
        var (start, end) = Launch(does, archer, flightSpeed);
        var control = (start + end) / 2 - side * height;
        way = t => MathUtils.GetBezierPoint2D(start, control, end, t);
    }

    /// <inheritdoc cref="LaunchArc"/>
    /// <param name="does">When it arrives.</param>
    /// <param name="archer">At whom it flies.</param>
    /// <param name="flightSpeed">Part of the way in a second.</param>
    /// <param name="amplitude">Of its first wave; the last ones are low.</param>
    /// <param name="phaseSpeed">Radians in a second.</param>
    public void LaunchWave(IArcherStatModifier does, Archer archer, float flightSpeed, float amplitude, float phaseSpeed)
    {
        var (start, end) = Launch(does, archer, flightSpeed);
        way = t => Vector2.Lerp(start, end, t) + side * (MathF.Sin(phaseSpeed * t / speed) * amplitude * (1 - t));
    }

    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        Pop();
        return damage.Base;
    }

    public override void OnArrowHit(ArrowController arrow) => Pop();

    protected override void OnFixedStep()
    {
        if (!isFlying) return;
        flown = (flown + speed * Time.FixedDelta).Saturate();
        Transform.Position = way(flown).To_XYz(0);
        PushFlies();
        if (flown < 1) return;
        Pop();
        modifier.Apply(target);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Land();
    }

    private (Vector2 Start, Vector2 End) Launch(IArcherStatModifier does, Archer archer, float flightSpeed)
    {
        (modifier, target, speed, isFlying) = (does, archer, flightSpeed, true);
        Vector2 start = Transform.Position.XY(), end = archer.Body.Stuff.Head.Position.XY(), there = end - start;
        side = there == default ? default : Vector2.Normalize(new(there.Y, -there.X));
        ActorsCounter.I.Add(this);
        return (start, end);
    }

    private void Pop()
    {
        VisualParticle.Spawn(PoolController.I.Splinters, Transform.Position);
        Land();
        Object.Destroy();
    }

    private void Land()
    {
        isFlying = false;
        ActorsCounter.Leave(this);
    }

    private void PushFlies()
    {
        var here = Transform.Position.XY();
        foreach (var near in Stage.Physics.OverlapCircle(here, PushRadius, new BitMask(GameLayers.Obstacle)))
            if (near.Object.GetInParents<BaseObstacle>() is IFly fly) fly.Push(Vector2.Dot(side, fly.GetPosition2D() - here) > 0 ? side : -side);
    }

    private sealed class View : PaperDrawable
    {
        public required SwampSphere Sphere { get; init; }

        /// <summary>It looks to the left.</summary>
        protected override void Draw(Paper paper)
        {
            if (Sphere.target.Side == Side.Right) paper.Canvas.Scale(-1, 1);
            Look.Bosses.SwampSphere(paper, default, Radius, Time.Now);
        }
    }
}
