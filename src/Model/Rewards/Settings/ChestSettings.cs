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
    /// <summary>
    /// Display order of the item types on the chests page. Types that aren't listed, such as emojis and phrases, come first.
    /// </summary>
    private static readonly CustomizeItemType[] displayOrder =
        [CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker, CustomizeItemType.Dust];

    private ChestPool? pool;

    [JsonPropertyName("_ChestType")] public required ChestType Type { get; init; }
    [JsonPropertyName("_RaritySetting")] public required IReadOnlyDictionary<RarityType, ChestSettingData> RaritySetting { get; init; }

    /// <summary>Number of cards in the chest, as shown to the player.</summary>
    [JsonPropertyName("_DisplayedCardNumber"), Range(0, 100)] public required int DisplayedCardNumber { get; init; }

    [JsonPropertyName("_milestones")] public required MilestoneData Milestones { get; init; }

    /// <summary>Price of one chest, in gems.</summary>
    [JsonPropertyName("_PriceInShop"), Range(0, 100000)] public required int Price { get; init; }

    /// <summary>Number of chests in a discounted pack.</summary>
    [JsonPropertyName("_NumOfSellingX"), Range(1, 100)] public required int NumOfX { get; init; }

    /// <summary>Price of a pack, in gems.</summary>
    [JsonPropertyName("_PriceForX"), Range(0, 100000)] public required int PriceForX { get; init; }

    /// <summary>Discount displayed on a pack, in percent. Doesn't affect the price.</summary>
    [JsonPropertyName("_DiscountForX"), Range(0, 100)] public required int Discount { get; init; }

    /// <summary>Items that the chest can contain, except dust.</summary>
    [JsonPropertyName("_RewardItems")] public required IReadOnlyList<ChestRewardItemData> RewardItems { get; init; }

    /// <summary>Items worn by the preview archer when the player selects this chest on the chests page.</summary>
    [JsonPropertyName("_DefaultSelectedItems")] public required IReadOnlyList<ChestRewardItemData> DefaultSelectedItems { get; init; }

    /// <summary>Possible contents of the chest, including dust, in display order. Rarer items come first.</summary>
    [JsonIgnore]
    public IReadOnlyList<ChestRewardItemData> DisplayedRewardItems => [.. RewardItems.Concat(Dust)
        .OrderByDescending(static item => item.RarityType).ThenBy(static item => Array.IndexOf(displayOrder, item.CustomizeType))
        .ThenBy(static item => item.GetItemData().GetLocalizedName(), Typefaces.Culture.CompareInfo.GetStringComparer(CompareOptions.None))];

    /// <summary>Cached pool of items that can drop. Rebuilt if these settings were copied from others with different items.</summary>
    internal ChestPool Pool => pool is { } cachedPool && cachedPool.Items == RewardItems ? cachedPool : pool = new(RewardItems);

    private IEnumerable<ChestRewardItemData> Dust =>
        from rule in RaritySetting
        where rule.Value.ControlledResource.ContainsKey(CustomizeItemType.Dust)
        let dust = new DustItemData(rule.Value.ControlledResource[CustomizeItemType.Dust].Value, rule.Key)
        select new ChestRewardItemData
        {
            CustomizeType = CustomizeItemType.Dust,
            ItemType = dust.BaseType,
            Sprite = dust.Sprite,
            IsDoubleProtected = false,
            RarityType = rule.Key,
        };

    /// <summary>Picks random cards for one chest. This also changes the player's pity timers, so grant the cards immediately.</summary>
    public ChestRewardEntry[] GetReward() => new ChestDraw(this, ProfileManager.Profile).Draw();

    /// <summary>
    /// Returns the drop chances for the player's next chest of this type, by rarity. Includes the bonuses from the pity timers.
    /// </summary>
    public IReadOnlyDictionary<RarityType, ChestChances> GetChances() => new ChestDraw(this, ProfileManager.Profile).GetChances();

    /// <summary>
    /// Whether an item can't drop again from this chest once the player owns it. This protection ends when the player owns all items of the
    /// same rarity.
    /// </summary>
    public bool IsDoubleProtected(ChestRewardItemData item) => item.IsDoubleProtected && !IsAllOwned(item.RarityType);

    /// <summary>Returns the items in this chest with the given type and rarity, in the order of <see cref="RewardItems"/>.</summary>
    public IReadOnlyList<ChestRewardItemData> GetItems(CustomizeItemType kind, RarityType rarity) =>
        [.. RewardItems.Where(item => item.CustomizeType == kind && item.RarityType == rarity)];

    /// <summary>Whether the player has bought enough of these chests for a milestone reward and hasn't collected it yet.</summary>
    public bool HasMilestoneReward()
    {
        if (!Milestones.IsEnabled) return false;
        int achievedGoals = Milestones.GetAchievedMilestones(ChestProfile.GetMilestoneProgress(Type));
        return ChestProfile.IsGoalAchieved(Type, achievedGoals);
    }

    /// <summary>
    /// Grants the earliest milestone reward that the player has reached but not collected. Returns null if there is none.
    /// </summary>
    public GrantedReward? TakeMilestoneReward()
    {
        if (!HasMilestoneReward()) return null;
        var item = CreateNotOwnedReward(Milestones.Goals[ChestProfile.GetReceivedGoals(Type)].RewardRarityType);
        IRewardItem[] rewards = item is null ? [] : [new CustomizeRewardData(item)];
        var granted = RewardLedger.Grant(rewards, pay: () => ChestProfile.AddReceivedGoals(Type, 1));
        return granted.Count > 0 ? granted[0] : null;
    }

    /// <summary>Picks a random item of the given rarity as a milestone reward, preferably one that the player doesn't own yet.</summary>
    public CustomizationItemData? CreateNotOwnedReward(RarityType rarity)
    {
        CustomizationItemData[] all =
            [.. Pool.GetDrops(rarity).Select(static drop => drop.Item).Where(item => !Milestones.BlockCustomizeType.Contains(item.CustomizationItemType))];
        CustomizationItemData[] missing = [.. all.Where(static item => !item.IsOwned())];
        var item = (missing.Length > 0 ? missing : all).GetRandomElement();
        if (item is null) GameLogger.LogWarning($"Unable to generate reward. RarityType: {rarity}", LogChannel.Rewards);
        return item;
    }

    /// <summary>Whether the player owns every item of the given rarity that this chest can contain.</summary>
    internal bool IsAllOwned(RarityType rarity) => Pool.GetDrops(rarity).All(static drop => drop.Item.IsOwned());
}

