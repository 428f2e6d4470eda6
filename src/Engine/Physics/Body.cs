using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Lets its object fall, tumble and bump into things, together with the colliders on it and below it. A kinematic body stands where its object is put.
/// Metres, kilograms, seconds, radians. A falling body doesn't go along when its object's parent moves.
/// </summary>
public sealed class Body : Component
{
    internal const float DefaultFriction = 0.6f;

    /// <summary>Faster bodies would get through thin floors and tear their joints.</summary>
    private const float TopSpeed = 20, TopSpin = 25;

    /// <summary>A kinematic body that goes further in one step was put elsewhere: what hangs on it is not swung there.</summary>
    private const float Leap = 1;

    private bool isKinematic, hasGravity = true, isWhole;
    private float mass = 1, inertia = 1, friction = DefaultFriction, bounce, drag = 0.002f, spinDrag = 0.02f, spin;
    private Vector2 velocity;
    private PlanePose now;
    private Vector2 arm;                                // from the middle of the body to the object, before any turn
    private Quaternion turn;                            // of the object in its parent, before any turn of the body
    private Vector3 seenPosition, seenScale;
    private Quaternion seenRotation;
    private FixedStepInterpolation motion = null!;
    private int seenVersion;

    /// <summary>Moved by whoever moves its object, not by physics. A body comes to rest when it becomes kinematic.</summary>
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

    public float Mass { get => mass; set { mass = value; Reassemble(); } }

    public bool HasGravity { get => hasGravity; set { hasGravity = value; Configure(); } }

    /// <summary>0 slides for ever.</summary>
    public float Friction { get => friction; set { friction = value; Configure(); } }

    /// <summary>0 stays on the ground, 1 comes up as high again.</summary>
    public float Bounce { get => bounce; set { bounce = value; Configure(); } }

    /// <summary>The share of its speed that it loses in each step.</summary>
    public float Drag { get => drag; set { drag = value; Configure(); } }

    public float SpinDrag { get => spinDrag; set { spinDrag = value; Configure(); } }

    /// <summary>Of the middle of its colliders. A kinematic body has none.</summary>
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

    /// <summary>Anticlockwise, in radians a second.</summary>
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

    /// <summary>It came to rest, and physics spends no time on it until something touches it.</summary>
    public bool IsAsleep => Falls && !Rigid.IsActive;

    internal RigidBody? Rigid { get; private set; }

    internal List<Collider> Parts { get; } = [];

    /// <summary>Bodies of one figure pass through each other.</summary>
    internal object? Figure { get; set; }

    /// <summary>Nobody has moved its object since physics did.</summary>
    internal bool StandsWhereSeen => seenVersion == Transform.Version;

    [MemberNotNullWhen(true, nameof(Rigid))]
    private bool Falls => Rigid is not null && !isKinematic;

    /// <summary>A push through its middle, in kilograms times metres a second. One that is kinematic or switched off doesn't feel it.</summary>
    public void AddImpulse(Vector2 impulse)
    {
        if (Falls) Drive(Velocity + impulse / mass, Spin);
    }

    /// <summary>A push at a point of the world, which turns it too.</summary>
    public void AddImpulse(Vector2 impulse, Vector2 point)
    {
        if (!Falls) return;
        Stage.Physics.Follow();                         // where its middle is may have changed since the last step
        var lever = point - PlanePose.Of(Rigid.Position, Rigid.Orientation).Position;
        Drive(Velocity + impulse / mass, Spin + (lever.X * impulse.Y - lever.Y * impulse.X) / inertia);
    }

    /// <summary>A push that only turns it, anticlockwise.</summary>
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
        Rigid!.ClearShapes(MassInertiaUpdateMode.Preserve);            // its colliders take them elsewhere
        Stage.Physics.World.Remove(Rigid);
        Rigid = null;
        (velocity, spin) = (default, 0);
    }

    /// <summary>Its colliders, its mass or its place were changed from outside: it is put together anew before the next step or query.</summary>
    internal void Reassemble()
    {
        isWhole = false;
        if (Rigid is not null) Stage.Physics.Touch();
    }

    /// <summary>Goes where its object was put.</summary>
    internal void Follow()
    {
        if (isWhole && (isKinematic || StandsWhereSeen)) return;
        if (isWhole && IsWherePut) seenVersion = Transform.Version;
        else Assemble();
    }

    /// <summary>The collider that has one of these shapes.</summary>
    internal Collider PartOf(ulong shape, ulong orShape = 0)
    {
        foreach (var part in Parts)
            if (part.InWorld is { } its && (its.ShapeId == shape || its.ShapeId == orShape)) return part;
        throw new InvalidOperationException($"{Object.Path} has no collider with the shape {shape}.");
    }

    internal void BeforeStep(float seconds)
    {
        if (isKinematic) { FollowObject(seconds); return; }
        float speed = Velocity.Length();
        if (speed > TopSpeed) Rigid!.Velocity *= TopSpeed / speed;
        if (MathF.Abs(Spin) > TopSpin) Rigid!.AngularVelocity = new JVector(0, 0, MathF.CopySign(TopSpin, Spin));
    }

    /// <summary>After a step: brings the object to where the body is. False if it is there already.</summary>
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
        if (!float.IsFinite(to.X + to.Y + spinTo)) throw new ArgumentException($"{Object.Path} can't be driven at {to}, {spinTo}.");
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
        if (isKinematic) Rigid.Velocity = Rigid.AngularVelocity = JVector.Zero;         // it would go on drifting
    }

    private void Assemble()
    {
        var rigid = Rigid!;
        var world = Transform.World;
        isWhole = true;
        if (!world.IsFinite()) throw new InvalidOperationException($"{Object.Path} is at no place: {Transform.Position}. Its body goes on where it was.");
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

    /// <summary>Several colliders are set off from the middle of their masses, which are as their surfaces are.</summary>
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
        Rigid!.Data.Position = pose.Place;                             // the line below tells the world of both
        Rigid.Orientation = pose.Turn;
        if (!isKinematic || Rigid.Contacts.Count + Rigid.Constraints.Count > 0) Stage.Physics.KeepAwake();
    }

    /// <summary>A kinematic body reaches its object at the end of the step with the speed that this takes, so that what hangs on it is led, not torn.</summary>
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

    /// <summary>A turn of the world's plane as the object's parent sees it.</summary>
    private Quaternion Turned(float angle) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle * (Transform.Parent?.World.Handedness() ?? 1));

    private void Remember() =>
        (seenVersion, seenPosition, seenRotation, seenScale) = (Transform.Version, Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);

    /// <summary>Many things touch a transform without moving it; that must not wake the body.</summary>
    private bool IsWherePut => Transform.LocalScale == seenScale && (motion.IsAsShown
        || (Vector3.DistanceSquared(Transform.LocalPosition, seenPosition) < 1e-9f && MathF.Abs(Quaternion.Dot(Transform.LocalRotation, seenRotation)) > 0.999999f));
}
