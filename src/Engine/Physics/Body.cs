using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Makes an object fall, tumble and collide, using the colliders on the object and its descendants. A kinematic body follows its object
/// instead. Units are metres, kilograms, seconds and radians. Moving a parent object doesn't move a dynamic body.
/// </summary>
public sealed class Body : Component
{
    internal const float DefaultFriction = 0.6f;

    /// <summary>Maximum speed, in metres per second. Faster bodies would pass through thin floors and tear their joints apart.</summary>
    private const float MaxSpeed = 20;

    /// <summary>Maximum angular velocity, in radians per second.</summary>
    private const float MaxSpin = 25;

    /// <summary>
    /// Maximum distance, in metres, that a kinematic body moves smoothly in one step. Beyond that, it teleports to avoid flinging attached
    /// bodies away.
    /// </summary>
    private const float TeleportDistance = 1;

    private bool isKinematic, hasGravity = true;
    private float mass = 1, inertia = 1, friction = DefaultFriction, bounce, drag = 0.002f, spinDrag = 0.02f, spin;
    private Vector2 velocity;

    /// <summary>Whether the shapes, mass and pose of the rigid body are up to date.</summary>
    private bool isUpToDate;

    /// <summary>Last known pose of the rigid body. Its position is the centre of mass.</summary>
    private PlanePose currentPose;

    /// <summary>Position of the object relative to the centre of mass, in the rigid body's local space.</summary>
    private Vector2 objectOffset;

    /// <summary>The object's local rotation when the rigid body's angle is zero.</summary>
    private Quaternion objectRotation;

    // The object's local transform at the last sync.
    private Vector3 syncedPosition, syncedScale;
    private Quaternion syncedRotation;
    private int syncedVersion;

    private FixedStepInterpolation interpolation = null!;

    /// <summary>Whether the body follows its object instead of being simulated. Making a body kinematic stops it.</summary>
    public bool IsKinematic
    {
        get => isKinematic;
        set
        {
            if (isKinematic == value) return;
            isKinematic = value;
            (velocity, spin) = (default, 0);
            if (Rigid is null) return;
            ApplySettings();
            Invalidate();
            Stage.Physics.ResyncColliders();
        }
    }

    /// <summary>Total mass in kilograms, distributed over the colliders by area.</summary>
    public float Mass { get => mass; set { mass = value; Invalidate(); } }

    public bool HasGravity { get => hasGravity; set { hasGravity = value; ApplySettings(); } }

    /// <summary>Friction coefficient. 0 is frictionless.</summary>
    public float Friction { get => friction; set { friction = value; ApplySettings(); } }

    /// <summary>Bounciness, from 0 (doesn't bounce) to 1 (bounces back to the original height).</summary>
    public float Bounce { get => bounce; set { bounce = value; ApplySettings(); } }

    /// <summary>Linear damping, as the fraction of the velocity that is lost per physics step.</summary>
    public float Drag { get => drag; set { drag = value; ApplySettings(); } }

    /// <summary>Angular damping, as the fraction of the spin that is lost per physics step.</summary>
    public float SpinDrag { get => spinDrag; set { spinDrag = value; ApplySettings(); } }

    /// <summary>Velocity of the centre of mass, in metres per second. Always zero for a kinematic body.</summary>
    public Vector2 Velocity
    {
        get => IsDynamic ? new(Rigid.Velocity.X, Rigid.Velocity.Y) : velocity;
        set
        {
            if (isKinematic) return;
            velocity = value;
            if (IsDynamic) SetMotion(value, Spin);
        }
    }

    /// <summary>Angular velocity, in radians per second anticlockwise. Always zero for a kinematic body.</summary>
    public float Spin
    {
        get => IsDynamic ? Rigid.AngularVelocity.Z : spin;
        set
        {
            if (isKinematic) return;
            spin = value;
            if (IsDynamic) SetMotion(Velocity, value);
        }
    }

    /// <summary>Whether the body has come to rest. Physics ignores a sleeping body until something touches or pushes it.</summary>
    public bool IsAsleep => IsDynamic && !Rigid.IsActive;

    internal RigidBody? Rigid { get; private set; }

    /// <summary>The colliders attached to this body. Empty while the body is kinematic.</summary>
    internal List<Collider> Colliders { get; } = [];

    /// <summary>
    /// Identifies the ragdoll that this body belongs to, or null. Bodies of the same ragdoll don't collide with each other.
    /// </summary>
    internal object? Ragdoll { get; set; }

    /// <summary>Whether the object's transform is unchanged since the last sync.</summary>
    internal bool IsInSync => syncedVersion == Transform.Version;

    [MemberNotNullWhen(true, nameof(Rigid))]
    private bool IsDynamic => Rigid is not null && !isKinematic;