public sealed record ChestSettingData : RewardSettingData
{
    /// <summary>
    /// Possible extra cards, by item type. Each value is an amount of dust, or an index into the items returned by
    /// <see cref="ChestSettings.GetItems"/>.
    /// </summary>
    public required IReadOnlyDictionary<CustomizeItemType, ResourceControlledSetting> ControlledResource { get; init; }
}

/// <summary>Milestone rewards for buying chests of the same type.</summary>
/// <param name="IsEnabled">Whether this type of chest has milestone rewards.</param>
/// <param name="Goals">The milestones, in ascending order.</param>
/// <param name="BlockCustomizeType">Item types excluded from the rewards.</param>
public sealed record MilestoneData(
    [property: JsonPropertyName("isEnabled")] bool IsEnabled, IReadOnlyList<GoalData> Goals,
    [property: JsonPropertyName("_BlockCustomizeType")] IReadOnlyList<CustomizeItemType> BlockCustomizeType)
{
    /// <summary>Returns the number of milestones that the player has reached.</summary>
    /// <param name="progress">Number of chests of this type that the player has bought.</param>
    public int GetAchievedMilestones(int progress) => Goals.Count(goal => goal.Goal <= progress);

    /// <summary>Returns the number of chests that the player has to buy to reach the final milestone.</summary>
    public int GetTotalGoal() => Goals[^1].Goal;
}

/// <summary>A milestone that the player reaches by buying chests.</summary>
/// <param name="Goal">Number of chests that the player has to buy.</param>
/// <param name="RewardRarityType">Rarity of the item that the player gets as a reward.</param>
public readonly record struct GoalData([property: Range(1, 10000)] int Goal, RarityType RewardRarityType);

/// <summary>An item that a chest can contain, or an amount of dust.</summary>
public sealed record ChestRewardItemData
{
    [JsonPropertyName("_customizeType")] public required CustomizeItemType CustomizeType { get; init; }

    /// <summary>ID of the item within its type, or the amount if the type is dust.</summary>
    [JsonPropertyName("_itemType")] public required int ItemType { get; init; }

    [JsonPropertyName("_sprite"), SpriteName] public required string Sprite { get; init; }

    /// <summary>
    /// Whether the item can't drop again once the player owns it. This protection ends when the player owns all items of the same rarity.
    /// </summary>
    [JsonPropertyName("_isDoubleProtected")] public required bool IsDoubleProtected { get; init; }

    [JsonPropertyName("_rarityType")] public required RarityType RarityType { get; init; }

    public CustomizationItemData GetItemData() =>
        CustomizeType == CustomizeItemType.Dust ? new DustItemData(ItemType, RarityType) : CustomizationItemSettings.Of(CustomizeType).GetItem(ItemType);

    public bool Matches(CustomizationItemData item) => (item.CustomizationItemType, item.Rarity, item.BaseType) == (CustomizeType, RarityType, ItemType);
}
