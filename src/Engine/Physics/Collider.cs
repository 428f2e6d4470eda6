using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// A shape for collisions and raycasts. Its size and offset are in the object's local space, so the collider moves, rotates, scales and
/// mirrors with the object. It always lies at z = 0, and uses the object's <see cref="SceneObject.Layer"/>.
/// </summary>
/// <remarks>
/// A collider becomes part of a dynamic <see cref="Body"/> on its object or an ancestor. While the body is dynamic, moving the collider
/// relative to it may have no effect.
/// </remarks>
public abstract class Collider : Component
{
    /// <summary>
    /// Thickness of boxes and polygons along the z axis. Large enough that overlapping shapes are always pushed apart in the xy plane.
    /// </summary>
    private protected const float Depth = 4;

    /// <summary>Minimum size of a shape, in world units. A shape can't be completely flat.</summary>
    private protected const float MinSize = 0.001f;

    private bool isTrigger;

    /// <summary>Static rigid body that holds the shape while the collider isn't part of a dynamic <see cref="Body"/>.</summary>
    private RigidBody? staticBody;

    /// <summary>Last known pose of the shape in the world. Not used while the collider is part of a dynamic body.</summary>
    private PlanePose currentPose;

    /// <summary>Rotation and bounding box of a query-only collider. Null until a query needs them.</summary>
    private (JQuaternion Turn, JBoundingBox Box)? cachedBounds;

