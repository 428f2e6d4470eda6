namespace Kelthorn.Rewards;

public enum RewardType
{
    None = 0,
    Customize = 1,
    Resource = 2,
    Chest = 3,
    Gift = 4,
    Arrow = 5,
    Arena = 6,
    Map = 7,
    Emoji = 8,
}
