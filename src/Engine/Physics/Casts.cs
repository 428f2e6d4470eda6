using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>Finds colliders in the world without allocating. What is returned holds until the next question.</summary>
internal sealed class Casts
{
    private readonly DynamicTree tree;
    private readonly DynamicTree.RayCastFilterPre isAsked;
    private readonly DynamicTree.RayCastFilterPost isEntered, collect;
    private readonly List<Hit> hits = [];
    private readonly List<Collider> found = [];
    private int mask;
    private JVector start, way;
    private float length;

    public Casts(DynamicTree tree)
    {
        this.tree = tree;
        isAsked = proxy => (mask & 1 << Physics.ColliderOf(proxy).Object.Layer) != 0;
        isEntered = static result => result.Lambda > 0;             // 0: the line starts inside
        collect = result =>
        {
            if (result.Lambda > 0) hits.Add(Met(result.Entity!, result.Normal, result.Lambda));
            return false;                                           // refused, so that the search goes on
        };
    }

    public bool First(Vector2 from, Vector2 to, int layers, out Hit hit)
    {
        Aim(from, to, layers);
        bool met = tree.RayCast(start, way, 1.0001f, isAsked, isEntered, out var proxy, out var normal, out float part);
        hit = met ? Met(proxy!, normal, part) : default;
        return met;
    }

    public ReadOnlySpan<Hit> All(Vector2 from, Vector2 to, int layers)
    {
        Aim(from, to, layers);
        hits.Clear();
        tree.RayCast(start, way, 1.0001f, isAsked, collect, out _, out _, out _);
        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        return CollectionsMarshal.AsSpan(hits);
    }

    public ReadOnlySpan<Collider> Overlaps<T>(T shape, PlanePose pose, int layers) where T : ISupportMappable
    {
        found.Clear();
        var (place, turn) = (pose.Place, pose.Turn);
        ShapeHelper.CalculateBoundingBox(shape, turn, place, out var box);
        var net = new Net<T> { Found = found, Mask = layers, Shape = shape, Turn = turn, Place = place };
        tree.Query(ref net, box);
        found.Sort(static (a, b) => a.Age.CompareTo(b.Age));
        return CollectionsMarshal.AsSpan(found);
    }

    private void Aim(Vector2 from, Vector2 to, int layers)
    {
        mask = layers;
        (start, way) = (new JVector(from.X, from.Y, 0), new JVector(to.X - from.X, to.Y - from.Y, 0));
        length = way.Length();
    }

    private Hit Met(IDynamicTreeProxy proxy, in JVector normal, float part) =>
        new(Physics.ColliderOf(proxy), new(start.X + part * way.X, start.Y + part * way.Y), new(normal.X, normal.Y), part * length);

    private struct Net<T> : ISink<IDynamicTreeProxy> where T : ISupportMappable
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