    /// <summary>
    /// Whether bodies pass through this collider. Components are still notified when another collider enters or leaves it, and raycasts
    /// still hit it.
    /// </summary>
    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            isTrigger = value;
            if (IsRunning) Stage.Physics.RemoveObsoleteContacts();
        }
    }

    /// <summary>The nearest enabled body on this object or its ancestors, or null.</summary>
    public Body? Body => IsRunning ? Stage.Physics.FindBody(Object) : null;

    /// <summary>Axis-aligned bounding box in world space.</summary>
    public Area Bounds
    {
        get
        {
            var pose = GetCurrentPose();
            Shape.CalculateBoundingBox(pose.Orientation, pose.Position3D, out var box);
            return Area.Between(new(box.Min.X, box.Min.Y), new(box.Max.X, box.Max.Y));
        }
    }

    /// <summary>The collider's shape, without its world pose.</summary>
    internal abstract RigidBodyShape Shape { get; }

    /// <summary>
    /// The shape that represents this collider in the physics world, or null. In a body with several colliders, this is <see cref="Shape"/>
    /// with an offset.
    /// </summary>
    internal RigidBodyShape? AttachedShape { get; set; }

    /// <summary>
    /// Whether only raycasts and overlap queries can find this collider, because its layer collides with nothing. It isn't in the physics
    /// world, and only queries update its position.
    /// </summary>
    internal bool IsQueryOnly { get; private set; }

    /// <summary>The dynamic body that this collider is part of, or null.</summary>
    internal Body? AttachedBody { get; private set; }

    /// <summary>The dynamic or kinematic body that this collider belonged to at the last sync, or null.</summary>
    internal Body? SyncedBody { get; private set; }

    /// <summary>Version of the object's transform at the last sync, or -1 to force a new sync.</summary>
    internal int SyncedVersion { get; set; }

    /// <summary>The object's layer when physics last checked for layer changes.</summary>
    internal int SyncedLayer { get; set; }

    /// <summary>
    /// Returns the point of this collider that is closest to a world position, or that position itself if it lies inside.
    /// </summary>
    public Vector2 ClosestPoint(Vector2 point)
    {
        var pose = GetCurrentPose();
        var at = new JVector(point.X, point.Y, 0);
        bool isOutside = NarrowPhase.Distance(
            SupportPrimitives.CreatePoint(), Shape, JQuaternion.Identity, pose.Orientation, at, pose.Position3D, out _, out var nearest, out _, out _);
        return isOutside ? new(nearest.X, nearest.Y) : point;
    }

    /// <summary>Resizes the shape to match the object's world matrix, and returns the shape's pose in the world.</summary>
    internal abstract PlanePose FitShape(in Matrix4x4 world, out bool resized);

    /// <summary>Approximate area of the shape, which determines its share of the body's mass.</summary>
    internal abstract float SurfaceArea { get; }

    /// <summary>Moment of inertia per kilogram: the mean square distance from the centre, in square metres.</summary>
    internal float InertiaPerMass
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
        RemoveFromWorld();
        SyncedBody = null;
    }

    /// <summary>Whether the bounding box of this query-only collider overlaps that of a query.</summary>
    internal bool BoundsOverlap(in JBoundingBox queryBounds)
    {
        cachedBounds ??= ComputeBounds();
        var box = cachedBounds.Value.Box;
        return box.Min.X <= queryBounds.Max.X && box.Max.X >= queryBounds.Min.X && box.Min.Y <= queryBounds.Max.Y && box.Max.Y >= queryBounds.Min.Y;
    }

    /// <summary>
    /// Casts a ray against this query-only collider, in the same way as the physics world does. Call <see cref="BoundsOverlap"/> first.
    /// </summary>
    internal bool RayCast(in JVector start, in JVector delta, out JVector normal, out float fraction)
    {
        var rotation = cachedBounds!.Value.Turn;
        var localStart = JVector.ConjugatedTransform(start - currentPose.Position3D, rotation);
        var localDelta = JVector.ConjugatedTransform(delta, rotation);
        bool isHit = Shape.LocalRayCast(localStart, localDelta, out normal, out fraction);
        JVector.Transform(normal, rotation, out normal);
        return isHit;
    }

    /// <summary>Whether this query-only collider overlaps a shape. Call <see cref="BoundsOverlap"/> first.</summary>
    internal bool Overlaps<T>(in T shape, in JQuaternion rotation, in JVector position) where T : ISupportMappable =>
        NarrowPhase.Overlap(shape, Shape, rotation, cachedBounds!.Value.Turn, position, currentPose.Position3D);

    /// <summary>Moves the collider to its object's position, or attaches it to the dynamic body that it now belongs to.</summary>
    internal void Sync()
    {
        SyncedVersion = Transform.Version;
        if (!Transform.WorldMatrix.IsFinite())
            throw new InvalidOperationException($"{Object.Path} has an invalid position: {Transform.Position}.");

        SyncedBody = Stage.Physics.FindBody(Object);
        var dynamicBody = SyncedBody is { IsKinematic: false } ? SyncedBody : null;
        if (dynamicBody is not null && dynamicBody == AttachedBody)
        {
            if (dynamicBody.IsInSync) dynamicBody.Invalidate(); // the collider was moved relative to the body
            return;
        }

        if (dynamicBody is null && Stage.Physics.GetCollisionMask(Object.Layer) == 0)
        {
            BecomeQueryOnly();
            return;
        }

        if (dynamicBody is not null || staticBody is null)
        {
            RemoveFromWorld();
            if (dynamicBody is null) AddStaticBody();
            else AttachTo(dynamicBody);
            return;
        }

        var pose = FitShape(Transform.WorldMatrix, out bool resized);
        if (AttachedShape != Shape) ReplaceShape();
        if (resized || pose != currentPose) SetPose(pose);
    }

    /// <summary>Requests an update of the shape before the next step or query. Called when a size or an offset changes.</summary>
    private protected void OnShapeChanged()
    {
        if (!IsRunning) return;
        SyncedVersion = -1;
        AttachedBody?.Invalidate();
        Stage.Physics.RequestSync();
    }

    /// <summary>Returns the current pose of the shape in world space.</summary>
    private PlanePose GetCurrentPose()
    {
        if (IsRunning) Stage.Physics.SyncAll();             // FitShape reports a new size only once, and the physics world must not miss it
        return FitShape(Transform.WorldMatrix, out _);
    }

    private void AttachTo(Body dynamicBody)
    {
        AttachedBody = dynamicBody;
        dynamicBody.Colliders.Add(this);
        dynamicBody.Invalidate();
    }

    private void BecomeQueryOnly()
    {
        if (!IsQueryOnly)
        {
            RemoveFromWorld();
            IsQueryOnly = true;
            Stage.Physics.QueryOnlyColliders.Add(this);
        }
        currentPose = FitShape(Transform.WorldMatrix, out _);
        cachedBounds = null;
    }

    private (JQuaternion, JBoundingBox) ComputeBounds()
    {
        var rotation = currentPose.Orientation;
        Shape.CalculateBoundingBox(rotation, currentPose.Position3D, out var box);
        return (rotation, box);
    }

    private void AddStaticBody()
    {
        var pose = FitShape(Transform.WorldMatrix, out _);
        staticBody = Stage.Physics.World.CreateRigidBody();
        staticBody.Tag = this;
        staticBody.MotionType = MotionType.Static;
        staticBody.Friction = Body.DefaultFriction;
        SetPose(pose);
        ReplaceShape();
    }

    private void ReplaceShape()
    {
        RemoveShape();
        staticBody!.AddShape(AttachedShape = Shape, MassInertiaUpdateMode.Preserve);
        WakeNeighbours();
    }

    private void RemoveShape()
    {
        WakeNeighbours();
        AttachedShape?.RigidBody?.RemoveShape(AttachedShape, MassInertiaUpdateMode.Preserve);
        AttachedShape = null;
    }

    private void SetPose(in PlanePose pose)
    {
        currentPose = pose;
        WakeNeighbours();
        staticBody!.Data.Position = pose.Position3D;        // takes effect when Orientation is set in the next line
        staticBody.Orientation = pose.Orientation;
        if (staticBody.Contacts.Count > 0) Stage.Physics.KeepAwake();
        WakeNeighbours();
    }

    /// <summary>Makes the next step check the sleeping bodies near this collider, because they may have lost their support.</summary>
    private void WakeNeighbours()
    {
        if (AttachedShape is not null) Stage.Physics.WakeNeighbours(SyncedLayer, AttachedShape.WorldBoundingBox);
    }

    private void RemoveFromWorld()
    {
        RemoveShape();
        if (AttachedBody is not null)
        {
            AttachedBody.Colliders.Remove(this);
            AttachedBody.Invalidate();
            AttachedBody = null;
        }
        if (staticBody is not null)
        {
            Stage.Physics.World.Remove(staticBody);
            staticBody = null;
        }
        if (IsQueryOnly) Stage.Physics.QueryOnlyColliders.Remove(this);
        IsQueryOnly = false;
    }
}
