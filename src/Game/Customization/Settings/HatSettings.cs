using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Profile;

namespace Kelthorn.Customization;

public sealed record HatSettings : CustomizationItemSettings
{
    public required IReadOnlyList<Subsection<HatType>> SubsectionsList { get; init; }
    [JsonPropertyName("hats"), MinLength(1)] public required IReadOnlyList<HatData> Hats { get; init; }

    public HatData GetHat(HatType type) => Find(Hats, item => item.Type == type, $"Failed to find HatData for HatType {type}");
}

public sealed record HatData : CustomizationItemData
{
    public required HatType Type { get; init; }
    [JsonPropertyName("hatPfb"), TemplateName] public required string Template { get; init; }
    public required bool HideGlasses { get; init; }
    public required bool HideBeard { get; init; }

    /// <summary>A hit can knock it off.</summary>
    public required bool CanDrop { get; init; }
}
