namespace Kelthorn.Rewards;

/// <summary>How the player received a chest, for analytics.</summary>
public enum ChestGainSource
{
    Offer = 0,
    LevelUp = 1,
    Store = 2,
    Quests = 3,
    Tutorial = 4,
    RewardAds = 5,
    CheatPanel = 6,
}
