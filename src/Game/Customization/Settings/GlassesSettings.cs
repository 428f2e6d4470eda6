using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Profile;

namespace Kelthorn.Customization;

public sealed record GlassesSettings : CustomizationItemSettings
{
    public required IReadOnlyList<Subsection<GlassesType>> SubsectionsList { get; init; }
    [JsonPropertyName("glasses"), MinLength(1)] public required IReadOnlyList<GlassesData> Glasses { get; init; }

    public GlassesData GetGlasses(GlassesType type) => Find(Glasses, item => item.Type == type, $"Failed to find GlassesData for GlassesType {type}");
}

public sealed record GlassesData : CustomizationItemData
{
    public required GlassesType Type { get; init; }
    [JsonPropertyName("glassesPfb"), TemplateName] public required string Template { get; init; }

    /// <summary>A hit can knock them off.</summary>
    public required bool CanDrop { get; init; }
}
