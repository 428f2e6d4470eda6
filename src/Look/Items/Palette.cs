using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// Named colours used in the item table. They are the same in every world, except for "night". None of them is a team colour.
/// </summary>
internal static class Palette
{
    /// <summary>Stands for the colour "night" until <see cref="ForWorld"/> replaces it with a dark tone of the current world.</summary>
    private static readonly SKColor NightPlaceholder = new(1, 1, 1);

    /// <summary>Replaces the placeholder for "night" with a dark tone of the given world. Returns all other colours unchanged.</summary>
    public static SKColor ForWorld(PaperWorld world, SKColor color) => color == NightPlaceholder ? world.Tone(7.05f) : color;

    private static readonly Dictionary<string, SKColor> All = new()
    {
        ["bone"] = Style.Rgb(0xF6E7C8),
        ["sand"] = Style.Rgb(0xDDB27C),
        ["wood"] = Style.Wood,
        ["cocoa"] = Style.Rgb(0x7A4638),
        ["gold"] = Style.Gold,
        ["amber"] = Style.Rgb(0xF28A1E),
        ["brick"] = Style.Rgb(0xB9442B),
        ["wine"] = Style.Rgb(0xA3274F),
        ["rose"] = Style.Rgb(0xF291B2),
        ["violet"] = Style.Rgb(0x9B6BDB),
        ["plum"] = Style.Rgb(0x633C9C),
        ["blue"] = Style.Rgb(0x3A6FD8),
        ["sky"] = Style.Frost,
        ["steel"] = Style.Steel,
        ["slate"] = Style.Rgb(0x6F7FA6),
        ["night"] = NightPlaceholder,
        ["lime"] = Style.Rgb(0xA9C93B),
        ["moss"] = Style.Rgb(0x5C7F35),
    };

    public static IReadOnlyDictionary<string, SKColor> Colors => All;

    public static bool TryGet(string name, out SKColor color) => All.TryGetValue(name, out color);
}
