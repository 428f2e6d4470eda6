namespace Kelthorn.Progression;

/// <summary>Where a step of the battle pass stands.</summary>
public enum BpRewardState
{
    NotPurchased = 0,
    NotAchieved = 1,
    Achieved = 2,
    Received = 3,
}
