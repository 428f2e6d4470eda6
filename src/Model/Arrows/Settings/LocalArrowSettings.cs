using Kelthorn.Content;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>How arrows look on this machine.</summary>
public sealed record LocalArrowSettings : SettingsRecord
{
    public required IReadOnlyList<LocalArrowData> ArrowData { get; init; }

    public LocalArrowData? GetLocalArrowData(ArrowheadType type) => ArrowData.FirstOrDefault(a => a.ArrowType == type);
}

public sealed record LocalArrowData(ArrowheadType ArrowType, bool NeedGlow, SKColor GlowColour, [property: SpriteName] string UIImage);
