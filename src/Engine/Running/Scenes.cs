namespace Kelthorn.Engine;

/// <summary>Manages the scenes of a <see cref="Stage"/>. Scenes are registered by name and loaded at the end of a frame.</summary>
public sealed class Scenes
{
    private readonly Stage stage;
    private readonly Dictionary<string, Action> builders = [];
    private readonly List<Scene> loaded = [];
    private readonly Queue<Action> pendingLoads = new();

    internal Scenes(Stage stage)
    {
        this.stage = stage;
        Persistent = new Scene("Kept");
        Active = TargetScene = new Scene("Empty");
        loaded.AddRange([Persistent, Active]);
    }

    public Scene Active { get; private set; }

    /// <summary>Scene for objects that survive scene changes.</summary>
    public Scene Persistent { get; }

    /// <summary>The scene to which new objects without a parent are added.</summary>
    internal Scene TargetScene { get; private set; }

    internal IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Raised during a scene change, after the old objects have been destroyed and before the new ones are created.</summary>
    public event Action<Scene>? ActiveChanged;

    /// <summary>Raised after a scene has been loaded, but before <see cref="Component.OnStarted"/> is called on its components.</summary>
    public event Action<Scene>? SceneLoaded;

    /// <summary>Registers a scene so that it can be loaded by name.</summary>
    /// <param name="name">Name of the scene.</param>
    /// <param name="build">Creates the scene's objects. Called each time the scene is loaded.</param>
    public void Register(string name, Action build) => builders[name] = build;

    /// <summary>Replaces the active scene at the end of the current frame. Persistent objects stay.</summary>
    public void Load(string name)
    {
        Action build = FindBuilder(name);
        pendingLoads.Enqueue(() =>
        {
            DestroyObjects(Active);
            Active = new Scene(name);
            loaded.Add(Active);
            stage.RunGuarded(() => ActiveChanged?.Invoke(Active), "ActiveChanged");
            Fill(Active, build);
        });
    }

    /// <summary>
    /// Loads the scenes requested so far. Scenes requested while these are loading are loaded at the end of the next frame.
    /// </summary>
    internal void RunPendingLoads()
    {
        for (int count = pendingLoads.Count; count > 0; count--) pendingLoads.Dequeue()();
    }

    /// <summary>Destroys all objects. Persistent objects are destroyed last, because other objects may need them until then.</summary>
    internal void DestroyAllObjects()
    {
        foreach (var scene in loaded.ToArray())
        {
            if (scene != Persistent) DestroyObjects(scene);
        }
        DestroyObjects(Persistent);
        DestroyObjects(Active); // persistent objects may have created new ones there
    }

    private Action FindBuilder(string name) => builders.TryGetValue(name, out var build)
        ? build
        : throw new ArgumentException($"There is no scene \"{name}\". Known scenes: {string.Join(", ", builders.Keys)}.", nameof(name));

    private void Fill(Scene scene, Action build)
    {
        using (stage.DelayCallbacks())
        {
            TargetScene = scene;
            stage.RunGuarded(build, $"scene {scene.Name}");
            TargetScene = Active;
        }
        stage.RunGuarded(() => SceneLoaded?.Invoke(scene), "SceneLoaded");
    }

    private void DestroyObjects(Scene scene)
    {
        // Objects may create new ones while they are being destroyed. The limit prevents an endless loop.
        const int maxRounds = 10;
        for (int round = 0; round < maxRounds && scene.Roots.Count > 0; round++)
        {
            foreach (var root in scene.Roots.ToArray()) root.DestroyNow();
        }
        loaded.Remove(scene);
    }
}