    /// <summary>Applies an impulse at the centre of mass, in kg·m/s. Does nothing if the body is kinematic or disabled.</summary>
    public void AddImpulse(Vector2 impulse)
    {
        if (IsDynamic) SetMotion(Velocity + impulse / mass, Spin);
    }

    /// <summary>Applies an impulse, in kg·m/s, at a point in world space. This can also change the spin.</summary>
    public void AddImpulse(Vector2 impulse, Vector2 point)
    {
        if (!IsDynamic) return;
        Stage.Physics.SyncAll();                            // the centre of mass may have changed since the last step
        var lever = point - PlanePose.Of(Rigid.Position, Rigid.Orientation).Position;
        SetMotion(Velocity + impulse / mass, Spin + (lever.X * impulse.Y - lever.Y * impulse.X) / inertia);
    }

    /// <summary>Applies an angular impulse, in kg·m²/s. Positive values turn the body anticlockwise.</summary>
    public void AddSpinImpulse(float impulse)
    {
        if (!IsDynamic) return;
        Stage.Physics.SyncAll();
        SetMotion(Velocity, Spin + impulse / inertia);
    }

    protected internal override void OnEnabled()
    {
        Rigid = Stage.Physics.World.CreateRigidBody();
        Rigid.Tag = this;
        Rigid.AllowedMotion = MotionAxes.PlaneXY;
        isUpToDate = false;
        interpolation = Object.GetOrAdd<FixedStepInterpolation>();
        ApplySettings();
        if (!isKinematic) SetMotion(velocity, spin);
        Stage.Physics.Add(this);
    }

    protected internal override void OnDisabled()
    {
        Stage.Physics.Remove(this);
        Rigid!.ClearShapes(MassInertiaUpdateMode.Preserve);  // the colliders will attach them to another body
        Stage.Physics.World.Remove(Rigid);
        Rigid = null;
        (velocity, spin) = (default, 0);
    }

    /// <summary>Marks the shapes and the mass as outdated. They are updated before the next step or query.</summary>
    internal void Invalidate()
    {
        isUpToDate = false;
        if (Rigid is not null) Stage.Physics.RequestSync();
    }

    /// <summary>Updates the rigid body if its colliders have changed or, for a dynamic body, if its object has been moved.</summary>
    internal void Sync()
    {
        if (isUpToDate && (isKinematic || IsInSync)) return;
        if (isUpToDate && IsObjectUnmoved) syncedVersion = Transform.Version;
        else Rebuild();
    }

    /// <summary>
    /// Returns this body's collider whose shape has one of the given IDs. For a contact, pass the shape IDs of both sides.
    /// </summary>
    internal Collider FindCollider(ulong shapeId, ulong otherShapeId = 0)
    {
        foreach (var collider in Colliders)
            if (collider.AttachedShape is { } attachedShape && (attachedShape.ShapeId == shapeId || attachedShape.ShapeId == otherShapeId))
                return collider;
        throw new InvalidOperationException($"{Object.Path} has no collider with the shape ID {shapeId}.");
    }

    /// <summary>
    /// Prepares the body for a physics step. Moves a kinematic body towards its object, and limits the speed of a dynamic one.
    /// </summary>
    internal void BeforeStep(float seconds)
    {
        if (isKinematic)
        {
            FollowObject(seconds);
            return;
        }

        float speed = Velocity.Length();
        if (speed > MaxSpeed) Rigid!.Velocity *= MaxSpeed / speed;
        if (MathF.Abs(Spin) > MaxSpin) Rigid!.AngularVelocity = new JVector(0, 0, MathF.CopySign(MaxSpin, Spin));
    }

    /// <summary>Moves the object to the body's new pose after a physics step. Returns false if the object didn't need to move.</summary>
    internal bool MoveObject()
    {
        var pose = PlanePose.Of(Rigid!.Position, Rigid.Orientation);

        bool isUnchanged = pose == currentPose && IsInSync;
        currentPose = pose;
        if (isKinematic || isUnchanged) return false;
        Transform.LocalRotation = GetParentSpaceRotation(pose.Angle) * objectRotation;
        Transform.Position = new(pose.ToWorld(objectOffset), Transform.Position.Z);
        RememberTransform();
        return true;
    }

    private void SetMotion(Vector2 newVelocity, float newSpin)
    {
        if (!float.IsFinite(newVelocity.X + newVelocity.Y + newSpin))
            throw new ArgumentException($"{Object.Path} can't have the velocity {newVelocity} and the spin {newSpin}. Both must be finite.");

        Rigid!.Velocity = new JVector(newVelocity.X, newVelocity.Y, 0);
        Rigid.AngularVelocity = new JVector(0, 0, newSpin);
        Stage.Physics.KeepAwake();
    }

    private void ApplySettings()
    {
        if (Rigid is null) return;
        Rigid.MotionType = isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        Rigid.AffectedByGravity = hasGravity;
        Rigid.Friction = friction;
        Rigid.Restitution = bounce;
        Rigid.Damping = (drag, spinDrag);
        if (isKinematic) Rigid.Velocity = Rigid.AngularVelocity = JVector.Zero; // otherwise the body would keep drifting
    }

