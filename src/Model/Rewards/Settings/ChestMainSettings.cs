using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Rewards;

public sealed record ChestMainSettings : RewardMainSettings
{
    [JsonPropertyName("_ChestsInGame"), MinLength(1)] public required References<ChestSettings> ChestsInGame { get; init; }

    /// <summary>Icon scale for each item type. Types that aren't listed use a scale of 1.</summary>
    [JsonPropertyName("_ItemIconSizes")] public required IReadOnlyDictionary<CustomizeItemType, float> ItemIconSizes { get; init; }

    /// <summary>Groups of items on the chests page, each with its own heading.</summary>
    [JsonPropertyName("_RewardGroups")] public required IReadOnlyList<RewardGroup> RewardGroups { get; init; }

    [JsonPropertyName("_discriptionLocalizationId"), TextKey] public required string DescriptionLocalizationId { get; init; }

    [JsonIgnore] public string Description => Localization.Get(DescriptionLocalizationId);

    public float GetItemIconSize(CustomizeItemType kind) => ItemIconSizes.GetValueOrDefault(kind, 1);

    public ChestSettings? GetChestSettings(ChestType type)
    {
        var chest = ChestsInGame.FirstOrDefault(c => c.Type == type);
        if (chest is null) GameLogger.LogError($"Chest Settings {type} not found!", LogChannel.Rewards);
        return chest;
    }
}

public sealed record RewardGroup([property: TextKey] string LocalizationID, IReadOnlyList<CustomizeItemType> Customization);
