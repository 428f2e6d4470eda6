using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Position, rotation and scale of a scene object, relative to its parent. In the world, x points right and y points up. The game takes
/// place at z = 0. Objects with the same sorting order are drawn from the highest z to the lowest. An archer facing left is rotated by 180
/// degrees about the y axis.
/// </summary>
public class Transform
{
    private readonly List<Transform> children = [];
    private Vector3 localPosition, localScale = Vector3.One;
    private Quaternion localRotation = Quaternion.Identity;
    private Matrix4x4 world = Matrix4x4.Identity;
    private bool isWorldStale = true;

    internal Transform(SceneObject owner) => Object = owner;

    public SceneObject Object { get; }

    public Transform? Parent { get; private set; }

    public IReadOnlyList<Transform> Children => children;

    /// <summary>Incremented whenever any object may have moved. Compare it to check whether cached positions are still valid.</summary>
    internal static long MoveCount { get; private set; }

    /// <summary>
    /// Incremented whenever this object may have moved in world space. Compare it to check whether a cached position is still valid.
    /// </summary>
    public int Version { get; private set; }

    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set { localPosition = value; OnMoved(); }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set { localRotation = value; OnMoved(); }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set { localScale = value; OnMoved(); }
    }

    /// <summary>
    /// Rotation about the z axis relative to the parent, in degrees anticlockwise. Setting it removes any rotation about other axes.
    /// </summary>
    public float LocalAngle
    {
        get => Angles.AboutZ(localRotation);
        set => LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, value * Angles.ToRadians);
    }

    /// <summary>Local-to-world matrix, for row vectors as in System.Numerics.</summary>
    public Matrix4x4 WorldMatrix
    {
        get
        {
            if (!isWorldStale) return world;
            var local = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation) * Matrix4x4.CreateTranslation(LocalPosition);
            world = Parent is null ? local : local * Parent.WorldMatrix;
            isWorldStale = false;
            return world;
        }
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get
        {
            var rotation = localRotation;
            for (var node = Parent; node is not null; node = node.Parent) rotation = node.localRotation * node.ApplyMirroring(rotation);
            return Parent is null ? rotation : Quaternion.Normalize(rotation);
        }
        set => LocalRotation = Parent is null ? value : Quaternion.Normalize(Parent.ToLocal(value));
    }

    /// <summary>Rotation about the world's z axis, in degrees anticlockwise. Setting it removes any rotation about other axes.</summary>
    public float Angle
    {
        get => Angles.AboutZ(Rotation);
        set => Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, value * Angles.ToRadians);
    }

    /// <summary>World-space scale along each of the object's local axes. Never negative, even if the object is mirrored.</summary>
    public Vector3 WorldScale
    {
        get
        {
            var m = WorldMatrix;
            return new(
                new Vector3(m.M11, m.M12, m.M13).Length(),
                new Vector3(m.M21, m.M22, m.M23).Length(),
                new Vector3(m.M31, m.M32, m.M33).Length());
        }
    }

    public Vector3 Right => ToWorldDirection(Vector3.UnitX);
    public Vector3 Up => ToWorldDirection(Vector3.UnitY);
    public Vector3 Forward => ToWorldDirection(Vector3.UnitZ);

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, WorldMatrix);

    public Vector3 ToLocal(Vector3 point) => Matrix4x4.Invert(WorldMatrix, out var back) ? Vector3.Transform(point, back) : default;

    /// <summary>Converts a direction from local to world space without changing its length.</summary>
    public Vector3 ToWorldDirection(Vector3 localDirection) => Vector3.Transform(localDirection, Rotation);

    /// <summary>Moves this object to another parent.</summary>
    /// <param name="parent">The new parent, or null for the top level of the scene.</param>
    /// <param name="keepWorld">
    /// Whether to keep the object's world position, rotation and scale. Otherwise, the local values are kept.
    /// </param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (parent == Parent) return;
        for (var node = parent; node is not null; node = node.Parent)
        {
            if (node == this)
                throw new InvalidOperationException($"{Object.Path} can't be moved below {parent!.Object.Path}, which is the same object or a descendant.");
        }

        var position = Position;
        var rotation = Rotation;
        var scale = WorldScale * WorldScaleSigns;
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
            Position = position;
            Rotation = rotation;
            var parentScale = parent is null ? Vector3.One : parent.WorldScale * parent.WorldScaleSigns;
            localScale = new(
                ToLocalScale(scale.X, parentScale.X, localScale.X),
                ToLocalScale(scale.Y, parentScale.Y, localScale.Y),
                ToLocalScale(scale.Z, parentScale.Z, localScale.Z));
        }

        OnMoved();
        Object.UpdateIsActive();
        former?.NotifyChildrenChanged();
        parent?.NotifyChildrenChanged();
    }

    /// <summary>Converts a world scale along one axis to a local scale.</summary>
    /// <param name="worldScale">World scale of the object.</param>
    /// <param name="parentScale">World scale of the parent.</param>
    /// <param name="fallback">Value to return if the parent's scale is 0.</param>
    private static float ToLocalScale(float worldScale, float parentScale, float fallback) => parentScale == 0 ? fallback : worldScale / parentScale;

    /// <summary>
    /// Signs of the world scale: -1 for each axis that is mirrored by this object and its ancestors combined, otherwise 1.
    /// </summary>
    private Vector3 WorldScaleSigns
    {
        get
        {
            var signs = Vector3.One;
            for (var node = this; node is not null; node = node.Parent) signs *= SignsOf(node.localScale);
            return signs;
        }
    }

    private static Vector3 SignsOf(Vector3 scale) => new(MathF.CopySign(1, scale.X), MathF.CopySign(1, scale.Y), MathF.CopySign(1, scale.Z));

    /// <summary>
    /// Adjusts a child's rotation for mirroring by this object's scale. A negative x scale, for example, reverses rotations about y and z.
    /// </summary>
    private Quaternion ApplyMirroring(Quaternion rotation)
    {
        if (localScale is { X: >= 0, Y: >= 0, Z: >= 0 }) return rotation;
        var signs = SignsOf(localScale);
        return new(new Vector3(rotation.X, rotation.Y, rotation.Z) * signs * (signs.X * signs.Y * signs.Z), rotation.W);
    }

    /// <summary>Converts a rotation from world space to this object's local space.</summary>
    private Quaternion ToLocal(Quaternion rotation) =>
        ApplyMirroring(Quaternion.Inverse(localRotation) * (Parent?.ToLocal(rotation) ?? rotation));

    /// <summary>Index of this object among its siblings. On a canvas, later siblings are drawn over earlier ones.</summary>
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
            Parent!.NotifyChildrenChanged();
        }
    }

    public void BringToFront() => SiblingIndex = int.MaxValue;

    public void SendToBack() => SiblingIndex = 0;

    /// <summary>
    /// Returns the child with the given name, or null if there is none. For deeper descendants, pass a path such as "Panel/Button".
    /// </summary>
    public Transform? Find(string path)
    {
        int slash = path.IndexOf('/');
        string name = slash < 0 ? path : path[..slash];
        foreach (var child in children)
            if (child.Object.Name == name) return slash < 0 ? child : child.Find(path[(slash + 1)..]);
        return null;
    }

    /// <summary>Whether this object is <paramref name="other"/> or one of its descendants.</summary>
    public bool IsWithin(Transform other)
    {
        for (var node = this; node is not null; node = node.Parent)
            if (node == other) return true;
        return false;
    }

    /// <summary>
    /// Invalidates the world matrix of this object and its descendants. Called after every change of position, rotation or scale.
    /// </summary>
    protected internal void OnMoved()
    {
        Version++;
        MoveCount++;
        isWorldStale = true;
        foreach (var child in children) child.OnParentMoved();
    }

    private protected virtual void OnParentMoved() => OnMoved();

    internal void DetachFromParent()
    {
        var former = Parent;
        former?.children.Remove(this);
        Parent = null;
        former?.NotifyChildrenChanged();
    }

    private List<Transform>? Siblings() => Parent?.children;

    private void NotifyChildrenChanged()
    {
        if (Object.IsDestroyed) return;
        foreach (var component in Object.Components.ToArray())
            if (component.IsRunning) component.RunGuarded(component.OnChildrenChanged);
    }
}
