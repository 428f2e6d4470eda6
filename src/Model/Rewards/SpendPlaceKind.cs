namespace Kelthorn.Rewards;

public enum SpendPlaceKind
{
    None = 0,
    RefreshQuest = 1,
    NewQuest = 2,
    GiftOpen = 3,
    ChestOpen = 4,
    Shop = 5,
    Upgrade = 6,
    Arena = 7,
    TokenBattlePass = 8,
    SkipLevelBattlePass = 9,
    BattlePassPurchase = 10,
}
