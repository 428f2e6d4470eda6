using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Colliders, bodies and joints of a stage. Casts and overlaps find every collider where its object is now, also triggers, kinematic and sleeping ones.
/// Bodies move in fixed steps, after the fixed-step calls of components; then those who touched are told, oldest first.
/// </summary>
public sealed class Physics
{
    /// <summary>Things that touch may be so far apart.</summary>
    private const float Slack = 0.05f;

    private readonly int[] matrix = new int[32];
    private readonly List<Collider> colliders = [];
    private readonly List<Body> bodies = [];
    private readonly List<Joint> joints = [];
    private World? world;                               // made when it is first needed: most pages have none
    private Casts? casts;
    private Touches? touches;
    private Vector2 gravity = new(0, -9.81f);
    private long seenMoves, seenLayers;
    private readonly List<(int Mask, JBoundingBox Box)> stirred = [];       // whom what was moved since the last step may bump into, and where
    private bool isTouched, staysAwake;

    internal Physics() => Array.Fill(matrix, -1);

    /// <summary>Of bodies; whatever flies by its own rule has its own.</summary>
    public Vector2 Gravity
    {
        get => gravity;
        set
        {
            gravity = value;
            if (world is not null) world.Gravity = new JVector(value.X, value.Y, 0);
        }
    }

    internal World World => world ?? Open();

    /// <inheritdoc cref="Collider.IsTarget"/>
    internal Targets Targets { get; } = new();

    /// <summary>Whether solid colliders of two layers bump into each other, and triggers notice them. At first all do. It counts from the next step.</summary>
    public void SetCollision(int layer, int other, bool collide)
    {
        if (Collide(layer, other) == collide) return;
        matrix[layer] ^= 1 << other;
        if (layer != other) matrix[other] ^= 1 << layer;
        RegroupColliders();
        if (!collide) ForgetTouches();
    }

    public bool Collide(int layer, int other) => (matrix[layer] & 1 << other) != 0;

    internal int MaskOf(int layer) => matrix[layer];

    /// <summary>The first collider on a line. One in which the line starts is passed over; a line without length meets nothing.</summary>
    public bool LineCast(Vector2 from, Vector2 to, int mask, out Hit hit)
    {
        hit = default;
        return from != to && IsReady() && casts!.First(from, to, mask, out hit);
    }

    /// <summary>All colliders on a line, nearest first; returns how many fit into <paramref name="hits"/>.</summary>
    public int LineCastAll(Vector2 from, Vector2 to, int mask, Span<Hit> hits) => Copy(LineHits(from, to, mask), hits);

    public Hit[] LineCastAll(Vector2 from, Vector2 to, int mask) => [.. LineHits(from, to, mask)];

    /// <summary>The colliders that a disc touches, oldest first; returns how many fit into <paramref name="found"/>.</summary>
    public int OverlapCircle(Vector2 middle, float radius, int mask, Span<Collider> found) => Copy(InCircle(middle, radius, mask), found);

    public Collider[] OverlapCircle(Vector2 middle, float radius, int mask) => [.. InCircle(middle, radius, mask)];

    /// <param name="angle">Degrees.</param>
    public Collider[] OverlapBox(Vector2 middle, Vector2 size, float angle, int mask) => [.. InBox(middle, size, angle, mask)];

    /// <summary>All that is nearer than <paramref name="radius"/> to a straight line.</summary>
    public int OverlapCapsule(Vector2 from, Vector2 to, float radius, int mask, Span<Collider> found) => Copy(InCapsule(from, to, radius, mask), found);

    public Collider[] OverlapCapsule(Vector2 from, Vector2 to, float radius, int mask) => [.. InCapsule(from, to, radius, mask)];

    /// <summary>Whether a disc touches anything.</summary>
    public bool TouchesCircle(Vector2 middle, float radius, int mask) => !InCircle(middle, radius, mask).IsEmpty;

    private ReadOnlySpan<Hit> LineHits(Vector2 from, Vector2 to, int mask) => from != to && IsReady() ? casts!.All(from, to, mask) : default;

