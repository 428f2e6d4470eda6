namespace Kelthorn.Rewards;

/// <summary>
/// One thing that the player is given: how it presents itself, and how it gets into his profile. <see cref="RewardLedger"/> gives it; whoever shows it
/// makes a <c>RewardFace</c> of it.
/// </summary>
public interface IRewardItem
{
    RewardType RewardKind { get; }

    RarityType Rarity { get; }

    /// <summary>The number of the arena, arrow, chest, resource, gift or world; for an item to wear or to say, of its kind.</summary>
    int ItemId { get; }

    /// <summary>How many; for an item to wear or to say, its number within its kind.</summary>
    int Count { get; }

    /// <summary>The name of its sprite.</summary>
    string Icon { get; }

    /// <summary>What it is, in the player's language.</summary>
    string TypeText { get; }

    /// <summary>What stands below that: how many, or its own name.</summary>
    string RibbonText { get; }

    /// <summary>For reports.</summary>
    string RewardId { get; }

    /// <summary>Empty for what needs no explanation.</summary>
    string Description { get; }

    /// <summary>What the player gets for a thing that he has already; null if he gets the thing itself.</summary>
    IRewardItem? GetDuplicateReward();

    /// <summary>Itself, or what the player gets in place of cards that he can't use any more.</summary>
    IRewardItem GetUseful();

    /// <summary>Puts it into the profile. Only <see cref="RewardLedger"/> calls it, so that nothing is given without what it costs.</summary>
    void Grant();

    void SetCount(int count);
}
