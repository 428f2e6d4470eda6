/*
 * Turns one customisation item into a reward. The constructor copies its display data,
 * GetDuplicateReward offers dust if the item is owned, and Grant adds it without checking
 * ownership, so the caller must ask for the duplicate first.
 */
using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Rewards;

/// <summary>A customisation item, emoji or phrase. Players who already own it get dust instead.</summary>
public sealed class CustomizeRewardData : RewardItemModel<CustomizeItemType>
{
    public CustomizeRewardData(CustomizationItemData data) : base(data.CustomizationItemType, RewardType.Customize, data.Rarity)
    {
        Data = data;
        if (data is EmojiData) RewardKind = RewardType.Emoji;
        // Holds the item's ID, not an amount; Grant reads the ID from Data, so SetCount wouldn't
        // change what is added.
        Count = data.BaseType;
        Icon = data.Sprite;
        TypeText = Localization.Get("lbl_customization");
        RibbonText = data.GetLocalizedName();
        RewardId = $"customize_{Item}_{data.Name}";
    }

    public CustomizeRewardData(CustomizeItemType kind, int id) : this(CustomizationItemSettings.Of(kind).GetItem(id))
    {
    }

    public CustomizationItemData Data { get; }

    /// <summary>Analytics source of the dust that replaces a duplicate item.</summary>
    public ResourceGainSource Source { get; init; } = ResourceGainSource.ReceiveRewardPopup;

    /// <summary>
    /// Checks ownership on each call. The price depends on this item's rarity, but the dust itself
    /// is Normal.
    /// </summary>
    public override IRewardItem? GetDuplicateReward() => Data.IsOwned()
        ? new ResourceRewardData(ResourceType.Dust, CustomizationItemSettings.GetDustSellPrice(Item, Rarity), RarityType.Normal) { Source = Source }
        : null;

    public override void Grant() => ProfileManager.Profile.CustomizationProfile.AddNewCustomization(Item, Data.BaseType);
}