    private ReadOnlySpan<Collider> InCircle(Vector2 middle, float radius, int mask) =>
        IsReady() ? casts!.Overlaps(SupportPrimitives.CreateSphere(radius), new PlanePose(middle, 0), mask) : default;

    private ReadOnlySpan<Collider> InBox(Vector2 middle, Vector2 size, float angle, int mask) => IsReady()
        ? casts!.Overlaps(SupportPrimitives.CreateBox(new JVector(size.X / 2, size.Y / 2, 1)), new PlanePose(middle, angle * Angles.ToRadians), mask)
        : default;

    private ReadOnlySpan<Collider> InCapsule(Vector2 from, Vector2 to, float radius, int mask)
    {
        var along = to - from;
        return IsReady()
            ? casts!.Overlaps(SupportPrimitives.CreateCapsule(radius, along.Length() / 2), new PlanePose(from + along / 2, MathF.Atan2(-along.X, along.Y)), mask)
            : default;
    }

    private static int Copy<T>(ReadOnlySpan<T> from, Span<T> to)
    {
        int count = Math.Min(from.Length, to.Length);
        from[..count].CopyTo(to);
        return count;
    }

    private bool IsReady()
    {
        if (colliders.Count == 0) return false;
        _ = World;
        Follow();
        return true;
    }

    /// <summary>Brings all colliders to where their objects are. Costs nothing as long as nothing in the stage has moved.</summary>
    internal void Follow()
    {
        FollowBodies();
        Targets.Follow(Guard);
    }

    /// <summary>Brings all colliders but targets to where their objects are: what a step has to know.</summary>
    internal void FollowBodies()
    {
        if (seenMoves == Transform.Moves && !isTouched) return;
        foreach (var collider in colliders)
            if (collider.SeenVersion != collider.Transform.Version && (!collider.IsTarget || collider.SeenVersion < 0)) Guard(collider, static it => ((Collider)it).Follow());
        foreach (var body in bodies) Guard(body, static it => ((Body)it).Follow());
        seenMoves = Transform.Moves;
        isTouched = false;
    }

    /// <summary>One object at an impossible place must not keep the others from theirs.</summary>
    private static void Guard(Component component, Action<Component> call)
    {
        try { call(component); }
        catch (Exception error) { Log.Exception(error, component); }
    }

    /// <summary>One fixed step; nothing without bodies.</summary>
    internal void Step()
    {
        if (bodies.Count == 0)
        {
            stirred.Clear();
            return;
        }
        SeeLayers();
        FollowBodies();
        if (!IsAtRest()) Move();
        stirred.Clear();
        touches!.Tell(colliders, casts!);
    }

    /// <summary>All that falls has come to rest, and nothing has moved that might touch it.</summary>
    private bool IsAtRest()
    {
        if (staysAwake || joints.Exists(static joint => joint.IsToBeTied)) return false;
        bool falls = false, leads = false;
        foreach (var body in bodies)
        {
            if (body.IsKinematic)
            {
                leads |= body.Rigid!.Constraints.Count > 0;
                continue;
            }
            falls = true;
            if (!body.IsAsleep) return false;
            foreach (var part in body.Parts)
                foreach (var (mask, box) in stirred)
                    if ((mask & 1 << part.Object.Layer) != 0 && !JBoundingBox.Disjoint(box, part.InWorld!.WorldBoundingBox)) return false;
        }
        return !falls || !leads;
    }

    private void Move()
    {
        foreach (var body in bodies) body.BeforeStep(Time.FixedDelta);
        foreach (var joint in joints) joint.Tie();
        // A body that falls asleep in this very step would swallow the push that it has just been given.
        World.AllowDeactivation = !staysAwake;
        staysAwake = false;
        World.Step(Time.FixedDelta, multiThread: false);
        // One that lies below another is moved with it, and is put right in the next round.
        bool moved = true;
        for (int round = 0; moved && round < bodies.Count; round++)
        {
            moved = false;
            foreach (var body in bodies) moved |= body.MoveObject();
        }
        foreach (var collider in colliders)
            if (collider.Carrier is not null) collider.SeenVersion = collider.Transform.Version;
    }

