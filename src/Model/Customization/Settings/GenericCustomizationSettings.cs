using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Customization;

public sealed record GenericCustomizationSettings : SettingsRecord
{
    [JsonPropertyName("_CustomizationIcons"), SpriteName]
    public required IReadOnlyDictionary<CustomizeItemType, string> CustomizationIcons { get; init; }

    [JsonPropertyName("_localizationType"), TextKey] public required IReadOnlyDictionary<CustomizeItemType, string> KindNames { get; init; }
}
