using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// A shape that casts can hit and bodies can collide with. Sizes and offsets are in the object's local space, so the collider moves,
/// rotates, scales and mirrors with the object. It always lies at z = 0, and uses the object's <see cref="SceneObject.Layer"/>.
/// </summary>
/// <remarks>
/// A collider on or below a dynamic <see cref="Body"/> becomes part of the body. Moving the collider relative to the body may then have no
/// effect until the body is kinematic again.
/// </remarks>
public abstract class Collider : Component
{
    /// <summary>
    /// Thickness of boxes and polygons along the z axis. It is so large that overlapping shapes are always pushed apart within the plane of
    /// play.
    /// </summary>
    private protected const float Depth = 4;

    /// <summary>Minimum size of a shape, in world units. A shape can't be completely flat.</summary>
    private protected const float Thinnest = 0.001f;

    private bool isTrigger;

    /// <summary>Holds the shape while the collider isn't part of a dynamic body.</summary>
    private RigidBody? staticBody;

    /// <summary>Last known pose of the shape in the world. Not used while the collider is part of a dynamic body.</summary>
    private PlanePose placed;

    /// <summary>Rotation and bounding box of a query-only collider. Null until a query needs them.</summary>
    private (JQuaternion Turn, JBoundingBox Box)? spread;

