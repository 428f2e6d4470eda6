using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Colours of the four rarities. Each list is in the order normal, rare, epic, legendary.</summary>
public interface IRarityColors
{
    /// <summary>Colours of progress bars and of the strips below cards, indexed by rarity.</summary>
    IReadOnlyList<SKColor> Frames { get; }

    IReadOnlyList<SKColor> Texts { get; }

    /// <summary>Nine tones for each rarity, from the lightest to the darkest.</summary>
    IReadOnlyList<IReadOnlyList<SKColor>> Tones { get; }
}
