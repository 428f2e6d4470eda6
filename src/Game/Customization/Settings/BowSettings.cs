using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Profile;

namespace Kelthorn.Customization;

public sealed record BowSettings : CustomizationItemSettings
{
    public required IReadOnlyList<Subsection<BowType>> SubsectionsList { get; init; }
    [JsonPropertyName("bows"), MinLength(1)] public required IReadOnlyList<BowData> Bows { get; init; }
}

public sealed record BowData : CustomizationItemData
{
    public required BowType Type { get; init; }
    [JsonPropertyName("bowPfb"), TemplateName] public required string Template { get; init; }
}