    /// <summary>
    /// Whether bodies pass through this collider. Components are notified when something enters or leaves it. Casts still hit it.
    /// </summary>
    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            isTrigger = value;
            if (IsRunning) Stage.Physics.ForgetTouches();
        }
    }

    /// <summary>The nearest enabled body on this object or its ancestors, or null.</summary>
    public Body? Body => IsRunning ? Stage.Physics.BodyOf(Object) : null;

    /// <summary>Axis-aligned bounding box in the world.</summary>
    public Area Bounds
    {
        get
        {
            var pose = Locate();
            Shape.CalculateBoundingBox(pose.Turn, pose.Place, out var box);
            return Area.Between(new(box.Min.X, box.Min.Y), new(box.Max.X, box.Max.Y));
        }
    }

    /// <summary>The collider's shape, without its pose in the world.</summary>
    internal abstract RigidBodyShape Shape { get; }

    /// <summary>
    /// The shape that represents this collider in the physics world, or null. In a body with several colliders, this is <see cref="Shape"/>
    /// with an offset.
    /// </summary>
    internal RigidBodyShape? InWorld { get; set; }

    /// <summary>
    /// Whether only casts and overlap queries can find this collider, because its layer collides with nothing. It isn't in the physics
    /// world, and only queries update its position.
    /// </summary>
    internal bool IsTarget { get; private set; }

    /// <summary>The dynamic body that this collider is part of, or null.</summary>
    internal Body? Carrier { get; private set; }

    /// <summary>The dynamic or kinematic body that this collider belonged to at the last sync, or null.</summary>
    internal Body? SeenBody { get; private set; }

    /// <summary>Version of the object's transform at the last sync, or -1 to force a new sync.</summary>
    internal int SeenVersion { get; set; }

    /// <summary>The object's layer when physics last checked for layer changes.</summary>
    internal int SeenLayer { get; set; }

    /// <summary>
    /// Returns the point of this collider that is closest to a point in the world. Returns the given point if it lies inside.
    /// </summary>
    public Vector2 ClosestPoint(Vector2 point)
    {
        var pose = Locate();
        var at = new JVector(point.X, point.Y, 0);
        bool isOutside = NarrowPhase.Distance(
            SupportPrimitives.CreatePoint(), Shape, JQuaternion.Identity, pose.Turn, at, pose.Place, out _, out var nearest, out _, out _);
        return isOutside ? new(nearest.X, nearest.Y) : point;
    }

    /// <summary>Adapts the size of the shape to the object's world matrix, and returns the shape's pose in the world.</summary>
    internal abstract PlanePose Fit(in Matrix4x4 world, out bool resized);

    /// <summary>Approximate area of the shape, which determines its share of the body's mass.</summary>
    internal abstract float Surface { get; }

    /// <summary>Moment of inertia per kilogram: the mean square distance from the centre, in square metres.</summary>
    internal float Reach
    {
        get
        {
            Shape.CalculateMassInertia(out var inertia, out _, out float mass);
            return inertia.M33 / mass;
        }
    }

    protected internal override void OnEnabled() => Stage.Physics.Add(this);

    protected internal override void OnDisabled()
    {
        Stage.Physics.Remove(this);
        LeaveWorld();
        SeenBody = null;
    }

    /// <summary>Whether the bounding box of this query-only collider overlaps the area of a query.</summary>
    internal bool IsNear(in JBoundingBox asked)
    {
        spread ??= Spread();
        var box = spread.Value.Box;
        return box.Min.X <= asked.Max.X && box.Max.X >= asked.Min.X && box.Min.Y <= asked.Max.Y && box.Max.Y >= asked.Min.Y;
    }

    /// <summary>
    /// Intersects a line with this query-only collider, in the same way as the physics world. Call <see cref="IsNear"/> first.
    /// </summary>
    internal bool IsMet(in JVector start, in JVector way, out JVector normal, out float part)
    {
        var turn = spread!.Value.Turn;
        var localStart = JVector.ConjugatedTransform(start - placed.Place, turn);
        var localWay = JVector.ConjugatedTransform(way, turn);
        bool met = Shape.LocalRayCast(localStart, localWay, out normal, out part);
        JVector.Transform(normal, turn, out normal);
        return met;
    }

    /// <summary>Whether this query-only collider overlaps a shape. Call <see cref="IsNear"/> first.</summary>
    internal bool IsTouched<T>(in T shape, in JQuaternion turn, in JVector place) where T : ISupportMappable =>
        NarrowPhase.Overlap(shape, Shape, turn, spread!.Value.Turn, place, placed.Place);

    /// <summary>Moves the collider to its object, or attaches it to the dynamic body that it now belongs to.</summary>
    internal void Follow()
    {
        SeenVersion = Transform.Version;
        if (!Transform.World.IsFinite())
            throw new InvalidOperationException($"{Object.Path} has an invalid position: {Transform.Position}.");

        SeenBody = Stage.Physics.BodyOf(Object);
        var carrier = SeenBody is { IsKinematic: false } ? SeenBody : null;
        if (carrier is not null && carrier == Carrier)
        {
            if (carrier.StandsWhereSeen) carrier.Reassemble();      // the collider was moved relative to the body
            return;
        }

        if (carrier is null && Stage.Physics.MaskOf(Object.Layer) == 0)
        {
            BecomeTarget();
            return;
        }

        if (carrier is not null || staticBody is null)
        {
            LeaveWorld();
            if (carrier is null) AddStaticBody();
            else AttachTo(carrier);
            return;
        }

        var pose = Fit(Transform.World, out bool resized);
        if (InWorld != Shape) ChangeShape();
        if (resized || pose != placed) Place(pose);
    }

    /// <summary>Updates the shape before the next step or query. Called when a size or an offset changes.</summary>
    private protected void Refit()
    {
        if (!IsRunning) return;
        SeenVersion = -1;
        Carrier?.Reassemble();
        Stage.Physics.Touch();
    }

    /// <summary>Returns the current pose of the shape in the world.</summary>
    private PlanePose Locate()
    {
        if (IsRunning) Stage.Physics.Follow();              // FitShape reports a new size only once, and the physics world must not miss it
        return Fit(Transform.World, out _);
    }

    private void AttachTo(Body carrier)
    {
        Carrier = carrier;
        carrier.Parts.Add(this);
        carrier.Reassemble();
    }

    private void BecomeTarget()
    {
        if (!IsTarget)
        {
            LeaveWorld();
            IsTarget = true;
            Stage.Physics.Targets.Add(this);
        }
        placed = Fit(Transform.World, out _);
        spread = null;
    }

    private (JQuaternion, JBoundingBox) Spread()
    {
        var turn = placed.Turn;
        Shape.CalculateBoundingBox(turn, placed.Place, out var box);
        return (turn, box);
    }

    private void AddStaticBody()
    {
        var pose = Fit(Transform.World, out _);
        staticBody = Stage.Physics.World.CreateRigidBody();
        staticBody.Tag = this;
        staticBody.MotionType = MotionType.Static;
        staticBody.Friction = Body.DefaultFriction;
        Place(pose);
        ChangeShape();
    }

    private void ChangeShape()
    {
        RemoveShape();
        staticBody!.AddShape(InWorld = Shape, MassInertiaUpdateMode.Preserve);
        WakeNeighbours();
    }

    private void RemoveShape()
    {
        WakeNeighbours();
        InWorld?.RigidBody?.RemoveShape(InWorld, MassInertiaUpdateMode.Preserve);
        InWorld = null;
    }

    private void Place(in PlanePose pose)
    {
        placed = pose;
        WakeNeighbours();
        staticBody!.Data.Position = pose.Place;                          // takes effect when Orientation is set in the next line
        staticBody.Orientation = pose.Turn;
        if (staticBody.Contacts.Count > 0) Stage.Physics.KeepAwake();
        WakeNeighbours();
    }

    /// <summary>Makes the next step check the sleeping bodies near this collider, because they may have lost their support.</summary>
    private void WakeNeighbours()
    {
        if (InWorld is not null) Stage.Physics.WakeNeighbours(SeenLayer, InWorld.WorldBoundingBox);
    }

    private void LeaveWorld()
    {
        RemoveShape();
        if (Carrier is not null)
        {
            Carrier.Parts.Remove(this);
            Carrier.Reassemble();
            Carrier = null;
        }
        if (staticBody is not null)
        {
            Stage.Physics.World.Remove(staticBody);
            staticBody = null;
        }
        if (IsTarget) Stage.Physics.Targets.Remove(this);
        IsTarget = false;
    }
}
