using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Simulates the bodies and joints of a stage, and provides raycasts and overlap queries. Queries use the current positions of all objects,
/// and include triggers and sleeping bodies. Bodies move in every fixed step, after <see cref="Component.OnFixedStep"/>. Components are
/// then notified of new contacts, oldest colliders first.
/// </summary>
public sealed class Physics
{
    /// <summary>Distance from a changed collider, in metres, within which sleeping bodies may have to wake up.</summary>
    private const float WakeMargin = 0.05f;

    /// <summary>Bit masks of the layers that each layer collides with, indexed by layer.</summary>
    private readonly int[] collisionMasks = new int[32];
    private readonly List<Collider> colliders = [];
    private readonly List<Body> bodies = [];
    private readonly List<Joint> joints = [];
    private World? world;                                   // created on first use, because most screens have no physics
    private PhysicsQueries? queries;
    private ContactTracker? contacts;
    private Vector2 gravity = new(0, -9.81f);

    /// <summary>
    /// Areas where a collider has changed since the last step, each with a mask of the layers that the collider collides with.
    /// </summary>
    private readonly List<(int Mask, JBoundingBox Box)> changedAreas = [];

    /// <summary>Value of <see cref="Transform.MoveCount"/> at the last sync.</summary>
    private long syncedMoves;

    /// <summary>Value of <see cref="SceneObject.LayerChangeCount"/> when layers were last checked.</summary>
    private long syncedLayerChanges;
    private bool isSyncRequested, mustStayAwake;

    internal Physics() => Array.Fill(collisionMasks, -1);

    /// <summary>Gravity for bodies, in m/s². Objects that calculate their own flight, such as arrows, don't use it.</summary>
    public Vector2 Gravity
    {
        get => gravity;
        set
        {
            gravity = value;
            if (world is not null) world.Gravity = new JVector(value.X, value.Y, 0);
        }
    }

    internal World World => world ?? CreateWorld();

    /// <summary>Colliders found only by raycasts and overlap queries, because their layers collide with nothing.</summary>
    internal QueryOnlyColliders QueryOnlyColliders { get; } = new();

    /// <summary>
    /// Sets whether colliders on two layers interact. If they do, solid colliders collide with each other, and triggers detect them. By
    /// default, all layers interact. Changes take effect in the next step.
    /// </summary>
    public void SetCollision(int layer, int other, bool collide)
    {
        if (LayersCollide(layer, other) == collide) return;
        collisionMasks[layer] ^= 1 << other;
        if (layer != other) collisionMasks[other] ^= 1 << layer;
        ResyncColliders();
        if (!collide) RemoveObsoleteContacts();
    }

    /// <summary>Whether solid colliders on two layers collide.</summary>
    public bool LayersCollide(int layer, int other) => (collisionMasks[layer] & 1 << other) != 0;

    /// <summary>Returns a bit mask of the layers that the given layer collides with.</summary>
    internal int GetCollisionMask(int layer) => collisionMasks[layer];

    /// <summary>Finds the first collider hit by a line, ignoring those that contain its start. A line of length 0 hits nothing.</summary>
    public bool LineCast(Vector2 from, Vector2 to, int mask, out Hit hit)
    {
        hit = default;
        return from != to && PrepareQuery() && queries!.FindFirstHit(from, to, mask, out hit);
    }

    /// <summary>Finds all colliders hit by a line, nearest first. Returns how many were written to <paramref name="hits"/>.</summary>
    public int LineCastAll(Vector2 from, Vector2 to, int mask, Span<Hit> hits) => Copy(LineHits(from, to, mask), hits);

    /// <summary>Returns a hit for each collider along a line, nearest first.</summary>
    public Hit[] LineCastAll(Vector2 from, Vector2 to, int mask) => [.. LineHits(from, to, mask)];

    /// <summary>Finds the colliders that touch a circle, oldest first. Returns how many were written to <paramref name="found"/>.</summary>
    public int OverlapCircle(Vector2 centre, float radius, int mask, Span<Collider> found) => Copy(InCircle(centre, radius, mask), found);

