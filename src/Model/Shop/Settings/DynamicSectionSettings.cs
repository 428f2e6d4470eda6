using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Settings of a shop section that gets new lots at regular intervals.</summary>
public abstract record DynamicSectionSettings : SettingsRecord
{
    /// <summary>How long lots stay for sale before new ones replace them, in hours.</summary>
    [JsonPropertyName("_Timer"), Range(0.01, 10000.0)] public required float Timer { get; init; }
}

/// <summary>Rarities of the lots that a shop section sells in one period. There is one entry for each lot.</summary>
public sealed record RarityContainer(IReadOnlyList<RarityType> Block);
