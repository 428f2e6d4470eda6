namespace Kelthorn.Rewards;

/// <summary>Group of rewards that share a pity timer. Used as an index into the saved timers, so never change existing values.</summary>
public enum PityType
{
    Coins = 0,
    Gems = 1,
    Keys = 2,
    Dust = 3,
    Resource = 4,
    Customize = 5,
}
