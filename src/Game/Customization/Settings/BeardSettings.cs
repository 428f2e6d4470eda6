using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Customization;

public sealed record BeardSettings : CustomizationItemSettings
{
    public required IReadOnlyList<Subsection<BeardType>> SubsectionsList { get; init; }
    [JsonPropertyName("beards"), MinLength(1)] public required IReadOnlyList<BeardData> Beards { get; init; }

    public BeardData GetBeard(BeardType type) => Find(Beards, item => item.Type == type, $"Failed to find BeardData for BeardType {type}", LogChannel.Customization);
}

public sealed record BeardData : CustomizationItemData
{
    public required BeardType Type { get; init; }
    [JsonPropertyName("beardPfb"), TemplateName] public required string Template { get; init; }
    public required bool HideGlasses { get; init; }

    /// <summary>A hit can knock it off.</summary>
    public required bool CanDrop { get; init; }
}
