using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Colours of the four rarities. 0 is normal, 1 is rare, 2 is epic and 3 is legendary.</summary>
public static class Rarity
{
    /// <summary>Provides the rarity colours. Called only once. Set this before drawing anything that has a rarity.</summary>
    public static Func<IRarityColors> Source { get; set; } =
        static () => throw new InvalidOperationException("Rarities have no colours yet: set Rarity.Source.");

    private static readonly Lazy<IRarityColors> colors = new(static () => Source());
    private static readonly Lazy<PaperWorld[]> worlds = new(static () => [.. colors.Value.Tones.Select(CreateWorld)]);

    /// <summary>Colours for progress bars and for the strips below cards, indexed by rarity.</summary>
    public static IReadOnlyList<SKColor> Colors => colors.Value.Frames;

    /// <summary>Text colours, indexed by rarity.</summary>
    public static IReadOnlyList<SKColor> TextColors => colors.Value.Texts;

    /// <summary>Colour palettes of the rarities, indexed by rarity. Tone 4 is the rarity's main colour.</summary>
    public static PaperWorld[] Worlds => worlds.Value;

    private static PaperWorld CreateWorld(IReadOnlyList<SKColor> tones, int rarity) =>
        new($"Rarity {rarity}", PaperWorld.Castle.Scenery, new(Style.W / 2, 700), [.. tones.Select(static tone => (uint)tone)]);
}
