using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// A named object in a scene. Components define its behaviour, and <see cref="Transform"/> holds its position and parent.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> components = [];
    private bool activeSelf = true;

    /// <summary>Creates an object without components.</summary>
    /// <param name="name">Name of the object. It doesn't have to be unique.</param>
    /// <param name="parent">The parent of the new object, or null for the top level of the current scene.</param>
    /// <param name="rect">Whether the object gets a <see cref="RectTransform"/>. Children of a RectTransform always get one.</param>
    public SceneObject(string name = "Object", Transform? parent = null, bool rect = false)
    {
        Stage = Stage.Current;
        Name = name;
        Transform = rect || parent is RectTransform ? new RectTransform(this) : new Transform(this);
        Scene = parent?.Object.Scene ?? Stage.Scenes.TargetScene;
        if (parent is null) Scene.Roots.Add(this);
        else Transform.SetParent(parent, keepWorld: false);
        IsActive = parent?.Object.IsActive ?? true;
    }

    internal Stage Stage { get; }

    public string Name { get; set; }

    /// <summary>Optional label that other code can use to identify this object.</summary>
    public string Tag { get; set; } = "";

    /// <summary>Layer index, from 0 to 31. Determines which objects this one collides with and which cameras show it.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            LayerChangeCount++;
        }
    }

    /// <summary>Incremented whenever any object changes its layer. Compare it to check whether cached layers are still valid.</summary>
    internal static long LayerChangeCount { get; private set; }

    public Transform Transform { get; }

    /// <summary>The object's transform as a <see cref="RectTransform"/>. Throws an exception if the object isn't on a canvas.</summary>
    public RectTransform Rect => Transform as RectTransform
        ?? throw new InvalidOperationException($"{Path} has no RectTransform. Create it with rect: true or below an object that has one.");

    public Scene Scene { get; internal set; }

    /// <summary>Whether the object itself is switched on, regardless of its ancestors.</summary>
    public bool ActiveSelf => activeSelf;

    /// <summary>Whether the object and all its ancestors are switched on. Only then do its components run.</summary>
    public bool IsActive { get; private set; }

    public IReadOnlyList<Component> Components => components;

    /// <summary>Path in the scene hierarchy, such as "Canvas/Panel/Button". Used in log messages.</summary>
    public string Path => Transform.Parent is { } parent ? parent.Object.Path + "/" + Name : Name;

    /// <summary>Creates a component and adds it to this object.</summary>
    /// <param name="setUp">Sets the component's properties before any of its callbacks run.</param>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        setUp?.Invoke(component);
        return Add(component);
    }

    /// <summary>Adds a component. Set its properties first, because its callbacks may run immediately.</summary>
    public T Add<T>(T component) where T : Component
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"Can't add a component to {Path}, because the object has been destroyed.");
        component.Attach(this);
        components.Add(component);
        Stage.Register(component);
        return component;
    }

    /// <summary>Returns the first component of the given class or interface on this object, or null if there is none.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T it) return it;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    public IEnumerable<T> GetAll<T>() where T : class => components.OfType<T>();

    /// <summary>
    /// Returns the nearest component of the given class or interface on this object or its ancestors, or null if there is none.
    /// </summary>
    public T? GetInParents<T>() where T : class
    {
        for (var node = Transform; node is not null; node = node.Parent)
            if (node.Object.Get<T>() is { } it) return it;
        return null;
    }

    /// <summary>
    /// Returns the first component of the given class or interface on this object or its descendants, searched depth first. Returns null if
    /// there is none.
    /// </summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class => GetAllInChildren<T>(includeInactive).FirstOrDefault();

    public IEnumerable<T> GetAllInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActive) yield break;
        foreach (var component in components.ToArray())
            if (component is T it) yield return it;
        foreach (var child in Transform.Children.ToArray())
            foreach (var it in child.Object.GetAllInChildren<T>(includeInactive)) yield return it;
    }

    public void SetActive(bool active)
    {
        if (IsDestroyed || activeSelf == active) return;
        activeSelf = active;
        UpdateIsActive();
    }

    /// <summary>
    /// Updates <see cref="IsActive"/> after this object or its parent was switched on or off, and notifies components and descendants.
    /// </summary>
    internal void UpdateIsActive()
    {
        bool active = activeSelf && (Transform.Parent?.Object.IsActive ?? true);
        if (active == IsActive || IsDestroyed) return;
        using (Stage.DelayCallbacks()) PropagateActive(active);
    }

    private void PropagateActive(bool active)
    {
        IsActive = active;
        foreach (var component in components.ToArray()) component.UpdateIsRunning();
        foreach (var child in Transform.Children.ToArray())
        {
            // A callback may have switched this object or the child on or off in the meantime.
            if (child.Object.activeSelf && child.Object.IsActive != active && IsActive == active)
                child.Object.PropagateActive(active);
        }
    }

    /// <summary>Destroys this object and all its descendants at the end of the frame, or after a delay.</summary>
    /// <param name="delay">Delay in seconds of game time.</param>
    public void Destroy(float delay = 0) => Stage.DestroyLater(this, delay);

    /// <summary>Destroys this object and all its descendants immediately.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed) return;
        foreach (var child in Transform.Children.ToArray()) child.Object.DestroyNow();
        foreach (var component in components.ToArray()) component.DestroyNow();

        IsActive = false;
        IsDestroyed = true;
        if (Transform.Parent is null) Scene.Roots.Remove(this);
        Transform.DetachFromParent();
    }

    internal void Forget(Component component) => components.Remove(component);

    /// <summary>Keeps this object alive across scene changes, and detaches it from its parent.</summary>
    public void MakePersistent()
    {
        if (Transform.Parent is not null) Transform.SetParent(null);
        MoveTo(Stage.Scenes.Persistent);
    }

    internal void MoveTo(Scene scene)
    {
        if (scene == Scene) return;
        if (Transform.Parent is null)
        {
            Scene.Roots.Remove(this);
            scene.Roots.Add(this);
        }
        SetSceneRecursively(scene);
    }

    private void SetSceneRecursively(Scene scene)
    {
        Scene = scene;
        foreach (var child in Transform.Children) child.Object.SetSceneRecursively(scene);
    }

    /// <summary>Sets the layer of this object and all its descendants.</summary>
    public void SetLayerRecursively(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children) child.Object.SetLayerRecursively(layer);
    }

    public Vector3 Position { get => Transform.Position; set => Transform.Position = value; }

    public override string ToString() => Path;
}
