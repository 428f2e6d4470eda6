using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Icon of an upgradable stat, such as damage or health.</summary>
public sealed record StatsUpgradeSettings : SettingsRecord
{
    [JsonPropertyName("_Sprite"), SpriteName] public required string Sprite { get; init; }
    [JsonPropertyName("_Type")] public required StatsUpgradeType Type { get; init; }
}
