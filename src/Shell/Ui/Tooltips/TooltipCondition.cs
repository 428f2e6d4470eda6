namespace Kelthorn.Ui;

/// <summary>What the game may point out on a page. The text is that of "lbl_tooltip_" and the name.</summary>
public enum TooltipCondition
{
    HasResourcesToUpgrade = 0,
    HasOpenQuiverSlotsAndMatchingArrow = 1,
    HasAnyNewCustomization = 2,
    AnyQuestReached = 3,
    RoyalQuestReached = 4,
    NotAuthenticated = 5,
    AllGiftsAreNotOpened = 7,
    AnyGiftIsReady = 8,
    IsAvailableAdsReward = 9,
    IsAvailableLevelReward = 10,
    IsAvailableChest = 11,
    IsAvailableFreeRewardInShop = 12,
}
