namespace Kelthorn.Progression;

/// <summary>Claim status of a battle pass reward.</summary>
public enum BpRewardState
{
    /// <summary>The reward requires a pass that the player doesn't have.</summary>
    NotPurchased = 0,

    /// <summary>The player hasn't reached the reward's level yet.</summary>
    NotAchieved = 1,

    /// <summary>The player can claim the reward now.</summary>
    Achieved = 2,

    /// <summary>The player has claimed the reward.</summary>
    Received = 3,
}