    private World Open()
    {
        world = new World
        {
            SubstepCount = 8, SolverIterations = (2, 1), SolveMode = SolveMode.Deterministic, Gravity = new JVector(gravity.X, gravity.Y, 0),
            BroadPhaseFilter = new PairFilter(this), NarrowPhaseFilter = new PlaneFilter(),
        };
        casts = new Casts(world.DynamicTree, Targets);
        touches = new Touches(this);
        return world;
    }

    internal void Close()
    {
        world?.Dispose();
        (world, casts, touches) = (null, null, null);
    }

    internal void Add(Collider collider)
    {
        colliders.Add(collider);
        collider.SeenVersion = -1;
        collider.SeenLayer = collider.Object.Layer;
        Touch();
    }

    internal void Remove(Collider collider) => colliders.Remove(collider);

    internal void Add(Body body)
    {
        bodies.Add(body);
        body.Rigid!.BeginCollide += touches!.Begin;
        RegroupColliders();
    }

    internal void Remove(Body body)
    {
        bodies.Remove(body);
        RegroupColliders();
    }

    internal void Add(Joint joint) => joints.Add(joint);

    internal void Remove(Joint joint) => joints.Remove(joint);

    /// <summary>Something was changed that no transform tells.</summary>
    internal void Touch() => isTouched = true;

    /// <summary>Bodies came, went or began to fall: every collider looks for its own anew.</summary>
    internal void RegroupColliders()
    {
        foreach (var collider in colliders) collider.SeenVersion = -1;
        Touch();
    }

    internal Body? BodyOf(SceneObject of)
    {
        if (bodies.Count == 0) return null;
        for (var at = of.Transform; at is not null; at = at.Parent)
            if (at.Object.Get<Body>() is { IsRunning: true } body) return body;
        return null;
    }

    /// <summary>Something was pushed, tied or loosed: nobody rests in the next step.</summary>
    internal void KeepAwake() => staysAwake = true;

    /// <summary>Something on this layer has come here, or goes: who rests on it or below it may have to wake.</summary>
    internal void WakeNeighbours(int layer, in JBoundingBox at) => stirred.Add((matrix[layer], new(at.Min - new JVector(Slack), at.Max + new JVector(Slack))));

    /// <summary>Lets go of touching pairs that may not touch any more; what rested on the other falls.</summary>
    internal void ForgetTouches()
    {
        Follow();
        foreach (var body in bodies)
            foreach (var arbiter in body.Rigid!.Contacts.ToArray())
            {
                var (a, b) = touches!.Pair(arbiter);
                if (MayBump(a, b)) continue;
                World.Remove(arbiter);
                KeepAwake();
            }
    }

    internal bool MayBump(Collider a, Collider b) => !a.IsTrigger && !b.IsTrigger && Collide(a.Object.Layer, b.Object.Layer) && !AreTied(a.Carrier, b.Carrier);

    private bool AreTied(Body? a, Body? b)
    {
        if (a is null || b is null) return false;
        if (a.Figure is not null && a.Figure == b.Figure) return true;
        foreach (var joint in joints)
            if (joint.Ties(a, b)) return true;
        return false;
    }

    private void SeeLayers()
    {
        if (seenLayers == SceneObject.LayerChanges) return;
        seenLayers = SceneObject.LayerChanges;
        bool changed = false;
        foreach (var collider in colliders)
        {
            if (collider.SeenLayer == collider.Object.Layer) continue;
            collider.SeenLayer = collider.Object.Layer;
            collider.SeenVersion = -1;
            changed = true;
        }
        if (changed) ForgetTouches();
    }

    /// <summary>Of a shape in the world.</summary>
    internal static Collider ColliderOf(IDynamicTreeProxy proxy)
    {
        var shape = (RigidBodyShape)proxy;
        object tag = shape.RigidBody.Tag!;
        return tag as Collider ?? ((Body)tag).PartOf(shape.ShapeId);
    }
}
