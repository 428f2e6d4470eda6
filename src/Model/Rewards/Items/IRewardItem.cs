namespace Kelthorn.Rewards;

/// <summary>
/// A reward for the player, including its display text and icon. Use <see cref="RewardLedger"/> to grant the reward, and <c>RewardFace</c>
/// to show it on a card.
/// </summary>
public interface IRewardItem
{
    RewardType RewardKind { get; }

    RarityType Rarity { get; }

    /// <summary>ID of the arena, arrow, chest, resource, gift or world. For a customisation item, the ID of its type.</summary>
    int ItemId { get; }

    /// <summary>Amount of the reward. For a customisation item, its ID within the type.</summary>
    int Count { get; }

    /// <summary>Name of the reward's sprite.</summary>
    string Icon { get; }

    /// <summary>Localised title, such as the name of the resource or arrow.</summary>
    string TypeText { get; }

    /// <summary>Localised text below the title: the amount, or the item's own name.</summary>
    string RibbonText { get; }

    /// <summary>ID of the reward in analytics, such as "chest_Chest1_2".</summary>
    string RewardId { get; }

    /// <summary>Localised explanation of the reward. Empty if none is needed.</summary>
    string Description { get; }

    /// <summary>Returns the dust that replaces an item the player already owns, or null if the reward itself is granted.</summary>
    IRewardItem? GetDuplicateReward();

    /// <summary>
    /// Returns the reward itself, or coins if it consists of upgrade cards for an item that is already at its maximum level.
    /// </summary>
    IRewardItem GetUsefulReward();

    /// <summary>
    /// Adds the reward to the profile. Only called by <see cref="RewardLedger"/>, which also charges any cost and saves the profile.
    /// </summary>
    void Grant();

    void SetCount(int count);
}
