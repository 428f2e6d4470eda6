using Kelthorn.Content;

namespace Kelthorn.Arrows;

/// <summary>UI images of all arrow types.</summary>
public sealed record LocalArrowSettings : SettingsRecord, IValidatable
{
    public required IReadOnlyList<LocalArrowData> ArrowData { get; init; }

    public IEnumerable<(string Property, string Problem)> Validate() =>
        Enum.GetValues<ArrowheadType>()
            .Where(type => type != ArrowheadType.None && GetLocalArrowData(type) is null)
            .Select(static type => (nameof(ArrowData), $"has no {type}"));

    public LocalArrowData? GetLocalArrowData(ArrowheadType type) => ArrowData.FirstOrDefault(a => a.ArrowType == type);
}

public sealed record LocalArrowData(ArrowheadType ArrowType, [property: SpriteName] string UIImage);
