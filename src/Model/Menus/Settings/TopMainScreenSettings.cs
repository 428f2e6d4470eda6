using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Menus;

/// <summary>Defines which resource counters the top bar shows on each page, such as coins and gems.</summary>
public sealed record TopMainScreenSettings : SettingsRecord
{
    /// <summary>Resource counters for individual pages. If several of these pages are open, the first entry applies.</summary>
    [JsonPropertyName("_configs")] public required IReadOnlyList<PanelResourceConfig> Configs { get; init; }

    /// <summary>Resource counters for all other pages.</summary>
    [JsonPropertyName("_defaultConfigs")] public required PanelResourceConfig DefaultConfig { get; init; }
}

/// <summary>The resource counters that the top bar shows on a page.</summary>
public sealed record PanelResourceConfig
{
    [JsonPropertyName("_nameScreen")] public required string NameScreen { get; init; }

    [JsonPropertyName("_showCoinsPanel")] public required bool ShowCoinsPanel { get; init; }
    [JsonPropertyName("_showGemsPanel")] public required bool ShowGemsPanel { get; init; }
    [JsonPropertyName("_showDustPanel")] public required bool ShowDustPanel { get; init; }
    [JsonPropertyName("_showStrengPanel")] public required bool ShowStrengthPanel { get; init; }
    [JsonPropertyName("_showTokenPbPanel")] public required bool ShowTokenBpPanel { get; init; }
}
