namespace Kelthorn.Engine;

/// <summary>The scenes of a stage: which there are by name, and which are there now. Loads and unloads are carried out at the end of the frame.</summary>
public sealed class Scenes
{
    private readonly Stage stage;
    private readonly Dictionary<string, Action> builders = [];
    private readonly List<Scene> loaded = [];
    private readonly Queue<Action> asked = new();

    internal Scenes(Stage stage)
    {
        this.stage = stage;
        Persistent = new Scene("Kept");
        Active = Building = new Scene("Empty");
        loaded.AddRange([Persistent, Active]);
    }

    public Scene Active { get; private set; }

    /// <summary>Holds what outlives scenes.</summary>
    public Scene Persistent { get; }

    /// <summary>Where new objects without a parent go.</summary>
    internal Scene Building { get; private set; }

    internal IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>The former scene's objects are gone, the new one's don't exist yet.</summary>
    public event Action<Scene>? ActiveChanged;

    /// <summary>All objects of the scene were told that they are created; none has started.</summary>
    public event Action<Scene>? SceneLoaded;

    /// <summary>Makes a scene known; the function builds its objects.</summary>
    public void Register(string name, Action build) => builders[name] = build;

    /// <summary>Replaces everything but the kept objects.</summary>
    public void Load(string name)
    {
        Action build = Builder(name);
        asked.Enqueue(() =>
        {
            Empty(Active);
            Active = new Scene(name);
            loaded.Add(Active);
            stage.Guard(() => ActiveChanged?.Invoke(Active), "ActiveChanged");
            Fill(Active, build);
        });
    }

    internal void CarryOut()
    {
        for (int count = asked.Count; count > 0; count--) asked.Dequeue()();
    }

    /// <summary>What outlives scenes goes last: the others may need it for what they do at their end.</summary>
    internal void EmptyAll()
    {
        foreach (var scene in loaded.ToArray())
            if (scene != Persistent) Empty(scene);
        Empty(Persistent);
        Empty(Active); // for what that has made while it went
    }

    private Action Builder(string name) => builders.TryGetValue(name, out var build)
        ? build
        : throw new ArgumentException($"There is no scene \"{name}\"; known are {string.Join(", ", builders.Keys)}.", nameof(name));

    private void Fill(Scene scene, Action build)
    {
        using (stage.Build())
        {
            Building = scene;
            stage.Guard(build, $"scene {scene.Name}");
            Building = Active;
        }
        stage.Guard(() => SceneLoaded?.Invoke(scene), "SceneLoaded");
    }

    private void Empty(Scene scene)
    {
        // What goes may make new objects, which have to go too; but not for ever.
        for (int round = 0; round < 10 && scene.Roots.Count > 0; round++)
            foreach (var root in scene.Roots.ToArray()) root.DestroyNow();
        loaded.Remove(scene);
    }
}
