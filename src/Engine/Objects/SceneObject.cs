using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>A named place in a scene that carries components. Its <see cref="Transform"/> says where it is and whose child.</summary>
public sealed class SceneObject : EngineObject
{
    private readonly List<Component> components = [];
    private bool activeSelf = true;

    /// <summary>Makes an object below <paramref name="parent"/>, or at the top of the active scene. Children of a rectangle are rectangles.</summary>
    public SceneObject(string name = "Object", Transform? parent = null, bool rect = false)
    {
        Stage = Stage.Current;
        Name = name;
        Transform = rect || parent is RectTransform ? new RectTransform(this) : new Transform(this);
        Scene = parent?.Object.Scene ?? Stage.Scenes.Building;
        if (parent is null) Scene.Roots.Add(this);
        else Transform.SetParent(parent, keepWorld: false);
        IsActive = parent?.Object.IsActive ?? true;
    }

    internal Stage Stage { get; }

    public string Name { get; set; }

    /// <summary>A free word by which some objects are told apart.</summary>
    public string Tag { get; set; } = "";

    /// <summary>Collision and camera layer, 0 to 31; 0 is the default layer.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            LayerChanges++;
        }
    }

    /// <summary>Grows whenever any object changes its layer.</summary>
    internal static long LayerChanges { get; private set; }

    public Transform Transform { get; }

    /// <summary>The transform of something on a canvas.</summary>
    public RectTransform Rect => Transform as RectTransform ?? throw new InvalidOperationException($"{Path} is not on a canvas: make it with rect: true or below a rectangle.");

    public Scene Scene { get; internal set; }

    /// <summary>Whether it would be active if all its ancestors are.</summary>
    public bool ActiveSelf => activeSelf;

    /// <summary>Active together with all its ancestors: only then do its components get calls.</summary>
    public bool IsActive { get; private set; }

    public IReadOnlyList<Component> Components => components;

    /// <summary>Names from the top of the scene down to this object, for messages.</summary>
    public string Path => Transform.Parent is { } parent ? parent.Object.Path + "/" + Name : Name;

    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        setUp?.Invoke(component);
        return Add(component);
    }

    /// <summary>Takes a component whose fields are set already.</summary>
    public T Add<T>(T component) where T : Component
    {
        if (IsDestroyed) throw new InvalidOperationException($"{Path} was destroyed: nothing can be added to it.");
        component.Attach(this);
        components.Add(component);
        Stage.Register(component);
        return component;
    }

    /// <summary>The first component of this class or interface on this object.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T it) return it;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    public IEnumerable<T> GetAll<T>() where T : class => components.OfType<T>();

    /// <summary>The first on this object or on its nearest ancestor that has one.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = Transform; at is not null; at = at.Parent)
            if (at.Object.Get<T>() is { } it) return it;
        return null;
    }

    /// <summary>The first on this object or below it, depth first.</summary>
    public T? GetInChildren<T>(bool inactiveToo = false) where T : class => GetAllInChildren<T>(inactiveToo).FirstOrDefault();

    public IEnumerable<T> GetAllInChildren<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsActive) yield break;
        foreach (var component in components.ToArray())
            if (component is T it) yield return it;
        foreach (var child in Transform.Children.ToArray())
            foreach (var it in child.Object.GetAllInChildren<T>(inactiveToo)) yield return it;
    }

    public void SetActive(bool active)
    {
        if (IsDestroyed || activeSelf == active) return;
        activeSelf = active;
        FollowParent();
    }

    /// <summary>Works out anew whether this object is active, and tells those below it.</summary>
    internal void FollowParent()
    {
        bool active = activeSelf && (Transform.Parent?.Object.IsActive ?? true);
        if (active == IsActive || IsDestroyed) return;
        using (Stage.Build()) Spread(active);
    }

    private void Spread(bool active)
    {
        IsActive = active;
        foreach (var component in components.ToArray()) component.FollowActive();
        foreach (var child in Transform.Children.ToArray())
            if (child.Object.activeSelf && child.Object.IsActive != active && IsActive == active) child.Object.Spread(active);
    }

    /// <summary>Goes at the end of this frame, or so many seconds of game time later.</summary>
    public void Destroy(float delay = 0) => Stage.DestroyLater(this, delay);

    /// <summary>Goes at once, with all below it.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed) return;
        foreach (var child in Transform.Children.ToArray()) child.Object.DestroyNow();
        foreach (var component in components.ToArray()) component.DestroyNow();
        IsActive = false;
        IsDestroyed = true;
        if (Transform.Parent is null) Scene.Roots.Remove(this);
        Transform.Leave();
    }

    internal void Forget(Component component) => components.Remove(component);

    /// <summary>Outlives every change of scene.</summary>
    public void Keep()
    {
        if (Transform.Parent is not null) Transform.SetParent(null);
        MoveTo(Stage.Scenes.Persistent);
    }

    internal void MoveTo(Scene scene)
    {
        if (scene == Scene) return;
        if (Transform.Parent is null) { Scene.Roots.Remove(this); scene.Roots.Add(this); }
        Adopt(scene);
    }

    private void Adopt(Scene scene)
    {
        Scene = scene;
        foreach (var child in Transform.Children) child.Object.Adopt(scene);
    }

    /// <summary>Sets the layer of this object and of all below it.</summary>
    public void SetLayerOfAll(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children) child.Object.SetLayerOfAll(layer);
    }

    public Vector3 Position { get => Transform.Position; set => Transform.Position = value; }

    public override string ToString() => Path;
}
