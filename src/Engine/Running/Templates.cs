namespace Kelthorn.Engine;

/// <summary>
/// Registry of functions that create objects, keyed by path. Paths may come from files, seasonal events or other players, so only
/// registered objects can be created.
/// </summary>
public static class Templates
{
    private static readonly Dictionary<string, Func<Transform?, SceneObject>> builders = [];

    public static void Register(string path, Func<Transform?, SceneObject> build) => builders[path] = build;

    public static bool Exists(string path) => builders.ContainsKey(path);

    /// <summary>
    /// Creates an object from the template with the given path. Logs an error and returns null if there is no such template.
    /// </summary>
    public static SceneObject? Create(string path, Transform? parent = null)
    {
        if (builders.TryGetValue(path, out var build)) return Build(() => build(parent));
        Log.Error($"There is no template \"{path}\".");
        return null;
    }

    /// <summary>Runs a function that creates several objects. Their callbacks are delayed until all of them exist.</summary>
    public static T Build<T>(Func<T> build)
    {
        using (Stage.Current.DelayCallbacks()) return build();
    }
}
