using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A projectile that flies towards an archer and damages or poisons them on impact. Arrows can burst it in flight. It scatters nearby
/// insects, and the turn doesn't end until it is gone.
/// </summary>
public sealed class SwampSphere : BaseObstacle
{
    /// <summary>Radius of the sphere, in canvas units.</summary>
    private const float Radius = 24;

    /// <summary>Distance from the sphere within which flies are pushed aside, in world units.</summary>
    private const float PushRadius = 1.5f;

    private IArcherStatModifier modifier = null!;
    private Archer target = null!;

    /// <summary>Maps flight progress, from 0 to 1, to the sphere's position in world space.</summary>
    private Func<float, Vector2> path = null!;

    /// <summary>Unit vector perpendicular to the line from the start to the target, pointing to its right.</summary>
    private Vector2 rightDirection;

    /// <summary>Flight speed, as a fraction of the path per second.</summary>
    private float speed;

    /// <summary>Flight progress, from 0 to 1.</summary>
    private float progress;

    private bool isFlying;

    public override bool DestroysArrow => true;

    public static SwampSphere Create(Transform layout, Vector2 position)
    {
        var sphere = new SceneObject(nameof(SwampSphere), layout) { Layer = GameLayers.Obstacle };
        sphere.Transform.Position = position.To_XYz(0);
        sphere.Add(new CircleCollider { Radius = Radius / Style.WorldUnit });
        sphere.Add<FixedStepInterpolation>();
        var made = sphere.Add<SwampSphere>();
        sphere.Add(new View { Sphere = made });
        return made;
    }

    /// <summary>Launches the sphere at an archer along an arc.</summary>
    /// <param name="modifierOnArrival">Effect applied to the archer when the sphere arrives.</param>
    /// <param name="archer">The archer to fly to.</param>
    /// <param name="flightSpeed">Flight speed, as a fraction of the path per second.</param>
    /// <param name="height">
    /// Distance of the arc's Bézier control point from the straight line to the archer, in world units. Positive values bend the path to
    /// the left of the flight direction.
    /// </param>
    public void LaunchArc(IArcherStatModifier modifierOnArrival, Archer archer, float flightSpeed, float height)
    {
        var (start, end) = Launch(modifierOnArrival, archer, flightSpeed);
        var control = (start + end) / 2 - rightDirection * height;
        path = t => MathUtils.GetBezierPoint2D(start, control, end, t);
    }

    /// <summary>Launches the sphere at an archer along a wavy path that flattens out towards the end.</summary>
    /// <param name="modifierOnArrival">Effect applied to the archer when the sphere arrives.</param>
    /// <param name="archer">The archer to fly to.</param>
    /// <param name="flightSpeed">Flight speed, as a fraction of the path per second.</param>
    /// <param name="amplitude">Initial amplitude of the waves, in world units.</param>
    /// <param name="phaseSpeed">Angular frequency of the waves, in radians per second.</param>
    public void LaunchWave(IArcherStatModifier modifierOnArrival, Archer archer, float flightSpeed, float amplitude, float phaseSpeed)
    {
        var (start, end) = Launch(modifierOnArrival, archer, flightSpeed);
        path = t => Vector2.Lerp(start, end, t) + rightDirection * (MathF.Sin(phaseSpeed * t / speed) * amplitude * (1 - t));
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
        progress = (progress + speed * Time.FixedDelta).Saturate();
        Transform.Position = path(progress).To_XYz(0);
        PushFlies();
        if (progress < 1) return;
        Pop();
        modifier.Apply(target);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        EndFlight();
    }

    /// <summary>
    /// Starts the flight and returns its start and end positions. The caller then sets the <see cref="path"/> between them.
    /// </summary>
    private (Vector2 Start, Vector2 End) Launch(IArcherStatModifier modifierOnArrival, Archer archer, float flightSpeed)
    {
        modifier = modifierOnArrival;
        target = archer;
        speed = flightSpeed;
        isFlying = true;

        var start = Transform.Position.XY();
        var end = archer.Body.Stuff.Head.Position.XY();
        var delta = end - start;
        rightDirection = delta == default ? default : Vector2.Normalize(new(delta.Y, -delta.X));
        ActorsCounter.I.Add(this);
        return (start, end);
    }

    private void Pop()
    {
        VisualParticle.SpawnToward(PoolController.I.Splinters, Transform.Position.XY(), new(target.Body.Facing, 0));
        EndFlight();
        Object.Destroy();
    }

    /// <summary>Ends the flight, so the turn no longer waits for the sphere.</summary>
    private void EndFlight()
    {
        isFlying = false;
        ActorsCounter.RemoveIfPresent(this);
    }

    private void PushFlies()
    {
        var position = Transform.Position.XY();
        foreach (var collider in Stage.Physics.OverlapCircle(position, PushRadius, new BitMask(GameLayers.Obstacle)))
        {
            if (collider.Object.GetInParents<BaseObstacle>() is not IFly fly) continue;
            bool isOnRight = Vector2.Dot(rightDirection, fly.GetPosition2D() - position) > 0;
            fly.Push(isOnRight ? rightDirection : -rightDirection);
        }
    }

    private sealed class View : PaperDrawable
    {
        public required SwampSphere Sphere { get; init; }

        protected override void Draw(Paper paper)
        {
            // The drawing shows the sphere flying to the left.
            if (Sphere.target.Side == Side.Right) paper.Canvas.Scale(-1, 1);
            Look.Bosses.SwampSphere(paper, default, Radius, Time.WrappedNow);
        }
    }
}
