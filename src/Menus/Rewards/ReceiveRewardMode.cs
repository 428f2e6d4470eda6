namespace Kelthorn.Rewards;

/// <summary>What a reward is for.</summary>
public enum ReceiveRewardMode
{
    None = 0,

    /// <summary>So many chests of a kind were bought.</summary>
    ChestMilestone = 1,
}
