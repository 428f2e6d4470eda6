using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// A shape in the plane of play that lines can hit and bodies bump into. Its sizes are those of its object's own space: it moves, turns, grows and is
/// mirrored with the object, and lies at z = 0 wherever the object is drawn. It is on its object's <see cref="SceneObject.Layer"/>.
/// </summary>
/// <remarks>Below a <see cref="Body"/> that falls it is a part of it, and keeps its place on it until the body is kinematic again.</remarks>
public abstract class Collider : Component
{
    /// <summary>How far shapes reach out of the plane; so much that nothing is ever pushed out that way.</summary>
    private protected const float Depth = 4;
    private protected const float Thinnest = 0.001f;

    private bool isTrigger;
    private RigidBody? staticBody;                          // carries the shape while no falling body does
    private PlanePose placed;
    private (JQuaternion Turn, JBoundingBox Box)? spread;       // of a target, worked out when a question comes near it

    /// <summary>Is passed through, and tells who comes in and who leaves. Lines hit it like any other.</summary>
    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            isTrigger = value;
            if (IsRunning) Stage.Physics.ForgetTouches();
        }
    }

    /// <summary>The nearest running body on its object or above.</summary>
    public Body? Body => IsRunning ? Stage.Physics.BodyOf(Object) : null;

    /// <summary>The upright rectangle round it.</summary>
    public Area Bounds
    {
        get
        {
            var pose = Locate();
            Shape.CalculateBoundingBox(pose.Turn, pose.Place, out var box);
            return Area.Between(new(box.Min.X, box.Min.Y), new(box.Max.X, box.Max.Y));
        }
    }

    internal abstract RigidBodyShape Shape { get; }

    /// <summary>What stands for it in the world: its shape, or that shape set off from the middle of a body of several.</summary>
    internal RigidBodyShape? InWorld { get; set; }

    /// <summary>Its layer bumps into nothing: it only waits to be hit. The world of bodies doesn't know it, and it is followed only when somebody asks.</summary>
    internal bool IsTarget { get; private set; }

    /// <summary>The falling body that it is a part of.</summary>
    internal Body? Carrier { get; private set; }

    /// <summary>The body that it was on when its object was last looked at.</summary>
    internal Body? SeenBody { get; private set; }

    internal int SeenVersion { get; set; }

    internal int SeenLayer { get; set; }

    /// <summary>The point of it that is nearest to another; that point itself if it lies inside.</summary>
    public Vector2 ClosestPoint(Vector2 point)
    {
        var pose = Locate();
        var at = new JVector(point.X, point.Y, 0);
        return NarrowPhase.Distance(SupportPrimitives.CreatePoint(), Shape, JQuaternion.Identity, pose.Turn, at, pose.Place, out _, out var nearest, out _, out _)
            ? new(nearest.X, nearest.Y)
            : point;
    }

    /// <summary>Gives the shape its size in the world and says where it is.</summary>
    internal abstract PlanePose Fit(in Matrix4x4 world, out bool resized);

    /// <summary>Its surface, by which a body of several shares out its mass.</summary>
    internal abstract float Surface { get; }

    /// <summary>How hard it is to turn: the mean square of the distances from its middle.</summary>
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

    /// <summary>Whether a target is within reach of a question.</summary>
    internal bool IsNear(in JBoundingBox asked)
    {
        spread ??= Spread();
        var box = spread.Value.Box;
        return box.Min.X <= asked.Max.X && box.Max.X >= asked.Min.X && box.Min.Y <= asked.Max.Y && box.Max.Y >= asked.Min.Y;
    }

    /// <summary>Where a line meets a target, as the world finds it for all others.</summary>
    internal bool IsMet(in JVector start, in JVector way, out JVector normal, out float part)
    {
        var turn = spread!.Value.Turn;
        bool met = Shape.LocalRayCast(JVector.ConjugatedTransform(start - placed.Place, turn), JVector.ConjugatedTransform(way, turn), out normal, out part);
        JVector.Transform(normal, turn, out normal);
        return met;
    }

    internal bool IsTouched<T>(in T shape, in JQuaternion turn, in JVector place) where T : ISupportMappable =>
        NarrowPhase.Overlap(shape, Shape, turn, spread!.Value.Turn, place, placed.Place);

    /// <summary>Goes where its object is, or joins the body that it is now below.</summary>
    internal void Follow()
    {
        SeenVersion = Transform.Version;
        if (!Transform.World.IsFinite()) throw new InvalidOperationException($"{Object.Path} is at no place: {Transform.Position}.");
        SeenBody = Stage.Physics.BodyOf(Object);
        var carrier = SeenBody is { IsKinematic: false } ? SeenBody : null;
        if (carrier is not null && carrier == Carrier)
        {
            if (carrier.StandsWhereSeen) carrier.Reassemble();      // it was moved on the body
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

    /// <summary>A size was changed.</summary>
    private protected void Refit()
    {
        if (!IsRunning) return;
        SeenVersion = -1;
        Carrier?.Reassemble();
        Stage.Physics.Touch();
    }

    private PlanePose Locate()
    {
        if (IsRunning) Stage.Physics.Follow();              // the world hears of a new size before anybody else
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
        staticBody!.Data.Position = pose.Place;                          // the line below tells the world of both
        staticBody.Orientation = pose.Turn;
        if (staticBody.Contacts.Count > 0) Stage.Physics.KeepAwake();
        WakeNeighbours();
    }

    /// <summary>Who rests where it is now may have to wake.</summary>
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