    /// <summary>Returns all colliders that touch a circle, oldest first.</summary>
    public Collider[] OverlapCircle(Vector2 centre, float radius, int mask) => [.. InCircle(centre, radius, mask)];

    /// <summary>Returns all colliders that touch a box, oldest first. The angle is in degrees anticlockwise.</summary>
    public Collider[] OverlapBox(Vector2 centre, Vector2 size, float angle, int mask) => [.. InBox(centre, size, angle, mask)];

    /// <summary>
    /// Finds the colliders within a radius of a line segment, oldest first. Returns how many were written to <paramref name="found"/>.
    /// </summary>
    public int OverlapCapsule(Vector2 from, Vector2 to, float radius, int mask, Span<Collider> found) => Copy(InCapsule(from, to, radius, mask), found);

    /// <summary>Returns all colliders within a radius of a line segment, oldest first.</summary>
    public Collider[] OverlapCapsule(Vector2 from, Vector2 to, float radius, int mask) => [.. InCapsule(from, to, radius, mask)];

    /// <summary>Whether a circle touches any collider.</summary>
    public bool TouchesCircle(Vector2 centre, float radius, int mask) => !InCircle(centre, radius, mask).IsEmpty;

    private ReadOnlySpan<Hit> LineHits(Vector2 from, Vector2 to, int mask) => from != to && PrepareQuery() ? queries!.FindAllHits(from, to, mask) : default;

    private ReadOnlySpan<Collider> InCircle(Vector2 centre, float radius, int mask) =>
        PrepareQuery() ? queries!.FindOverlaps(SupportPrimitives.CreateSphere(radius), new PlanePose(centre, 0), mask) : default;

    private ReadOnlySpan<Collider> InBox(Vector2 centre, Vector2 size, float angle, int mask) => PrepareQuery()
        ? queries!.FindOverlaps(SupportPrimitives.CreateBox(new JVector(size.X / 2, size.Y / 2, 1)), new PlanePose(centre, angle * Angles.ToRadians), mask)
        : default;

    private ReadOnlySpan<Collider> InCapsule(Vector2 from, Vector2 to, float radius, int mask)
    {
        if (!PrepareQuery()) return default;
        var along = to - from;
        var capsule = SupportPrimitives.CreateCapsule(radius, along.Length() / 2);
        var pose = new PlanePose(from + along / 2, MathF.Atan2(-along.X, along.Y));
        return queries!.FindOverlaps(capsule, pose, mask);
    }

    private static int Copy<T>(ReadOnlySpan<T> from, Span<T> to)
    {
        int count = Math.Min(from.Length, to.Length);
        from[..count].CopyTo(to);
        return count;
    }

    /// <summary>Brings all colliders up to date for a query. Returns false if there are no colliders.</summary>
    private bool PrepareQuery()
    {
        if (colliders.Count == 0) return false;
        _ = World;
        SyncAll();
        return true;
    }

    /// <summary>Moves all colliders and bodies to the positions of their objects. This costs nothing if no object has moved.</summary>
    internal void SyncAll()
    {
        SyncBodies();
        QueryOnlyColliders.Sync(CallSafely);
    }

    /// <summary>
    /// Moves bodies and colliders to the positions of their objects. Skips query-only colliders, which a physics step doesn't need.
    /// </summary>
    internal void SyncBodies()
    {
        if (syncedMoves == Transform.MoveCount && !isSyncRequested) return;
        foreach (var collider in colliders)
        {
            if (collider.SyncedVersion == collider.Transform.Version) continue;
            bool isForced = collider.SyncedVersion < 0;
            if (!collider.IsQueryOnly || isForced) CallSafely(collider, static it => ((Collider)it).Sync());
        }
        foreach (var body in bodies) CallSafely(body, static it => ((Body)it).Sync());
        syncedMoves = Transform.MoveCount;
        isSyncRequested = false;
    }

