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
    /// Rewards to grant. They are enumerated before the cost is taken, so the player pays nothing if this throws an exception.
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

    /// <summary>Opens a gift: picks its cards at random, takes its cost and grants the cards.</summary>
    /// <param name="gift">The gift to open.</param>
    /// <param name="arena">Arena in which the gift was won, numbered from 1. For other gifts, pass the highest unlocked arena.</param>
    /// <param name="pay">
    /// Removes the gift from the profile, or takes its price from the player. Called just before the cards are granted.
    /// </param>
    public static IReadOnlyList<GrantedReward> OpenGift(GiftSettings gift, int arena, Action? pay = null) =>
        Grant(DrawGift(gift, arena), pay);

    /// <summary>
    /// Picks random cards for a gift that wasn't won in an arena. This also changes the player's pity timers, so grant the cards
    /// immediately.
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
/// <param name="Item">The original reward, even if the player already owned it and received dust instead.</param>
/// <param name="DuplicateReward">Dust that the player received because they already owned the item, or null.</param>
/// <param name="AmountBefore">The player's balance of the resource before the reward. 0 if the reward isn't a resource.</param>
public sealed record GrantedReward(IRewardItem Item, ResourceRewardData? DuplicateReward, int AmountBefore)
{
    /// <summary>The resource that the player received, including dust for a duplicate item. Null for other rewards.</summary>
    public ResourceRewardData? Resource => DuplicateReward ?? Item as ResourceRewardData;
}
