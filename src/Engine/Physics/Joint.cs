using System.Numerics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Connects the body on this object to another body at a common point, around which both can rotate. The rotation can be limited; equal
/// limits fix the angle. The connection is made in the next physics step in which both bodies are enabled.
/// </summary>
public sealed class Joint : Component
{
    private readonly List<Constraint> constraints = [];
    private Body? other;
    private Vector2 anchor;
    private Vector2? otherAnchor;
    private float min = -180, max = 180, friction;

    /// <summary>The body to connect to, or null to disconnect. Can be changed at any time.</summary>
    public Body? Other
    {
        get => other;
        set
        {
            if (other == value) return;
            other = value;
            Detach();
        }
    }

    /// <summary>Position of the joint in this object's local space.</summary>
    public Vector2 Anchor { get => anchor; set { anchor = value; Detach(); } }

    /// <summary>
    /// Position of the joint in the connected object's local space. If this is null, the bodies are connected at their current positions.
    /// </summary>
    public Vector2? OtherAnchor { get => otherAnchor; set { otherAnchor = value; Detach(); } }

    /// <summary>
    /// Minimum rotation relative to the connected body, in degrees. Positive values are anticlockwise, or clockwise if the object is
    /// mirrored. A range of 360 degrees means no limit.
    /// </summary>
    public float Min { get => min; set { min = value; Detach(); } }

    /// <summary>
    /// Maximum rotation relative to the connected body, in degrees. Positive values are anticlockwise, or clockwise if the object is
    /// mirrored. A range of 360 degrees means no limit.
    /// </summary>
    public float Max { get => max; set { max = value; Detach(); } }

    /// <summary>Torque with which the joint resists rotation, in newton metres. Limbs without friction never come to rest.</summary>
    public float Friction { get => friction; set { friction = value; Detach(); } }

    /// <summary>Current rotation relative to the connected body, in degrees, or 0 if there is none.</summary>
    public float Angle => other is null ? 0 : Side * Turn * Angles.ToDegrees;

    private Body? Own => Get<Body>();

    /// <summary>-1 if the object is mirrored, which reverses its angles, otherwise 1.</summary>
    private int Side => Transform.World.Handedness();

    /// <summary>Current rotation relative to the connected body, in radians anticlockwise.</summary>
    private float Turn => MathF.IEEERemainder(Transform.World.Axis().Angle - other!.Transform.World.Axis().Angle, MathF.Tau);

    protected internal override void OnEnabled() => Stage.Physics.Add(this);

    protected internal override void OnDisabled()
    {
        Detach();
        Stage.Physics.Remove(this);
    }

    /// <summary>Whether this joint connects two bodies, in either order.</summary>
    internal bool Ties(Body a, Body b) => (other == a && Own == b) || (other == b && Own == a);

    /// <summary>Whether both bodies are enabled but not connected yet.</summary>
    internal bool IsToBeTied => other is { IsRunning: true } && Own is { IsRunning: true } && (constraints.Count == 0 || !constraints[0].IsValid);

    /// <summary>Connects the two bodies if both are enabled and not connected yet.</summary>
    internal void Tie()
    {
        if (!IsToBeTied) return;
        constraints.Clear();                            // constraints become invalid when one of their bodies is removed
        Tie(Own!, other!);
    }

    private void Tie(Body own, Body to)
    {
        var world = Stage.Physics.World;
        var here = Transform.World.Flat(anchor);
        var there = otherAnchor is { } point ? to.Transform.World.Flat(point) : here;

        var ball = world.CreateConstraint<BallSocket>(to.Rigid!, own.Rigid!);
        ball.Initialize(new JVector(here.X, here.Y, 0));
        ball.Anchor1 = new JVector(there.X, there.Y, 0);
        constraints.Add(ball);

        if (max - min < 360) Limit(own, to);

        if (friction > 0)
        {
            var motor = world.CreateConstraint<AngularMotor>(to.Rigid!, own.Rigid!);
            motor.Initialize(JVector.UnitZ);
            motor.MaximumTorque = friction;
            constraints.Add(motor);
        }

        Stage.Physics.KeepAwake();
    }

    /// <summary>
    /// Limits the rotation. The constraint measures angles from the pose in which it is created, and they wrap around at half a turn. So
    /// the body is temporarily rotated to the centre of its range.
    /// </summary>
    private void Limit(Body own, Body to)
    {
        var limit = Stage.Physics.World.CreateConstraint<TwistAngle>(to.Rigid!, own.Rigid!);
        float middle = Side * (min + max) / 2 * Angles.ToRadians;
        float half = (max - min) / 2;

        ref var body = ref own.Rigid!.Data;
        var orientation = body.Orientation;
        body.Orientation = JQuaternion.CreateRotationZ(middle - Turn) * orientation;
        limit.Initialize(JVector.UnitZ, JVector.UnitZ, AngularLimit.FromDegree(-half, half));
        body.Orientation = orientation;

        limit.Softness = 0.0005f;
        limit.Bias = 0.2f;
        constraints.Add(limit);
    }

    private void Detach()
    {
        foreach (var constraint in constraints)
            if (constraint.IsValid) Stage.Physics.World.Remove(constraint);
        if (constraints.Count > 0) Stage.Physics.KeepAwake();
        constraints.Clear();
    }
}
