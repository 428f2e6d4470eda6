namespace Kelthorn.Engine;

/// <summary>Sprites by name, as settings and saved games write them. Each is made when it is first asked for, and stays the same object.</summary>
public static class Sprites
{
    private static readonly Dictionary<string, Func<Sprite>> makers = [];
    private static readonly Dictionary<string, Sprite> made = [];

    public static IEnumerable<string> Names => makers.Keys;

    public static void Register(string name, Func<Sprite> make)
    {
        makers[name] = make;
        made.Remove(name);
    }

    public static bool Exists(string name) => makers.ContainsKey(name);

    /// <summary>Null, with an error in the log, if there is no such sprite.</summary>
    public static Sprite? Get(string name)
    {
        if (made.TryGetValue(name, out var sprite)) return sprite;
        if (makers.TryGetValue(name, out var make)) return made[name] = make();
        Log.Error($"There is no sprite \"{name}\".");
        return null;
    }
}
