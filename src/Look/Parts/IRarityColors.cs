using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>The colours of <see cref="Rarity"/>, each list from normal to legendary.</summary>
public interface IRarityColors
{
    IReadOnlyList<SKColor> Frames { get; }

    IReadOnlyList<SKColor> Texts { get; }

    /// <summary>Nine for each, from its lamp to its ink.</summary>
    IReadOnlyList<IReadOnlyList<SKColor>> Tones { get; }
}
