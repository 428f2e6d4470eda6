using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>What can be improved beside arrows.</summary>
public sealed record UpgradeSettings : SettingsRecord
{
    /// <summary>In the order in which the page shows them.</summary>
    [JsonPropertyName("nonArrowUpgrades")] public required References<UpgradeDataSettings> NonArrowUpgrades { get; init; }
}
