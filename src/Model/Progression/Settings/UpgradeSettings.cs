using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Upgradable items other than arrows, such as the bow.</summary>
public sealed record UpgradeSettings : SettingsRecord
{
    /// <summary>Settings of each item, in the order shown on the upgrade page.</summary>
    [JsonPropertyName("nonArrowUpgrades")] public required References<UpgradeDataSettings> NonArrowUpgrades { get; init; }
}
