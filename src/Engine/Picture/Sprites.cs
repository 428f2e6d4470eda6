namespace Kelthorn.Engine;

/// <summary>Sprites by name, as settings and saved games write them. Each is made when it is first asked for, and stays the same object.</summary>
public static class Sprites
{
    private static readonly Dictionary<string, Func<Sprite>> makers = [];
    private static readonly Dictionary<string, Func<string, Sprite?>> folders = [];
    private static readonly Dictionary<string, Sprite> made = [];

    public static void Register(string name, Func<Sprite> make)
    {
        makers[name] = make;
        made.Remove(name);
    }

    /// <summary>Makes known whatever a function can paint.</summary>
    /// <param name="folder">What stands before the slash in their names.</param>
    /// <param name="make">Gets what stands behind it; null for a name that it doesn't know.</param>
    public static void RegisterFolder(string folder, Func<string, Sprite?> make) => folders[folder] = make;

    public static bool Exists(string name) => Find(name) is not null;

    /// <summary>Null, with an error in the log, if there is no such sprite.</summary>
    public static Sprite? Get(string name)
    {
        var sprite = Find(name);
        if (sprite is null) Log.Error($"There is no sprite \"{name}\".");
        return sprite;
    }

    private static Sprite? Find(string name)
    {
        if (made.TryGetValue(name, out var former)) return former;
        int slash = name.LastIndexOf('/');
        var sprite = makers.TryGetValue(name, out var make) ? make()
            : slash >= 0 && folders.TryGetValue(name[..slash], out var makeOne) ? makeOne(name[(slash + 1)..]) : null;
        if (sprite is not null) made[name] = sprite;
        return sprite;
    }
}
