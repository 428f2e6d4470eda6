using System.Numerics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Connects the body on this object to another body at a shared point, around which both can rotate. The rotation can be limited, and equal
/// limits fix the angle. The bodies are connected in the first physics step after both are enabled.
/// </summary>
public sealed class Joint : Component
{
    private readonly List<Constraint> constraints = [];
    private Body? connectedBody;
    private Vector2 anchor;
    private Vector2? connectedAnchor;
    private float minAngle = -180, maxAngle = 180, friction;

    /// <summary>The body to connect to, or null to disconnect. Can be changed at any time.</summary>
    public Body? ConnectedBody
    {
        get => connectedBody;
        set
        {
            if (connectedBody == value) return;
            connectedBody = value;
            Detach();
        }
    }

    /// <summary>Joint position in this object's local space.</summary>
    public Vector2 Anchor { get => anchor; set { anchor = value; Detach(); } }

    /// <summary>
    /// Joint position in the connected object's local space. If null, the bodies are connected at their current positions.
    /// </summary>
    public Vector2? ConnectedAnchor { get => connectedAnchor; set { connectedAnchor = value; Detach(); } }

    /// <summary>
    /// Minimum rotation relative to the connected body, in degrees. Positive values are anticlockwise, or clockwise if the object is
    /// mirrored. There is no limit if <see cref="MaxAngle"/> is at least 360 degrees larger.
    /// </summary>
    public float MinAngle { get => minAngle; set { minAngle = value; Detach(); } }

    /// <summary>
    /// Maximum rotation relative to the connected body, in degrees. Positive values are anticlockwise, or clockwise if the object is
    /// mirrored. There is no limit if <see cref="MinAngle"/> is at least 360 degrees smaller.
    /// </summary>
    public float MaxAngle { get => maxAngle; set { maxAngle = value; Detach(); } }

    /// <summary>Torque with which the joint resists rotation, in newton metres. Limbs without friction never come to rest.</summary>
    public float Friction { get => friction; set { friction = value; Detach(); } }

    /// <summary>Current rotation relative to the connected body, in degrees, or 0 if no body is connected.</summary>
    public float Angle => connectedBody is null ? 0 : Handedness * RelativeAngle * Angles.ToDegrees;

    private Body? OwnBody => Get<Body>();

    /// <summary>Sign of this joint's angles: -1 if the object is mirrored, otherwise 1.</summary>
    private int Handedness => Transform.WorldMatrix.Handedness();

    /// <summary>Current rotation relative to the connected body, in radians anticlockwise.</summary>
    private float RelativeAngle =>
        MathF.IEEERemainder(
            Transform.WorldMatrix.GetXAxis().Angle - connectedBody!.Transform.WorldMatrix.GetXAxis().Angle,
            MathF.Tau);

    protected internal override void OnEnabled() => Stage.Physics.Add(this);

    protected internal override void OnDisabled()
    {
        Detach();
        Stage.Physics.Remove(this);
    }

    /// <summary>Whether this joint connects two bodies, in either order.</summary>
    internal bool Connects(Body a, Body b) => (connectedBody == a && OwnBody == b) || (connectedBody == b && OwnBody == a);

    /// <summary>Whether both bodies are enabled but not connected yet.</summary>
    internal bool IsAttachPending =>
        connectedBody is { IsRunning: true }
        && OwnBody is { IsRunning: true }
        && (constraints.Count == 0 || !constraints[0].IsValid);

    /// <summary>Connects the two bodies if both are enabled and not connected yet.</summary>
    internal void Attach()
    {
        if (!IsAttachPending) return;
        constraints.Clear();                                // constraints become invalid when one of their bodies is removed
        Attach(OwnBody!, connectedBody!);
    }

    private void Attach(Body own, Body connected)
    {
        var world = Stage.Physics.World;
        var anchorPosition = Transform.WorldMatrix.TransformToPlane(anchor);
        var connectedAnchorPosition = connectedAnchor is { } point ? connected.Transform.WorldMatrix.TransformToPlane(point) : anchorPosition;

        var ball = world.CreateConstraint<BallSocket>(connected.Rigid!, own.Rigid!);
        ball.Initialize(new JVector(anchorPosition.X, anchorPosition.Y, 0));
        ball.Anchor1 = new JVector(connectedAnchorPosition.X, connectedAnchorPosition.Y, 0);
        constraints.Add(ball);

        if (maxAngle - minAngle < 360) AddLimit(own, connected);

        if (friction > 0)
        {
            var motor = world.CreateConstraint<AngularMotor>(connected.Rigid!, own.Rigid!);
            motor.Initialize(JVector.UnitZ);
            motor.MaximumTorque = friction;
            constraints.Add(motor);
        }

        Stage.Physics.KeepAwake();
    }

    /// <summary>
    /// Limits the rotation. The constraint measures angles from the pose in which it is created, and they wrap around at 180 degrees. To
    /// avoid that, the body is temporarily rotated to the centre of its range.
    /// </summary>
    private void AddLimit(Body own, Body connected)
    {
        var limit = Stage.Physics.World.CreateConstraint<TwistAngle>(connected.Rigid!, own.Rigid!);
        float centre = Handedness * (minAngle + maxAngle) / 2 * Angles.ToRadians;
        float halfRange = (maxAngle - minAngle) / 2;

        ref var body = ref own.Rigid!.Data;
        var orientation = body.Orientation;
        body.Orientation = JQuaternion.CreateRotationZ(centre - RelativeAngle) * orientation;
        limit.Initialize(JVector.UnitZ, JVector.UnitZ, AngularLimit.FromDegree(-halfRange, halfRange));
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
