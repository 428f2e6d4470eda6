using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Makes an object fall, tumble and collide, using the colliders on the object and its descendants. A kinematic body follows its object
/// instead. Units are metres, kilograms, seconds and radians. A dynamic body doesn't move along with its object's parent.
/// </summary>
public sealed class Body : Component
{
    internal const float DefaultFriction = 0.6f;

    /// <summary>Maximum speed, in metres per second. Faster bodies would pass through thin floors and tear their joints apart.</summary>
    private const float TopSpeed = 20;

    /// <summary>Maximum spin, in radians per second.</summary>
    private const float TopSpin = 25;

    /// <summary>
    /// Maximum distance, in metres, that a kinematic body moves smoothly in one step. Beyond that it teleports, so that attached bodies
    /// aren't flung away.
    /// </summary>
    private const float Leap = 1;

    private bool isKinematic, hasGravity = true;
    private float mass = 1, inertia = 1, friction = DefaultFriction, bounce, drag = 0.002f, spinDrag = 0.02f, spin;
    private Vector2 velocity;

    /// <summary>Whether the shapes, mass and pose of the rigid body are up to date.</summary>
    private bool isWhole;

    /// <summary>Last known pose of the rigid body. Its position is the centre of mass.</summary>
    private PlanePose now;

    /// <summary>Offset from the centre of mass to the object, in the rigid body's own coordinates.</summary>
    private Vector2 arm;

    /// <summary>The object's local rotation when the rigid body's angle is zero.</summary>
    private Quaternion turn;

    // The object's local transform at the last sync.
    private Vector3 seenPosition, seenScale;
    private Quaternion seenRotation;
    private int seenVersion;

    private FixedStepInterpolation motion = null!;

    /// <summary>Whether the body follows its object instead of being moved by physics. Making a body kinematic stops it.</summary>
    public bool IsKinematic
    {
        get => isKinematic;
        set
        {
            if (isKinematic == value) return;
            isKinematic = value;
            (velocity, spin) = (default, 0);
            if (Rigid is null) return;
            Configure();
            Reassemble();
            Stage.Physics.RegroupColliders();
        }
    }

    /// <summary>Total mass in kilograms, distributed over the colliders by area.</summary>
    public float Mass { get => mass; set { mass = value; Reassemble(); } }

    public bool HasGravity { get => hasGravity; set { hasGravity = value; Configure(); } }

    /// <summary>Friction coefficient. 0 is frictionless.</summary>
    public float Friction { get => friction; set { friction = value; Configure(); } }

    /// <summary>Bounciness, from 0 (doesn't bounce) to 1 (bounces back to the original height).</summary>
    public float Bounce { get => bounce; set { bounce = value; Configure(); } }

    /// <summary>Fraction of its velocity that the body loses in each physics step.</summary>
    public float Drag { get => drag; set { drag = value; Configure(); } }

    /// <summary>Fraction of its spin that the body loses in each physics step.</summary>
    public float SpinDrag { get => spinDrag; set { spinDrag = value; Configure(); } }

    /// <summary>Velocity of the centre of mass, in metres per second. Always zero for a kinematic body.</summary>
    public Vector2 Velocity
    {
        get => Falls ? new(Rigid.Velocity.X, Rigid.Velocity.Y) : velocity;
        set
        {
            if (isKinematic) return;
            velocity = value;
            if (Falls) Drive(value, Spin);
        }
    }

    /// <summary>Angular velocity, in radians per second anticlockwise. Always zero for a kinematic body.</summary>
    public float Spin
    {
        get => Falls ? Rigid.AngularVelocity.Z : spin;
        set
        {
            if (isKinematic) return;
            spin = value;
            if (Falls) Drive(Velocity, value);
        }
    }

    /// <summary>Whether the body has come to rest. Physics ignores a sleeping body until something touches or pushes it.</summary>
    public bool IsAsleep => Falls && !Rigid.IsActive;

    internal RigidBody? Rigid { get; private set; }

    /// <summary>The colliders that are part of this body while it is dynamic.</summary>
    internal List<Collider> Parts { get; } = [];

    /// <summary>The ragdoll that this body belongs to, or null. Bodies of the same ragdoll don't collide with each other.</summary>
    internal object? Figure { get; set; }

    /// <summary>Whether the object's transform is unchanged since the last sync.</summary>
    internal bool StandsWhereSeen => seenVersion == Transform.Version;

