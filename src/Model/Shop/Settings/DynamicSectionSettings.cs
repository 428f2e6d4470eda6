using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

public abstract record DynamicSectionSettings : SettingsRecord
{
    /// <summary>Hours until the section sells something new.</summary>
    [JsonPropertyName("_Timer"), Range(0.01, 10000.0)] public required float Timer { get; init; }
}

/// <summary>What one period sells, by rarity.</summary>
public sealed record RarityContainer(IReadOnlyList<RarityType> Block);