    private void Rebuild()
    {
        var rigid = Rigid!;
        var world = Transform.WorldMatrix;
        isUpToDate = true;
        if (!world.IsFinite())
            throw new InvalidOperationException($"{Object.Path} has an invalid position: {Transform.Position}. Its body continues from its previous position.");

        rigid.ClearShapes(MassInertiaUpdateMode.Preserve);
        if (Colliders.Count == 1)
        {
            SetPose(Colliders[0].FitShape(Colliders[0].Transform.WorldMatrix, out _));
            rigid.AddShape(Colliders[0].AttachedShape = Colliders[0].Shape, MassInertiaUpdateMode.Preserve);
            inertia = mass * Colliders[0].InertiaPerMass;
        }
        else if (Colliders.Count > 1) AddColliders(rigid);
        else
        {
            SetPose(new(world.TransformToPlane(default), world.GetXAxis().Angle));
            inertia = mass;
        }

        rigid.SetMassInertia(new JSymmetricMatrix(inertia, 0, 0, inertia, 0, inertia), mass);

        objectOffset = currentPose.ToLocal(world.TransformToPlane(default));
        objectRotation = GetParentSpaceRotation(-currentPose.Angle) * Transform.LocalRotation;
        RememberTransform();
    }

    /// <summary>Attaches several colliders around their common centre of mass. The mass is distributed by collider area.</summary>
    private void AddColliders(RigidBody rigid)
    {
        var poses = Colliders.ConvertAll(collider => collider.FitShape(collider.Transform.WorldMatrix, out _));
        float totalArea = Colliders.Sum(collider => collider.SurfaceArea);
        var centre = Vector2.Zero;
        for (int i = 0; i < poses.Count; i++) centre += poses[i].Position * (Colliders[i].SurfaceArea / totalArea);
        SetPose(new(centre, 0));

        inertia = 0;
        for (int i = 0; i < poses.Count; i++)
        {
            var (collider, offset) = (Colliders[i], poses[i].Position - centre);
            collider.AttachedShape = new TransformedShape(collider.Shape, new JVector(offset.X, offset.Y, 0), JMatrix.CreateRotationZ(poses[i].Angle));
            rigid.AddShape(collider.AttachedShape, MassInertiaUpdateMode.Preserve);
            inertia += mass * collider.SurfaceArea / totalArea * (collider.InertiaPerMass + offset.LengthSquared());
        }
    }

    private void SetPose(in PlanePose pose)
    {
        currentPose = pose;
        Rigid!.Data.Position = pose.Position3D;             // takes effect when Orientation is set in the next line
        Rigid.Orientation = pose.Orientation;
        if (!isKinematic || Rigid.Contacts.Count + Rigid.Constraints.Count > 0) Stage.Physics.KeepAwake();
    }

    /// <summary>
    /// Moves a kinematic body to its object. If joints are attached, the body moves gradually during the step and pulls the attached bodies
    /// along smoothly.
    /// </summary>
    private void FollowObject(float seconds)
    {
        var world = Transform.WorldMatrix;
        if (!world.IsFinite()) return;
        var target = new PlanePose(world.TransformToPlane(default), world.GetXAxis().Angle);
        var delta = target.Position - currentPose.Position;

        if (Rigid!.Constraints.Count == 0 || delta.Length() > TeleportDistance)
        {
            if (target != currentPose) SetPose(target);
            delta = default;
        }

        Rigid.Velocity = new JVector(delta.X / seconds, delta.Y / seconds, 0);
        Rigid.AngularVelocity = new JVector(0, 0, PlanePose.AngleBetween(currentPose, target) / seconds);
    }

    /// <summary>
    /// Converts an angle about the world's z axis to a rotation in the parent's local space. A mirrored parent reverses the direction.
    /// </summary>
    private Quaternion GetParentSpaceRotation(float angle) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle * (Transform.Parent?.WorldMatrix.Handedness() ?? 1));

    private void RememberTransform()
    {
        syncedVersion = Transform.Version;
        syncedPosition = Transform.LocalPosition;
        syncedRotation = Transform.LocalRotation;
        syncedScale = Transform.LocalScale;
    }

    /// <summary>
    /// Whether the object is still where physics last put it, ignoring interpolation. Assigning the same values to the transform again must
    /// not wake the body.
    /// </summary>
    private bool IsObjectUnmoved
    {
        get
        {
            if (Transform.LocalScale != syncedScale) return false;
            if (interpolation.IsAtDisplayedPose) return true;
            return Vector3.DistanceSquared(Transform.LocalPosition, syncedPosition) < 1e-9f
                && MathF.Abs(Quaternion.Dot(Transform.LocalRotation, syncedRotation)) > 0.999999f;
        }
    }
}