    [MemberNotNullWhen(true, nameof(Rigid))]
    private bool Falls => Rigid is not null && !isKinematic;

    /// <summary>Applies an impulse at the centre of mass, in kg·m/s. Does nothing if the body is kinematic or disabled.</summary>
    public void AddImpulse(Vector2 impulse)
    {
        if (Falls) Drive(Velocity + impulse / mass, Spin);
    }

    /// <summary>Applies an impulse, in kg·m/s, at a point in the world. This can also change the spin.</summary>
    public void AddImpulse(Vector2 impulse, Vector2 point)
    {
        if (!Falls) return;
        Stage.Physics.Follow();                         // the centre of mass may have changed since the last step
        var lever = point - PlanePose.Of(Rigid.Position, Rigid.Orientation).Position;
        Drive(Velocity + impulse / mass, Spin + (lever.X * impulse.Y - lever.Y * impulse.X) / inertia);
    }

    /// <summary>Applies an angular impulse, in kg·m²/s. Positive values turn the body anticlockwise.</summary>
    public void AddSpinImpulse(float impulse)
    {
        if (!Falls) return;
        Stage.Physics.Follow();
        Drive(Velocity, Spin + impulse / inertia);
    }

    protected internal override void OnEnabled()
    {
        Rigid = Stage.Physics.World.CreateRigidBody();
        Rigid.Tag = this;
        Rigid.AllowedMotion = MotionAxes.PlaneXY;
        isWhole = false;
        motion = Object.GetOrAdd<FixedStepInterpolation>();
        Configure();
        if (!isKinematic) Drive(velocity, spin);
        Stage.Physics.Add(this);
    }

    protected internal override void OnDisabled()
    {
        Stage.Physics.Remove(this);
        Rigid!.ClearShapes(MassInertiaUpdateMode.Preserve);            // the colliders will attach them to another body
        Stage.Physics.World.Remove(Rigid);
        Rigid = null;
        (velocity, spin) = (default, 0);
    }

    /// <summary>Marks the shapes and the mass as outdated. They are updated before the next step or query.</summary>
    internal void Reassemble()
    {
        isWhole = false;
        if (Rigid is not null) Stage.Physics.Touch();
    }

    /// <summary>Updates the rigid body if its colliders have changed or, for a dynamic body, if its object has been moved.</summary>
    internal void Follow()
    {
        if (isWhole && (isKinematic || StandsWhereSeen)) return;
        if (isWhole && IsWherePut) seenVersion = Transform.Version;
        else Assemble();
    }

    /// <summary>Returns the collider whose shape has one of two IDs.</summary>
    internal Collider PartOf(ulong shape, ulong orShape = 0)
    {
        foreach (var part in Parts)
            if (part.InWorld is { } its && (its.ShapeId == shape || its.ShapeId == orShape)) return part;
        throw new InvalidOperationException($"{Object.Path} has no collider with the shape ID {shape}.");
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
        if (speed > TopSpeed) Rigid!.Velocity *= TopSpeed / speed;
        if (MathF.Abs(Spin) > TopSpin) Rigid!.AngularVelocity = new JVector(0, 0, MathF.CopySign(TopSpin, Spin));
    }

    /// <summary>Moves the object to the body after a physics step. Returns false if this wasn't necessary.</summary>
    internal bool MoveObject()
    {
        var pose = PlanePose.Of(Rigid!.Position, Rigid.Orientation);

        bool isThere = pose == now && StandsWhereSeen;
        now = pose;
        if (isKinematic || isThere) return false;
        Transform.LocalRotation = Turned(pose.Angle) * turn;
        Transform.Position = new(pose.ToWorld(arm), Transform.Position.Z);
        Remember();
        return true;
    }

    private void Drive(Vector2 to, float spinTo)
    {
        if (!float.IsFinite(to.X + to.Y + spinTo))
            throw new ArgumentException($"{Object.Path} can't have the velocity {to} and the spin {spinTo}. Both must be finite.");

        Rigid!.Velocity = new JVector(to.X, to.Y, 0);
        Rigid.AngularVelocity = new JVector(0, 0, spinTo);
        Stage.Physics.KeepAwake();
    }

    private void Configure()
    {
        if (Rigid is null) return;
        Rigid.MotionType = isKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        Rigid.AffectedByGravity = hasGravity;
        Rigid.Friction = friction;
        Rigid.Restitution = bounce;
        Rigid.Damping = (drag, spinDrag);
        if (isKinematic) Rigid.Velocity = Rigid.AngularVelocity = JVector.Zero;         // otherwise the body would keep drifting
    }

