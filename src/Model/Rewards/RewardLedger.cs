using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Rewards;

/// <summary>
/// Grants rewards to the player, takes their cost and saves the profile in a single step. Even if the game is closed at the wrong moment,
/// the player never loses both the cost and the rewards. Pages reveal the rewards only after they have been granted.
/// </summary>
public static class RewardLedger
{
    /// <summary>Takes the cost from the player, grants the rewards and saves the profile.</summary>
    /// <param name="rewards">
    /// Rewards to grant. They are enumerated before the cost is taken, so an error while drawing them costs nothing.
    /// </param>
    /// <param name="pay">Takes the cost from the player, such as a chest, a gift or gems. Pass null if the rewards are free.</param>
    /// <returns>The granted rewards, in the same order.</returns>
    public static IReadOnlyList<GrantedReward> Grant(IEnumerable<IRewardItem> rewards, Action? pay = null)
    {
        IRewardItem[] items = [.. rewards];
        pay?.Invoke();
        GrantedReward[] granted = [.. items.Select(Grant)];
        RepeatDataStorage.Save();
        ProfileManager.AskForSave(withCloud: true);
        return granted;
    }

    /// <summary>Draws the cards of a gift at random and grants them.</summary>
    /// <param name="gift">The gift to open.</param>
    /// <param name="arena">Number of the arena in which the gift was won. For other gifts, pass the highest open arena.</param>
    /// <param name="pay">Removes the gift from the profile, or takes its price from the player. Called in the same step.</param>
    public static IReadOnlyList<GrantedReward> OpenGift(GiftSettings gift, int arena, Action? pay = null) =>
        Grant(DrawGift(gift, arena), pay);

    /// <summary>
    /// Draws the cards of a gift that wasn't won in an arena. Grant them immediately, because drawing changes the pity timers.
    /// </summary>
    public static IEnumerable<IRewardItem> DrawGift(GiftType gift) =>
        DrawGift(SettingsProvider.GetGiftSettings(gift), ProfileManager.Profile.OpenedArenas.Max());

    private static IEnumerable<IRewardItem> DrawGift(GiftSettings gift, int arena) =>
        CardOrder.Arrange(gift.GetReward(ProfileManager.Profile, arena), static card => card.Rarity).Select(static card => card.ToRewardData());

    private static GrantedReward Grant(IRewardItem item)
    {
        item = item.GetUsefulReward();
        var duplicateReward = item.GetDuplicateReward();
        var given = duplicateReward ?? item;
        int amountBefore = given is ResourceRewardData resource ? ProfileManager.GetResource(resource.Item) : 0;
        given.Grant();
        return new(item, duplicateReward as ResourceRewardData, amountBefore);
    }
}

/// <summary>A reward that the player has received.</summary>
/// <param name="Item">The reward, even if the player already owned it and received dust instead.</param>
/// <param name="DuplicateReward">Dust that the player received because they already owned the item, or null.</param>
/// <param name="AmountBefore">Amount of the resource that the player had before. 0 if the reward isn't a resource.</param>
public sealed record GrantedReward(IRewardItem Item, ResourceRewardData? DuplicateReward, int AmountBefore)
{
    /// <summary>The resource that the player received, including dust for a duplicate item. Null for other rewards.</summary>
    public ResourceRewardData? Resource => DuplicateReward ?? Item as ResourceRewardData;
}
