using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;

namespace Kelthorn.Rewards;

public sealed record ChestSettings : RewardSettings
{
    [JsonPropertyName("_ChestType")] public required ChestType Type { get; init; }
    [JsonPropertyName("_RaritySetting")] public required IReadOnlyDictionary<RarityType, ChestSettingData> RaritySetting { get; init; }
    [JsonPropertyName("_Chest3dTemplate"), TemplateName] public required string Chest3dTemplate { get; init; }
    [JsonPropertyName("_DisplayedCardNumber"), Range(0, 100)] public required int DisplayedCardNumber { get; init; }
    [JsonPropertyName("_milestones")] public required MilestoneData Milestones { get; init; }

    /// <summary>Gems.</summary>
    [JsonPropertyName("_PriceInShop"), Range(0, 100000)] public required int Price { get; init; }

    /// <summary>Chests in a pack.</summary>
    [JsonPropertyName("_NumOfSellingX"), Range(1, 100)] public required int NumOfX { get; init; }

    /// <summary>Gems for a pack.</summary>
    [JsonPropertyName("_PriceForX"), Range(0, 100000)] public required int PriceForX { get; init; }

    /// <summary>Percent, as the pack shows it.</summary>
    [JsonPropertyName("_DiscountForX"), Range(0, 100)] public required int Discount { get; init; }

    [JsonPropertyName("_SpriteGenerationTemplate"), TemplateName] public required string SpriteGenerationTemplate { get; init; }

    /// <summary>Seconds.</summary>
    [JsonPropertyName("_DelayBeforeRender"), Range(0.0, 10.0)] public required float DelayBeforeRender { get; init; }

    [JsonPropertyName("_RewardItems")] public required IReadOnlyList<ChestRewardItemData> RewardItems { get; init; }
    [JsonPropertyName("_DefaultSelectedItems")] public required IReadOnlyList<ChestRewardItemData> DefaultSelectedItems { get; init; }
}

public sealed record ChestSettingData : RewardSettingData
{
    /// <summary>The value is an amount of dust, or the place of an item among those of its kind and rarity.</summary>
    public required IReadOnlyDictionary<CustomizeItemType, ResourceControlledSetting> ControlledResource { get; init; }
}

public sealed record MilestoneData(
    [property: JsonPropertyName("isEnabled")] bool IsEnabled, IReadOnlyList<GoalData> Goals,
    [property: JsonPropertyName("_BlockCustomizeType")] IReadOnlyList<CustomizeItemType> BlockCustomizeType);

/// <param name="Goal">Chests opened.</param>
public readonly record struct GoalData([property: Range(1, 10000)] int Goal, RarityType RewardRarityType);

public sealed record ChestRewardItemData
{
    [JsonPropertyName("_customizeType")] public required CustomizeItemType CustomizeType { get; init; }

    /// <summary>The number within its kind; for dust the amount.</summary>
    [JsonPropertyName("_itemType")] public required int ItemType { get; init; }

    [JsonPropertyName("_sprite"), SpriteName] public required string Sprite { get; init; }

    /// <summary>What a phrase says.</summary>
    [JsonPropertyName("_namePhrase"), TextKey] public string? NamePhrase { get; init; }

    /// <summary>Not given twice as long as there is something else.</summary>
    [JsonPropertyName("_isDoubleProtected")] public required bool IsDoubleProtected { get; init; }

    [JsonPropertyName("_rarityType")] public required RarityType RarityType { get; init; }
}
