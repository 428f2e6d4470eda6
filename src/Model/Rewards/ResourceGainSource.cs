namespace Kelthorn.Rewards;

/// <summary>How the player received a resource, for analytics.</summary>
public enum ResourceGainSource
{
    CheatPanel = 0,
    KeyExchange = 1,
    VersusScreenAfterBattle = 2,
    ChestScreen = 3,
    Offer = 4,
    ChestExchange = 5,
    ShopLot = 6,
    Tutorial = 7,
    GiftOpen = 8,
    LevelUp = 9,
    GiftOpenBonusCard = 10,
    RewardADSPopup = 11,
    ReceiveRewardPopup = 12,
    NewVersionPopup = 13,
    ScheduleEventPopup = 14,
    RatingPopup = 15,
    VersusScreenExtraReward = 16,
    TutorialResourceReward = 17,
}
