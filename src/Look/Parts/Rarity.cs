using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// Normal, rare, epic, legendary: 0 to 3. Rarity is light: a rare thing has a stronger lamp, which reaches one to four sheets of paper.
/// </summary>
public static class Rarity
{
    /// <summary>Who knows the colours. Set it before anything that has a rarity is drawn; he is asked once.</summary>
    public static Func<IRarityColors> Source { get; set; } = static () => throw new InvalidOperationException("Rarities have no colours yet: set Rarity.Source.");

    private static readonly Lazy<IRarityColors> given = new(static () => Source());
    private static readonly Lazy<PaperWorld[]> worlds = new(static () => [.. given.Value.Tones.Select(Light)]);

    /// <summary>Of the strips below cards, and of bars.</summary>
    public static IReadOnlyList<SKColor> Colors => given.Value.Frames;

    /// <summary>Of words on a card.</summary>
    public static IReadOnlyList<SKColor> Texts => given.Value.Texts;

    /// <summary>Nine tones each, from its lamp to its ink, so a rarity lights a room like any world. Its things have tone 4.</summary>
    public static PaperWorld[] Worlds => worlds.Value;

    private static PaperWorld Light(IReadOnlyList<SKColor> tones, int rarity) =>
        new($"Rarity {rarity}", PaperWorld.Castle.Scenery, new(Style.W / 2, 700), [.. tones.Select(static tone => (uint)tone)]);
}
