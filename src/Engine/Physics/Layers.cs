namespace Kelthorn.Engine;

/// <summary>
/// Names of the 32 layers for scene objects. The game registers its own layers once, before anything looks them up. Use
/// <see cref="Physics.SetCollision"/> to choose which layers collide.
/// </summary>
public static class Layers
{
    public const int Default = 0;

    /// <summary>Layer for objects that raycasts with <see cref="DefaultCastMask"/> ignore.</summary>
    public const int IgnoreRaycast = 2;

    /// <summary>Default raycast mask, which includes all layers except <see cref="IgnoreRaycast"/>.</summary>
    public const int DefaultCastMask = ~(1 << IgnoreRaycast);

    private static readonly string?[] names = new string?[32];

    static Layers()
    {
        Register(Default, "Default");
        Register(IgnoreRaycast, "Ignore Raycast");
    }

    public static void Register(int number, string name)
    {
        if (names[number] is { } other && other != name)
            throw new ArgumentException($"Layer {number} is already called \"{other}\", so it can't be called \"{name}\".", nameof(number));
        names[number] = name;
    }

    public static int Number(string name)
    {
        int number = Array.IndexOf(names, name);
        if (number >= 0) return number;
        throw new ArgumentException($"There is no layer called \"{name}\". Registered layers: {string.Join(", ", names.OfType<string>())}.", nameof(name));
    }

    public static string Name(int number) => names[number] ?? $"Layer {number}";

    /// <summary>Returns a bit mask of the layers with the given names.</summary>
    public static int Mask(params ReadOnlySpan<string> layers)
    {
        int mask = 0;
        foreach (string layer in layers) mask |= 1 << Number(layer);
        return mask;
    }
}
