using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Customization;

public sealed record PhraseSettings : CustomizationItemSettings
{
    public required IReadOnlyList<Subsection<PhraseType>> SubsectionsList { get; init; }
    [JsonPropertyName("phrases"), MinLength(1)] public required IReadOnlyList<PhraseData> Phrases { get; init; }
}

public sealed record PhraseData : CustomizationItemData
{
    public required PhraseType Type { get; init; }
}
