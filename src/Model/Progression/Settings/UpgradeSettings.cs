using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Items that can be upgraded, apart from arrows.</summary>
public sealed record UpgradeSettings : SettingsRecord
{
    /// <summary>The items, in the order in which the upgrade page shows them.</summary>
    [JsonPropertyName("nonArrowUpgrades")] public required References<UpgradeDataSettings> NonArrowUpgrades { get; init; }
}