    /// <summary>Runs an action on a component and logs exceptions, so one faulty component doesn't affect the others.</summary>
    private static void CallSafely(Component component, Action<Component> call)
    {
        try { call(component); }
        catch (Exception error) { Log.Exception(error, component); }
    }

    /// <summary>Runs one fixed step and then notifies components of contacts. Does nothing if there are no bodies.</summary>
    internal void Step()
    {
        if (bodies.Count == 0)
        {
            changedAreas.Clear();
            return;
        }

        ApplyLayerChanges();
        SyncBodies();
        if (!CanSkipStep()) Simulate();
        changedAreas.Clear();
        contacts!.Notify(colliders, queries!);
    }

    /// <summary>
    /// Whether the simulation can skip this step: all dynamic bodies are asleep, nothing near them has changed, and no kinematic body can
    /// pull them along through a joint.
    /// </summary>
    private bool CanSkipStep()
    {
        if (mustStayAwake || joints.Exists(static joint => joint.IsAttachPending)) return false;

        bool hasDynamicBodies = false, hasKinematicJoints = false;
        foreach (var body in bodies)
        {
            if (body.IsKinematic)
            {
                hasKinematicJoints |= body.Rigid!.Constraints.Count > 0;
                continue;
            }

            hasDynamicBodies = true;
            if (!body.IsAsleep || IsDisturbed(body)) return false;
        }
        return !hasDynamicBodies || !hasKinematicJoints;
    }

    /// <summary>
    /// Whether any collider near this body has changed since the last step. Ignores colliders that can't collide with the body.
    /// </summary>
    private bool IsDisturbed(Body body)
    {
        foreach (var collider in body.Colliders)
            foreach (var (mask, box) in changedAreas)
            {
                bool canCollide = (mask & 1 << collider.Object.Layer) != 0;
                if (canCollide && !JBoundingBox.Disjoint(box, collider.AttachedShape!.WorldBoundingBox)) return true;
            }
        return false;
    }

    /// <summary>Simulates one step and moves the objects of all dynamic bodies.</summary>
    private void Simulate()
    {
        foreach (var body in bodies) body.BeforeStep(Time.FixedDelta);
        foreach (var joint in joints) joint.Attach();

        // A body that falls asleep in this step would lose an impulse that it has just received.
        World.AllowDeactivation = !mustStayAwake;
        mustStayAwake = false;
        World.Step(Time.FixedDelta, multiThread: false);

        // Moving an object also moves the bodies below it in the hierarchy, so repeat this until all of them are in position.
        bool moved = true;
        for (int round = 0; moved && round < bodies.Count; round++)
        {
            moved = false;
            foreach (var body in bodies) moved |= body.MoveObject();
        }

        foreach (var collider in colliders)
            if (collider.AttachedBody is not null) collider.SyncedVersion = collider.Transform.Version;
    }

    private World CreateWorld()
    {
        world = new World
        {
            SubstepCount = 8,
            SolverIterations = (2, 1),
            SolveMode = SolveMode.Deterministic,
            Gravity = new JVector(gravity.X, gravity.Y, 0),
            BroadPhaseFilter = new PairFilter(this),
            NarrowPhaseFilter = new PlaneFilter(),
        };
        queries = new PhysicsQueries(world.DynamicTree, QueryOnlyColliders);
        contacts = new ContactTracker(this);
        return world;
    }

    internal void Close()
    {
        world?.Dispose();
        world = null;
        queries = null;
        contacts = null;
    }

    internal void Add(Collider collider)
    {
        colliders.Add(collider);
        collider.SyncedVersion = -1;
        collider.SyncedLayer = collider.Object.Layer;
        RequestSync();
    }

    internal void Remove(Collider collider) => colliders.Remove(collider);

    internal void Add(Body body)
    {
        bodies.Add(body);
        body.Rigid!.BeginCollide += contacts!.RecordContact;
        ResyncColliders();
    }

    internal void Remove(Body body)
    {
        bodies.Remove(body);
        ResyncColliders();
    }

