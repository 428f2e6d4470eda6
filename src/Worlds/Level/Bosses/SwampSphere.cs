using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A sphere that flies towards an archer and affects them on arrival, unless an arrow bursts it first. Flies move out of its way, and the
/// turn waits for it.
/// </summary>
public sealed class SwampSphere : BaseObstacle
{
    /// <summary>Radius of the sphere, in canvas units.</summary>
    private const float Radius = 24;

    /// <summary>Distance within which flies move out of the way, in world units.</summary>
    private const float PushRadius = 1.5f;

    private IArcherStatModifier modifier = null!;
    private Archer target = null!;

    /// <summary>Returns the sphere's position on its path at a progress from 0 to 1.</summary>
    private Func<float, Vector2> way = null!;

    /// <summary>Unit vector that points to the right of the flight path, seen in the direction of flight.</summary>
    private Vector2 side;

    /// <summary>Speed as a fraction of the whole path per second.</summary>
    private float speed;

    /// <summary>Progress of the flight, from 0 to 1.</summary>
    private float flown;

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

    /// <summary>Makes the sphere fly to an archer in an arc.</summary>
    /// <param name="does">Effect on the archer when the sphere arrives.</param>
    /// <param name="archer">The archer to fly to.</param>
    /// <param name="flightSpeed">Speed as a fraction of the whole path per second.</param>
    /// <param name="height">
    /// How far the arc's control point is from the straight line, in world units. Positive values bend the path to the left, seen in the
    /// direction of flight.
    /// </param>
    public void LaunchArc(IArcherStatModifier does, Archer archer, float flightSpeed, float height)
    {
        var (start, end) = Launch(does, archer, flightSpeed);
        var control = (start + end) / 2 - side * height;
        way = t => MathUtils.GetBezierPoint2D(start, control, end, t);
    }

    /// <summary>Makes the sphere fly to an archer in waves, which become lower towards the end.</summary>
    /// <param name="does">Effect on the archer when the sphere arrives.</param>
    /// <param name="archer">The archer to fly to.</param>
    /// <param name="flightSpeed">Speed as a fraction of the whole path per second.</param>
    /// <param name="amplitude">Height of the waves at the start, in world units.</param>
    /// <param name="phaseSpeed">Speed of the waves, in radians per second.</param>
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

    /// <summary>Starts the flight and returns its start and end positions.</summary>
    private (Vector2 Start, Vector2 End) Launch(IArcherStatModifier does, Archer archer, float flightSpeed)
    {
        modifier = does;
        target = archer;
        speed = flightSpeed;
        isFlying = true;

        var start = Transform.Position.XY();
        var end = archer.Body.Stuff.Head.Position.XY();
        var there = end - start;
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

    /// <summary>Ends the flight, so that the turn no longer waits for the sphere.</summary>
    private void Land()
    {
        isFlying = false;
        ActorsCounter.Leave(this);
    }

    private void PushFlies()
    {
        var here = Transform.Position.XY();
        foreach (var near in Stage.Physics.OverlapCircle(here, PushRadius, new BitMask(GameLayers.Obstacle)))
        {
            if (near.Object.GetInParents<BaseObstacle>() is not IFly fly) continue;
            bool isOnRight = Vector2.Dot(side, fly.GetPosition2D() - here) > 0;
            fly.Push(isOnRight ? side : -side);
        }
    }

    private sealed class View : PaperDrawable
    {
        public required SwampSphere Sphere { get; init; }

        protected override void Draw(Paper paper)
        {
            // The sphere is drawn flying to the left.
            if (Sphere.target.Side == Side.Right) paper.Canvas.Scale(-1, 1);
            Look.Bosses.SwampSphere(paper, default, Radius, Time.Now);
        }
    }
}
