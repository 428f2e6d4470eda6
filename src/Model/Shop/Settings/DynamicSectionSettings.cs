using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Settings of a shop section that is restocked at regular intervals.</summary>
public abstract record DynamicSectionSettings : SettingsRecord
{
    /// <summary>Time between restocks, in hours.</summary>
    [JsonPropertyName("_Timer"), Range(0.01, 10000.0)] public required float Timer { get; init; }
}

/// <summary>Rarities of the items on sale at the same time in a shop section, with one entry per item.</summary>
public sealed record RarityContainer(IReadOnlyList<RarityType> Block);