    internal void Add(Joint joint) => joints.Add(joint);

    internal void Remove(Joint joint) => joints.Remove(joint);

    /// <summary>Forces a sync before the next step or query, even if no transform has changed.</summary>
    internal void RequestSync() => isSyncRequested = true;

    /// <summary>
    /// Makes all colliders find their body again and check whether they are query-only. Called when bodies or layer collisions change.
    /// </summary>
    internal void ResyncColliders()
    {
        foreach (var collider in colliders) collider.SyncedVersion = -1;
        RequestSync();
    }

    /// <summary>Returns the nearest enabled body on an object or its ancestors, or null.</summary>
    internal Body? FindBody(SceneObject sceneObject)
    {
        if (bodies.Count == 0) return null;
        for (var transform = sceneObject.Transform; transform is not null; transform = transform.Parent)
            if (transform.Object.Get<Body>() is { IsRunning: true } body) return body;
        return null;
    }

    /// <summary>
    /// Makes sure that the next step is simulated and that no body falls asleep in it. Called after impulses and changes to joints.
    /// </summary>
    internal void KeepAwake() => mustStayAwake = true;

    /// <summary>
    /// Marks the area of a collider that has appeared, moved or disappeared. The next step then checks the sleeping bodies there.
    /// </summary>
    /// <param name="layer">The collider's layer.</param>
    /// <param name="bounds">The collider's bounding box.</param>
    internal void WakeNeighbours(int layer, in JBoundingBox bounds) =>
        changedAreas.Add((collisionMasks[layer], new(bounds.Min - new JVector(WakeMargin), bounds.Max + new JVector(WakeMargin))));

    /// <summary>
    /// Removes contacts between colliders that can no longer collide. Bodies that were supported by such a contact start to fall.
    /// </summary>
    internal void RemoveObsoleteContacts()
    {
        SyncAll();
        foreach (var body in bodies)
            foreach (var arbiter in body.Rigid!.Contacts.ToArray())
            {
                var (a, b) = contacts!.GetColliders(arbiter);
                if (CanCollide(a, b)) continue;
                World.Remove(arbiter);
                KeepAwake();
            }
    }

    /// <summary>
    /// Whether two colliders can collide. Neither may be a trigger, their layers must collide, and their bodies must not be connected by a
    /// joint or belong to the same ragdoll.
    /// </summary>
    internal bool CanCollide(Collider a, Collider b) =>
        !a.IsTrigger && !b.IsTrigger && LayersCollide(a.Object.Layer, b.Object.Layer) && !AreConnected(a.AttachedBody, b.AttachedBody);

    /// <summary>Whether two bodies are connected by a joint or belong to the same ragdoll.</summary>
    private bool AreConnected(Body? a, Body? b)
    {
        if (a is null || b is null) return false;
        if (a.Ragdoll is not null && a.Ragdoll == b.Ragdoll) return true;
        foreach (var joint in joints)
            if (joint.Connects(a, b)) return true;
        return false;
    }

    /// <summary>Updates the colliders and their contacts for all layer changes since the last step.</summary>
    private void ApplyLayerChanges()
    {
        if (syncedLayerChanges == SceneObject.LayerChangeCount) return;
        syncedLayerChanges = SceneObject.LayerChangeCount;
        bool changed = false;
        foreach (var collider in colliders)
        {
            if (collider.SyncedLayer == collider.Object.Layer) continue;
            collider.SyncedLayer = collider.Object.Layer;
            collider.SyncedVersion = -1;
            changed = true;
        }
        if (changed) RemoveObsoleteContacts();
    }

    /// <summary>Returns the collider that a shape in the physics world belongs to.</summary>
    internal static Collider GetCollider(IDynamicTreeProxy proxy)
    {
        var shape = (RigidBodyShape)proxy;
        object tag = shape.RigidBody.Tag!;
        return tag as Collider ?? ((Body)tag).FindCollider(shape.ShapeId);
    }
}
