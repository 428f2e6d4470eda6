using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Menus;

/// <summary>Which panels the top bar shows on which page.</summary>
public sealed record TopMainScreenSettings : SettingsRecord
{
    /// <summary>The first whose page is shown counts.</summary>
    [JsonPropertyName("_configs")] public required IReadOnlyList<PanelResourceConfig> Configs { get; init; }

    [JsonPropertyName("_defaultConfigs")] public required PanelResourceConfig DefaultConfig { get; init; }
}

public sealed record PanelResourceConfig
{
    [JsonPropertyName("_nameScreen")] public required string NameScreen { get; init; }
    [JsonPropertyName("_showCoinsPanel")] public required bool ShowCoinsPanel { get; init; }
    [JsonPropertyName("_showGemsPanel")] public required bool ShowGemsPanel { get; init; }
    [JsonPropertyName("_showDustPanel")] public required bool ShowDustPanel { get; init; }
    [JsonPropertyName("_showStrengPanel")] public required bool ShowStrengthPanel { get; init; }
    [JsonPropertyName("_showTokenPbPanel")] public required bool ShowTokenBpPanel { get; init; }
}
