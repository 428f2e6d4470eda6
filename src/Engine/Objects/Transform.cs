using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Place, turn and size of a scene object, relative to its parent. World: x to the right, y up, play in the plane z = 0; z orders the drawing.
/// An archer that looks left is turned by 180 degrees about the vertical axis.
/// </summary>
public class Transform
{
    private readonly List<Transform> children = [];
    private Vector3 localPosition, localScale = Vector3.One;
    private Quaternion localRotation = Quaternion.Identity;
    private Matrix4x4 world = Matrix4x4.Identity;
    private bool stale = true;

    internal Transform(SceneObject owner) => Object = owner;

    public SceneObject Object { get; }

    public Transform? Parent { get; private set; }

    public IReadOnlyList<Transform> Children => children;

    /// <summary>Grows whenever any object moves: as long as it stays, nothing that was worked out from places has to be looked at.</summary>
    internal static long Moves { get; private set; }

    /// <summary>Grows whenever this object may have moved in the world; who keeps something worked out from its place compares this.</summary>
    public int Version { get; private set; }

    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set { localPosition = value; Moved(); }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set { localRotation = value; Moved(); }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set { localScale = value; Moved(); }
    }

    /// <summary>Turn about the z axis in degrees, anticlockwise.</summary>
    public float LocalAngle
    {
        get => Angles.OfZ(localRotation);
        set => LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, value * Angles.ToRadians);
    }

    /// <summary>From this object's own space to the world; row vectors, as in System.Numerics.</summary>
    public Matrix4x4 World
    {
        get
        {
            if (!stale) return world;
            var local = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation) * Matrix4x4.CreateTranslation(LocalPosition);
            world = Parent is null ? local : local * Parent.World;
            stale = false;
            return world;
        }
    }

    public Vector3 Position
    {
        get => World.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get
        {
            var rotation = localRotation;
            for (var at = Parent; at is not null; at = at.Parent) rotation = at.localRotation * at.Mirrored(rotation);
            return Parent is null ? rotation : Quaternion.Normalize(rotation);
        }
        set => LocalRotation = Parent is null ? value : Quaternion.Normalize(Parent.ToLocal(value));
    }

    /// <summary>Turn about the world's z axis in degrees.</summary>
    public float Angle
    {
        get => Angles.OfZ(Rotation);
        set => Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, value * Angles.ToRadians);
    }

    /// <summary>The lengths of the three axes in the world.</summary>
    public Vector3 WorldScale
    {
        get
        {
            var m = World;
            return new(new Vector3(m.M11, m.M12, m.M13).Length(), new Vector3(m.M21, m.M22, m.M23).Length(), new Vector3(m.M31, m.M32, m.M33).Length());
        }
    }

    public Vector3 Right => Direction(Vector3.UnitX);
    public Vector3 Up => Direction(Vector3.UnitY);
    public Vector3 Forward => Direction(Vector3.UnitZ);

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, World);

    public Vector3 ToLocal(Vector3 point) => Matrix4x4.Invert(World, out var back) ? Vector3.Transform(point, back) : default;

    /// <summary>A direction of this object's own space in the world, of length 1.</summary>
    public Vector3 Direction(Vector3 local) => Vector3.Transform(local, Rotation);

    /// <summary>Puts this object below another, or at the top of its scene.</summary>
    /// <param name="keepWorld">Stay where it is in the world; otherwise it keeps its place relative to the parent.</param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (parent == Parent) return;
        for (var at = parent; at is not null; at = at.Parent)
            if (at == this) throw new InvalidOperationException($"{Object.Path} can't go below {parent!.Object.Path}, which is below it.");

        var (position, rotation, scale) = (Position, Rotation, WorldScale * Sides);
        var former = Parent;
        if (former is null) Object.Scene.Roots.Remove(Object);
        else former.children.Remove(this);

        Parent = parent;
        if (parent is null) Object.Scene.Roots.Add(Object);
        else
        {
            parent.children.Add(this);
            if (parent.Object.Scene != Object.Scene) Object.MoveTo(parent.Object.Scene);
        }
        if (keepWorld)
        {
            (Position, Rotation) = (position, rotation);
            var over = parent is null ? Vector3.One : parent.WorldScale * parent.Sides;
            localScale = new(Share(scale.X, over.X, localScale.X), Share(scale.Y, over.Y, localScale.Y), Share(scale.Z, over.Z, localScale.Z));
        }
        Moved();
        Object.FollowParent();
        former?.TellChildrenChanged();
        parent?.TellChildrenChanged();
    }

    private static float Share(float world, float parent, float former) => parent == 0 ? former : world / parent;

    /// <summary>-1 for each axis that negative scales, its own and those above, have turned over.</summary>
    private Vector3 Sides
    {
        get
        {
            var sides = Vector3.One;
            for (var at = this; at is not null; at = at.Parent) sides *= SidesOf(at.localScale);
            return sides;
        }
    }

    private static Vector3 SidesOf(Vector3 scale) => new(MathF.CopySign(1, scale.X), MathF.CopySign(1, scale.Y), MathF.CopySign(1, scale.Z));

    /// <summary>A turn below this object as one sees it past its scale: a mirror turns it the other way round.</summary>
    private Quaternion Mirrored(Quaternion rotation)
    {
        if (localScale is { X: >= 0, Y: >= 0, Z: >= 0 }) return rotation;
        var sides = SidesOf(localScale);
        return new(new Vector3(rotation.X, rotation.Y, rotation.Z) * sides * (sides.X * sides.Y * sides.Z), rotation.W);
    }

    /// <summary>A turn in the world as what hangs below this object has to take it.</summary>
    private Quaternion ToLocal(Quaternion rotation) =>
        Mirrored(Quaternion.Inverse(localRotation) * (Parent?.ToLocal(rotation) ?? rotation));

    /// <summary>Where it stands among its siblings: later ones are drawn over earlier ones.</summary>
    public int SiblingIndex
    {
        get => Siblings()?.IndexOf(this) ?? Object.Scene.Roots.IndexOf(Object);
        set
        {
            if (Siblings() is not { } siblings)
            {
                var roots = Object.Scene.Roots;
                roots.Remove(Object);
                roots.Insert(Math.Clamp(value, 0, roots.Count), Object);
                return;
            }
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent!.TellChildrenChanged();
        }
    }

    public void BringToFront() => SiblingIndex = int.MaxValue;

    public void SendToBack() => SiblingIndex = 0;

    /// <summary>A child by name, or by names with slashes between them.</summary>
    public Transform? Find(string path)
    {
        int slash = path.IndexOf('/');
        string name = slash < 0 ? path : path[..slash];
        foreach (var child in children)
            if (child.Object.Name == name) return slash < 0 ? child : child.Find(path[(slash + 1)..]);
        return null;
    }

    public bool IsBelow(Transform other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == other) return true;
        return false;
    }

    /// <summary>What was worked out from its place no longer holds, for it and for all below it.</summary>
    protected internal void Moved()
    {
        Version++;
        Moves++;
        stale = true;
        foreach (var child in children) child.OnParentMoved();
    }

    private protected virtual void OnParentMoved() => Moved();

    internal void Leave()
    {
        var former = Parent;
        former?.children.Remove(this);
        Parent = null;
        former?.TellChildrenChanged();
    }

    private List<Transform>? Siblings() => Parent?.children;

    private void TellChildrenChanged()
    {
        if (Object.IsDestroyed) return;
        foreach (var component in Object.Components.ToArray())
            if (component.IsRunning) component.Guarded(component.OnChildrenChanged);
    }
}
