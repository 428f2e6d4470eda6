using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Rewards;

public sealed record ChestSettings : RewardSettings
{
    /// <summary>Words for the rival come before.</summary>
    private static readonly CustomizeItemType[] kindOrder =
        [CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker, CustomizeItemType.Dust];

    private ChestPool? pool;

    [JsonPropertyName("_ChestType")] public required ChestType Type { get; init; }
    [JsonPropertyName("_RaritySetting")] public required IReadOnlyDictionary<RarityType, ChestSettingData> RaritySetting { get; init; }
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

    [JsonPropertyName("_RewardItems")] public required IReadOnlyList<ChestRewardItemData> RewardItems { get; init; }
    [JsonPropertyName("_DefaultSelectedItems")] public required IReadOnlyList<ChestRewardItemData> DefaultSelectedItems { get; init; }

    /// <summary>What the chest's page shows: the rarest first, with the dust that can lie among it.</summary>
    [JsonIgnore]
    public IReadOnlyList<ChestRewardItemData> DisplayedRewardItems => [.. RewardItems.Concat(Dust)
        .OrderByDescending(static item => item.RarityType).ThenBy(static item => Array.IndexOf(kindOrder, item.CustomizeType))
        .ThenBy(static item => item.GetItemData().GetLocalizedName(), Typefaces.Culture.CompareInfo.GetStringComparer(CompareOptions.None))];

    internal ChestPool Pool => pool is { } made && made.Items == RewardItems ? made : pool = new(RewardItems);

    private IEnumerable<ChestRewardItemData> Dust =>
        from rule in RaritySetting
        where rule.Value.ControlledResource.ContainsKey(CustomizeItemType.Dust)
        let dust = new DustItemData(rule.Value.ControlledResource[CustomizeItemType.Dust].Value, rule.Key)
        select new ChestRewardItemData { CustomizeType = CustomizeItemType.Dust, ItemType = dust.BaseType, Sprite = dust.Sprite, IsDoubleProtected = false, RarityType = rule.Key };

    /// <summary>Draws the cards of one chest. The player's luck changes with it, so draw only what is booked right after.</summary>
    public ChestRewardEntry[] GetReward() => new ChestDraw(this, ProfileManager.Profile).Draw();

    /// <summary>How likely the player's next chest of this kind holds something of each rarity: from the rules and the luck that <see cref="GetReward"/> draws with.</summary>
    public IReadOnlyDictionary<RarityType, ChestChances> GetChances() => new ChestDraw(this, ProfileManager.Profile).GetChances();

    /// <summary>The player has it and won't get it again, until he has all of this rarity.</summary>
    public bool IsDoubleProtected(ChestRewardItemData item) => item.IsDoubleProtected && !IsAllOwned(item.RarityType);

    /// <summary>In the order of the settings.</summary>
    public IReadOnlyList<ChestRewardItemData> GetItems(CustomizeItemType kind, RarityType rarity) =>
        [.. RewardItems.Where(item => item.CustomizeType == kind && item.RarityType == rarity)];

    /// <summary>Bought chests have reached a goal whose reward still waits.</summary>
    public bool HasMilestoneReward() => Milestones.IsEnabled && ChestProfile.IsGoalAchieved(Type, Milestones.GetAchievedMilestones(ChestProfile.GetMilestoneProgress(Type)));

    /// <summary>Gives the reward of the next goal that was reached, booked together with the goal. Nothing if there is none.</summary>
    public GrantedReward? TakeMilestoneReward()
    {
        if (!HasMilestoneReward()) return null;
        var item = CreateNotOwnedReward(Milestones.Goals[ChestProfile.GetReceivedGoals(Type)].RewardRarityType);
        return RewardLedger.Book(item is null ? [] : [new CustomizeRewardData(item)], pay: () => ChestProfile.AddReceivedGoals(Type, 1)) is [var booked, ..] ? booked : null;
    }

    /// <summary>Something that the player doesn't have, if there is such a thing.</summary>
    public CustomizationItemData? CreateNotOwnedReward(RarityType rarity)
    {
        CustomizationItemData[] all = [.. Pool.GetDrops(rarity).Select(static drop => drop.Item).Where(item => !Milestones.BlockCustomizeType.Contains(item.CustomizationItemType))];
        CustomizationItemData[] missing = [.. all.Where(static item => !item.IsOwned())];
        var item = (missing.Length > 0 ? missing : all).GetRandomElement();
        if (item is null) GameLogger.LogWarning($"Unable to generate reward. RarityType: {rarity}", LogChannel.Rewards);
        return item;
    }

    internal bool IsAllOwned(RarityType rarity) => Pool.GetDrops(rarity).All(static drop => drop.Item.IsOwned());
}

public sealed record ChestSettingData : RewardSettingData
{
    /// <summary>The value is an amount of dust, or the place of an item among those of its kind and rarity.</summary>
    public required IReadOnlyDictionary<CustomizeItemType, ResourceControlledSetting> ControlledResource { get; init; }
}

public sealed record MilestoneData(
    [property: JsonPropertyName("isEnabled")] bool IsEnabled, IReadOnlyList<GoalData> Goals,
    [property: JsonPropertyName("_BlockCustomizeType")] IReadOnlyList<CustomizeItemType> BlockCustomizeType)
{
    /// <param name="progress">Chests that were bought.</param>
    public int GetAchievedMilestones(int progress) => Goals.Count(goal => goal.Goal <= progress);

    public int GetTotalGoal() => Goals[^1].Goal;
}

/// <param name="Goal">Chests bought.</param>
public readonly record struct GoalData([property: Range(1, 10000)] int Goal, RarityType RewardRarityType);

public sealed record ChestRewardItemData
{
    [JsonPropertyName("_customizeType")] public required CustomizeItemType CustomizeType { get; init; }

    /// <summary>The number within its kind; for dust the amount.</summary>
    [JsonPropertyName("_itemType")] public required int ItemType { get; init; }

    [JsonPropertyName("_sprite"), SpriteName] public required string Sprite { get; init; }

    /// <summary>Not given twice as long as there is something else.</summary>
    [JsonPropertyName("_isDoubleProtected")] public required bool IsDoubleProtected { get; init; }

    [JsonPropertyName("_rarityType")] public required RarityType RarityType { get; init; }

    public CustomizationItemData GetItemData() =>
        CustomizeType == CustomizeItemType.Dust ? new DustItemData(ItemType, RarityType) : CustomizationItemSettings.Of(CustomizeType).GetItem(ItemType);

    public bool Matches(CustomizationItemData item) => (item.CustomizationItemType, item.Rarity, item.BaseType) == (CustomizeType, RarityType, ItemType);
}
