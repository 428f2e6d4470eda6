using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Finds colliders on lines and in areas without allocating memory. The returned spans are only valid until the next query.
/// </summary>
internal sealed class Casts
{
    /// <summary>Fraction of a line at which hits no longer count. Slightly above 1, so that the end point still counts.</summary>
    private const float MaxFraction = 1.0001f;

    private readonly DynamicTree tree;
    private readonly Targets targets;
    private readonly DynamicTree.RayCastFilterPre isAsked;
    private readonly DynamicTree.RayCastFilterPost isEntered, collect;
    private readonly List<Hit> hits = [];
    private readonly List<Collider> found = [];

    // The current query.
    private int mask;
    private JVector start, way;
    private JBoundingBox reach;
    private float length;

    /// <param name="tree">The colliders in the physics world.</param>
    /// <param name="targets">The colliders outside the physics world, which only queries can find.</param>
    public Casts(DynamicTree tree, Targets targets)
    {
        (this.tree, this.targets) = (tree, targets);
        isAsked = proxy => (mask & 1 << Physics.ColliderOf(proxy).Object.Layer) != 0;
        isEntered = static result => result.Lambda > 0;             // 0 means that the line starts inside the collider
        collect = result =>
        {
            if (result.Lambda > 0) hits.Add(Met(Physics.ColliderOf(result.Entity!), result.Normal, result.Lambda));
            return false;                                           // rejects the hit, so that the search continues
        };
    }

    /// <summary>Finds the first collider on a line, ignoring those that contain its start.</summary>
    public bool First(Vector2 from, Vector2 to, int layers, out Hit hit)
    {
        Aim(from, to, layers);
        bool met = tree.RayCast(start, way, MaxFraction, isAsked, isEntered, out var proxy, out var normal, out float part);
        hit = met ? Met(Physics.ColliderOf(proxy!), normal, part) : default;
        float nearest = met ? part : MaxFraction;
        foreach (var target in targets.On(layers))
        {
            if (!IsMet(target, out normal, out part) || part >= nearest) continue;
            hit = Met(target, normal, part);
            nearest = part;
            met = true;
        }
        return met;
    }

    /// <summary>Finds all colliders on a line, sorted by distance, ignoring those that contain its start.</summary>
    public ReadOnlySpan<Hit> All(Vector2 from, Vector2 to, int layers)
    {
        Aim(from, to, layers);
        hits.Clear();
        tree.RayCast(start, way, MaxFraction, isAsked, collect, out _, out _, out _);
        foreach (var target in targets.On(layers))
            if (IsMet(target, out var normal, out float part) && part < MaxFraction) hits.Add(Met(target, normal, part));
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        return CollectionsMarshal.AsSpan(hits);
    }

    /// <summary>Finds all colliders that touch a shape, oldest first.</summary>
    public ReadOnlySpan<Collider> Overlaps<T>(T shape, PlanePose pose, int layers) where T : ISupportMappable
    {
        found.Clear();
        var (place, turn) = (pose.Place, pose.Turn);
        ShapeHelper.CalculateBoundingBox(shape, turn, place, out var box);
        var net = new OverlapCollector<T> { Found = found, Mask = layers, Shape = shape, Turn = turn, Place = place };
        tree.Query(ref net, box);

        foreach (var target in targets.On(layers))
            if (target.IsNear(box) && target.IsTouched(shape, turn, place)) found.Add(target);
        found.Sort(static (a, b) => a.CreationNumber.CompareTo(b.CreationNumber));
        return CollectionsMarshal.AsSpan(found);
    }

    private void Aim(Vector2 from, Vector2 to, int layers)
    {
        mask = layers;
        start = new JVector(from.X, from.Y, 0);
        way = new JVector(to.X - from.X, to.Y - from.Y, 0);
        length = way.Length();
        reach = new(JVector.Min(start, start + way), JVector.Max(start, start + way));
    }

    /// <summary>Whether the current line enters a query-only collider from outside.</summary>
    private bool IsMet(Collider target, out JVector normal, out float part)
    {
        (normal, part) = (default, 0);
        return target.IsNear(reach) && target.IsMet(start, way, out normal, out part) && part > 0;
    }

    private Hit Met(Collider collider, in JVector normal, float part) =>
        new(collider, new(start.X + part * way.X, start.Y + part * way.Y), new(normal.X, normal.Y), part * length);

    private struct OverlapCollector<T> : ISink<IDynamicTreeProxy> where T : ISupportMappable
    {
        public List<Collider> Found;
        public int Mask;
        public T Shape;
        public JQuaternion Turn;
        public JVector Place;

        public void Add(in IDynamicTreeProxy proxy)
        {
            var collider = Physics.ColliderOf(proxy);
            if ((Mask & 1 << collider.Object.Layer) == 0) return;
            var shape = (RigidBodyShape)proxy;
            ref var body = ref shape.RigidBody.Data;
            if (NarrowPhase.Overlap(Shape, shape, Turn, body.Orientation, Place, body.Position)) Found.Add(collider);
        }
    }
}
