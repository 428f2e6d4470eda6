using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Upgradable items other than arrows.</summary>
public sealed record UpgradeSettings : SettingsRecord
{
    /// <summary>The items, in the order shown on the upgrade page.</summary>
    [JsonPropertyName("nonArrowUpgrades")] public required References<UpgradeDataSettings> NonArrowUpgrades { get; init; }
}
