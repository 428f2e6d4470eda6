namespace Kelthorn.Engine;

/// <summary>
/// Builder functions by path. A name that comes from a file, an event or another player is looked up here and nowhere else.
/// </summary>
public static class Templates
{
    private static readonly Dictionary<string, Func<Transform?, SceneObject>> known = [];

    public static void Register(string path, Func<Transform?, SceneObject> build) => known[path] = build;

    public static bool Exists(string path) => known.ContainsKey(path);

    /// <summary>Builds a new object below <paramref name="parent"/>; null, with an error in the log, if there is no such template.</summary>
    public static SceneObject? Create(string path, Transform? parent = null)
    {
        if (known.TryGetValue(path, out var build)) return Build(() => build(parent));
        Log.Error($"There is no template \"{path}\".");
        return null;
    }

    /// <summary>Builds a tree of objects so that all of them exist before the first is told that it was created.</summary>
    public static T Build<T>(Func<T> build)
    {
        using (Stage.Current.Build()) return build();
    }
}
