using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>Runs raycasts and overlap queries without allocating memory. The returned spans are only valid until the next query.</summary>
internal sealed class PhysicsQueries
{
    /// <summary>Fraction of the line beyond which hits are ignored. Slightly above 1, to include the end point.</summary>
    private const float MaxFraction = 1.0001f;

    private readonly DynamicTree tree;
    private readonly QueryOnlyColliders queryOnlyColliders;
    private readonly DynamicTree.RayCastFilterPre isOnMask;
    private readonly DynamicTree.RayCastFilterPost isHitFromOutside, collectHit;
    private readonly List<Hit> hits = [];
    private readonly List<Collider> overlaps = [];

    // State of the current query.
    private int mask;
    private JVector start, delta;
    private JBoundingBox lineBounds;
    private float length;

    /// <param name="tree">The colliders in the physics world.</param>
    /// <param name="queryOnlyColliders">The colliders outside the physics world, which only queries can find.</param>
    public PhysicsQueries(DynamicTree tree, QueryOnlyColliders queryOnlyColliders)
    {
        (this.tree, this.queryOnlyColliders) = (tree, queryOnlyColliders);
        isOnMask = proxy => (mask & 1 << Physics.GetCollider(proxy).Object.Layer) != 0;
        isHitFromOutside = static result => result.Lambda > 0; // 0 means that the line starts inside the collider
        collectHit = result =>
        {
            if (result.Lambda > 0)
                hits.Add(CreateHit(Physics.GetCollider(result.Entity!), result.Normal, result.Lambda));
            return false;                                   // rejects the hit to continue the search
        };
    }

    /// <summary>Finds the first collider hit by a line, ignoring those that contain its start.</summary>
    public bool FindFirstHit(Vector2 from, Vector2 to, int layers, out Hit hit)
    {
        SetLine(from, to, layers);
        bool isHit = tree.RayCast(start, delta, MaxFraction, isOnMask, isHitFromOutside, out var proxy, out var normal, out float fraction);
        hit = isHit ? CreateHit(Physics.GetCollider(proxy!), normal, fraction) : default;
        float nearestFraction = isHit ? fraction : MaxFraction;
        foreach (var collider in queryOnlyColliders.OnLayers(layers))
        {
            if (!TryHit(collider, out normal, out fraction) || fraction >= nearestFraction) continue;
            hit = CreateHit(collider, normal, fraction);
            nearestFraction = fraction;
            isHit = true;
        }
        return isHit;
    }

    /// <summary>Finds all colliders hit by a line, nearest first, ignoring those that contain its start.</summary>
    public ReadOnlySpan<Hit> FindAllHits(Vector2 from, Vector2 to, int layers)
    {
        SetLine(from, to, layers);
        hits.Clear();
        tree.RayCast(start, delta, MaxFraction, isOnMask, collectHit, out _, out _, out _);
        foreach (var collider in queryOnlyColliders.OnLayers(layers))
            if (TryHit(collider, out var normal, out float fraction) && fraction < MaxFraction)
                hits.Add(CreateHit(collider, normal, fraction));
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        return CollectionsMarshal.AsSpan(hits);
    }

    /// <summary>Finds all colliders that touch a shape, oldest first.</summary>
    public ReadOnlySpan<Collider> FindOverlaps<T>(T shape, PlanePose pose, int layers) where T : ISupportMappable
    {
        overlaps.Clear();
        var (position, rotation) = (pose.Position3D, pose.Orientation);
        ShapeHelper.CalculateBoundingBox(shape, rotation, position, out var box);
        var collector = new OverlapCollector<T> { Found = overlaps, Mask = layers, Shape = shape, Rotation = rotation, Position = position };
        tree.Query(ref collector, box);

        foreach (var collider in queryOnlyColliders.OnLayers(layers))
            if (collider.BoundsOverlap(box) && collider.Overlaps(shape, rotation, position)) overlaps.Add(collider);
        overlaps.Sort(static (a, b) => a.CreationNumber.CompareTo(b.CreationNumber));
        return CollectionsMarshal.AsSpan(overlaps);
    }

    private void SetLine(Vector2 from, Vector2 to, int layers)
    {
        mask = layers;
        start = new JVector(from.X, from.Y, 0);
        delta = new JVector(to.X - from.X, to.Y - from.Y, 0);
        length = delta.Length();
        lineBounds = new(JVector.Min(start, start + delta), JVector.Max(start, start + delta));
    }

    /// <summary>Whether the current line enters a query-only collider from outside.</summary>
    private bool TryHit(Collider collider, out JVector normal, out float fraction)
    {
        (normal, fraction) = (default, 0);
        return collider.BoundsOverlap(lineBounds) && collider.RayCast(start, delta, out normal, out fraction) && fraction > 0;
    }

    private Hit CreateHit(Collider collider, in JVector normal, float fraction) =>
        new(collider, new(start.X + fraction * delta.X, start.Y + fraction * delta.Y), new(normal.X, normal.Y), fraction * length);

    private struct OverlapCollector<T> : ISink<IDynamicTreeProxy> where T : ISupportMappable
    {
        public List<Collider> Found;
        public int Mask;
        public T Shape;
        public JQuaternion Rotation;
        public JVector Position;

        public void Add(in IDynamicTreeProxy proxy)
        {
            var collider = Physics.GetCollider(proxy);
            if ((Mask & 1 << collider.Object.Layer) == 0) return;
            var shape = (RigidBodyShape)proxy;
            ref var body = ref shape.RigidBody.Data;
            if (NarrowPhase.Overlap(Shape, shape, Rotation, body.Orientation, Position, body.Position))
                Found.Add(collider);
        }
    }
}