    private void Assemble()
    {
        var rigid = Rigid!;
        var world = Transform.World;
        isWhole = true;
        if (!world.IsFinite())
            throw new InvalidOperationException($"{Object.Path} has an invalid position: {Transform.Position}. Its body continues from its previous position.");

        rigid.ClearShapes(MassInertiaUpdateMode.Preserve);
        if (Parts.Count == 1)
        {
            SetPose(Parts[0].Fit(Parts[0].Transform.World, out _));
            rigid.AddShape(Parts[0].InWorld = Parts[0].Shape, MassInertiaUpdateMode.Preserve);
            inertia = mass * Parts[0].Reach;
        }
        else if (Parts.Count > 1) AddParts(rigid);
        else
        {
            SetPose(new(world.Flat(default), world.Axis().Angle));
            inertia = mass;
        }

        rigid.SetMassInertia(new JSymmetricMatrix(inertia, 0, 0, inertia, 0, inertia), mass);

        arm = now.ToLocal(world.Flat(default));
        turn = Turned(-now.Angle) * Transform.LocalRotation;
        Remember();
    }

    /// <summary>
    /// Attaches several colliders around their common centre of mass. A collider's share of the mass depends on its area.
    /// </summary>
    private void AddParts(RigidBody rigid)
    {
        var poses = Parts.ConvertAll(part => part.Fit(part.Transform.World, out _));
        float surface = Parts.Sum(part => part.Surface);
        var middle = Vector2.Zero;
        for (int i = 0; i < poses.Count; i++) middle += poses[i].Position * (Parts[i].Surface / surface);
        SetPose(new(middle, 0));

        inertia = 0;
        for (int i = 0; i < poses.Count; i++)
        {
            var (part, off) = (Parts[i], poses[i].Position - middle);
            part.InWorld = new TransformedShape(part.Shape, new JVector(off.X, off.Y, 0), JMatrix.CreateRotationZ(poses[i].Angle));
            rigid.AddShape(part.InWorld, MassInertiaUpdateMode.Preserve);
            inertia += mass * part.Surface / surface * (part.Reach + off.LengthSquared());
        }
    }

    private void SetPose(in PlanePose pose)
    {
        now = pose;
        Rigid!.Data.Position = pose.Place;                             // takes effect when Orientation is set in the next line
        Rigid.Orientation = pose.Turn;
        if (!isKinematic || Rigid.Contacts.Count + Rigid.Constraints.Count > 0) Stage.Physics.KeepAwake();
    }

    /// <summary>
    /// Moves a kinematic body to its object. If joints are attached, this happens gradually during the step, so that the attached bodies
    /// are pulled along smoothly.
    /// </summary>
    private void FollowObject(float seconds)
    {
        var world = Transform.World;
        if (!world.IsFinite()) return;
        var goal = new PlanePose(world.Flat(default), world.Axis().Angle);
        var way = goal.Position - now.Position;

        if (Rigid!.Constraints.Count == 0 || way.Length() > Leap)
        {
            if (goal != now) SetPose(goal);
            way = default;
        }

        Rigid.Velocity = new JVector(way.X / seconds, way.Y / seconds, 0);
        Rigid.AngularVelocity = new JVector(0, 0, PlanePose.TurnTo(now, goal) / seconds);
    }

    /// <summary>
    /// Converts an angle in the plane of play to a rotation relative to the object's parent. If the parent is mirrored, the direction is
    /// reversed.
    /// </summary>
    private Quaternion Turned(float angle) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle * (Transform.Parent?.World.Handedness() ?? 1));

    private void Remember()
    {
        seenVersion = Transform.Version;
        seenPosition = Transform.LocalPosition;
        seenRotation = Transform.LocalRotation;
        seenScale = Transform.LocalScale;
    }

    /// <summary>
    /// Whether the object is still where physics last put it, apart from interpolation. Writing the same values to the transform again must
    /// not wake the body.
    /// </summary>
    private bool IsWherePut
    {
        get
        {
            if (Transform.LocalScale != seenScale) return false;
            if (motion.IsAsShown) return true;
            return Vector3.DistanceSquared(Transform.LocalPosition, seenPosition) < 1e-9f
                && MathF.Abs(Quaternion.Dot(Transform.LocalRotation, seenRotation)) > 0.999999f;
        }
    }
}
