using System.Numerics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Ties the body on this object to another at one point, round which they turn. With limits it is a hinge, without them a ball, and with both limits the
/// same it holds fast. It is tied in the next step once both bodies run, and can be loosed and tied again.
/// </summary>
public sealed class Joint : Component
{
    private readonly List<Constraint> constraints = [];
    private Body? other;
    private Vector2 anchor;
    private Vector2? otherAnchor;
    private float min = -180, max = 180, friction;

    /// <summary>None: the joint is loose.</summary>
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

    /// <summary>The point in this object's own space.</summary>
    public Vector2 Anchor { get => anchor; set { anchor = value; Detach(); } }

    /// <summary>The point in the other object's space. Left open, it is where the anchor lies when the two are tied.</summary>
    public Vector2? OtherAnchor { get => otherAnchor; set { otherAnchor = value; Detach(); } }

    /// <summary>How far this object may be turned against the other, in degrees; 0 where both are turned alike. Mirrored objects turn the other way.</summary>
    public float Min { get => min; set { min = value; Detach(); } }

    public float Max { get => max; set { max = value; Detach(); } }

    /// <summary>What it takes to turn it, in newton metres. Limbs without any never come to rest.</summary>
    public float Friction { get => friction; set { friction = value; Detach(); } }

    /// <summary>How far this object is turned against the other now, in degrees.</summary>
    public float Angle => other is null ? 0 : Side * Turn * Angles.ToDegrees;

    private Body? Own => Get<Body>();

    private int Side => Transform.World.Handedness();

    private float Turn => MathF.IEEERemainder(Transform.World.Axis().Angle - other!.Transform.World.Axis().Angle, MathF.Tau);

    protected internal override void OnEnabled() => Stage.Physics.Add(this);

    protected internal override void OnDisabled()
    {
        Detach();
        Stage.Physics.Remove(this);
    }

    internal bool Ties(Body a, Body b) => (other == a && Own == b) || (other == b && Own == a);

    internal bool IsToBeTied => other is { IsRunning: true } && Own is { IsRunning: true } && (constraints.Count == 0 || !constraints[0].IsValid);

    internal void Tie()
    {
        if (!IsToBeTied) return;
        constraints.Clear();                            // if there are any, they went with a body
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
    /// A limit counts from the pose in which it is made, and half a turn from there it jumps to the other side. So it is made in the middle of its range,
    /// to which the body is turned for a moment.
    /// </summary>
    private void Limit(Body own, Body to)
    {
        var limit = Stage.Physics.World.CreateConstraint<TwistAngle>(to.Rigid!, own.Rigid!);
        float middle = Side * (min + max) / 2 * Angles.ToRadians, half = (max - min) / 2;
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
