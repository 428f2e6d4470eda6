namespace Kelthorn.Engine;

/// <summary>
/// Registry of named sprites. Settings and saved games refer to sprites by these names. Each sprite is created on first use and then
/// reused.
/// </summary>
public static class Sprites
{
    private static readonly Dictionary<string, Func<Sprite>> factories = [];
    private static readonly Dictionary<string, Func<string, Sprite?>> folderFactories = [];
    private static readonly Dictionary<string, Sprite> createdSprites = [];

    /// <summary>Registers a function that creates the sprite with the given name. Replaces any earlier sprite with that name.</summary>
    public static void Register(string name, Func<Sprite> make)
    {
        factories[name] = make;
        createdSprites.Remove(name);
    }

    /// <summary>Registers a function that creates all sprites in a folder.</summary>
    /// <param name="folder">Sprite name prefix, up to but not including the last slash.</param>
    /// <param name="make">Creates a sprite from the part of its name after the last slash. Returns null if there is no such sprite.</param>
    public static void RegisterFolder(string folder, Func<string, Sprite?> make) => folderFactories[folder] = make;

    public static bool Exists(string name) => Find(name) is not null;

    /// <summary>Returns the sprite with the given name. If there is none, logs an error and returns null.</summary>
    public static Sprite? Get(string name)
    {
        var sprite = Find(name);
        if (sprite is null) Log.Error($"There is no sprite \"{name}\".");
        return sprite;
    }

    private static Sprite? Find(string name)
    {
        if (createdSprites.TryGetValue(name, out var existing)) return existing;

        var sprite = Create(name);
        if (sprite is not null) createdSprites[name] = sprite;
        return sprite;
    }

    private static Sprite? Create(string name)
    {
        if (factories.TryGetValue(name, out var make)) return make();

        int slash = name.LastIndexOf('/');
        if (slash >= 0 && folderFactories.TryGetValue(name[..slash], out var makeOne))
            return makeOne(name[(slash + 1)..]);
        return null;
    }
}
