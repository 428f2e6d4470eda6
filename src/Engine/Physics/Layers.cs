namespace Kelthorn.Engine;

/// <summary>
/// The names of the 32 layers that scene objects lie on. The game registers its own once, before anything asks for them; what collides with what is up
/// to <see cref="Physics.SetCollision"/>.
/// </summary>
public static class Layers
{
    public const int Default = 0;

    /// <summary>What lies here is left out by <see cref="Seen"/>.</summary>
    public const int IgnoreRaycast = 2;

    /// <summary>Mask of all layers but <see cref="IgnoreRaycast"/>.</summary>
    public const int Seen = ~(1 << IgnoreRaycast);

    private static readonly string?[] names = new string?[32];

    static Layers()
    {
        Register(Default, "Default");
        Register(IgnoreRaycast, "Ignore Raycast");
    }

    public static void Register(int number, string name)
    {
        if (names[number] is { } other && other != name) throw new ArgumentException($"Layer {number} is \"{other}\" already, it can't be \"{name}\" too.", nameof(number));
        names[number] = name;
    }

    public static int Number(string name)
    {
        int number = Array.IndexOf(names, name);
        return number >= 0 ? number : throw new ArgumentException($"There is no layer \"{name}\"; known are {string.Join(", ", names.OfType<string>())}.", nameof(name));
    }

    public static string Name(int number) => names[number] ?? $"Layer {number}";

    /// <summary>A bit for each of these layers.</summary>
    public static int Mask(params ReadOnlySpan<string> layers)
    {
        int mask = 0;
        foreach (string layer in layers) mask |= 1 << Number(layer);
        return mask;
    }
}
