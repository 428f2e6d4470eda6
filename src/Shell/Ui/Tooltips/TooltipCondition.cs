namespace Kelthorn.Ui;

/// <summary>
/// Reasons to show the player a hint. The key of the hint's default text is "lbl_tooltip_" followed by the name of the value.
/// </summary>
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
