using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Progression;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

public sealed record ResourceSettings : SettingsRecord
{
    [JsonPropertyName("_Resources"), MinLength(1)] public required IReadOnlyList<ResourceData> Resources { get; init; }

    private Dictionary<ResourceType, ResourceData>? resourceMap;

    /// <summary>Settings of each resource. If a resource is listed more than once, the first entry applies.</summary>
    [JsonIgnore]
    public IReadOnlyDictionary<ResourceType, ResourceData> ResourceMap =>
        resourceMap ??= Resources.GroupBy(r => r.Resource).ToDictionary(same => same.Key, same => same.First());

    [JsonIgnore]
    public IReadOnlyList<ResourceType> Currency { get; } = [ResourceType.Keys, ResourceType.Gems, ResourceType.Coins, ResourceType.Dust];

    public Dictionary<RarityType, List<ResourceType>> GetResourcesByRarity() =>
        Resources.GroupBy(r => r.Rarity).ToDictionary(same => same.Key, same => same.Select(r => r.Resource).ToList());

    public RarityType GetResourceRarity(ResourceType type) => ResourceMap.TryGetValue(type, out var resource) ? resource.Rarity : RarityType.Normal;

    /// <summary>Returns the localised description of a resource. For an upgrade card, it names the item that the card upgrades.</summary>
    public string GetDescriptionResourceByType(ResourceType type)
    {
        string text = Localization.Get(ResourceMap.TryGetValue(type, out var resource) ? resource.DescriptionLocalizationId : "");
        return string.Format(text, Upgrade.Find(type)?.Name);
    }
}

public sealed record ResourceData(
    ResourceType Resource, [property: SpriteName] string Sprite, RarityType Rarity, [property: TextKey] string DescriptionLocalizationId);
