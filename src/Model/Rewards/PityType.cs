namespace Kelthorn.Rewards;

/// <summary>What luck keeps count of: the longer it has been missing, the likelier it comes. Indexes the saved counters.</summary>
public enum PityType
{
    Coins = 0,
    Gems = 1,
    Keys = 2,
    Dust = 3,
    Resource = 4,
    Customize = 5,
}
