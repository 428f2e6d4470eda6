using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Rewards;

/// <summary>
/// What is given is booked here and only here: a whole handful in one step with what it costs, and saved. Whoever closes the game at any moment comes back
/// either to what he pays with or to what he gets for it. Pages show afterwards what was booked.
/// </summary>
public static class RewardLedger
{
    /// <param name="rewards">What is drawn by chance is drawn before anything is paid.</param>
    /// <param name="pay">Takes what it costs: a chest, a place for gifts, a level's reward, gems.</param>
    public static IReadOnlyList<GrantedReward> Book(IEnumerable<IRewardItem> rewards, Action? pay = null)
    {
        IRewardItem[] items = [.. rewards];
        pay?.Invoke();
        GrantedReward[] booked = [.. items.Select(Book)];
        RepeatDataStorage.Save();
        ProfileManager.AskForSave(withCloud: true);
        return booked;
    }

    /// <summary>Opens a gift: its cards are drawn, and booked with what it costs.</summary>
    /// <param name="arena">In which it was won; the highest open one for a gift that was not won.</param>
    /// <param name="pay">Takes the gift.</param>
    public static IReadOnlyList<GrantedReward> OpenGift(GiftSettings gift, int arena, Action? pay = null) =>
        Book(DrawGift(gift, arena), pay);

    /// <summary>The cards of a gift that was not won, to be booked right after.</summary>
    public static IEnumerable<IRewardItem> DrawGift(GiftType gift) => DrawGift(SettingsProvider.GetGiftSettings(gift), ProfileManager.Profile.OpenedArenas.Max());

    private static IEnumerable<IRewardItem> DrawGift(GiftSettings gift, int arena) =>
        CardOrder.Arrange(gift.GetReward(ProfileManager.Profile, arena), static card => card.Rarity).Select(static card => card.ToRewardData());

    private static GrantedReward Book(IRewardItem item)
    {
        item = item.GetUseful();
        var instead = item.GetDuplicateReward();
        var given = instead ?? item;
        int before = given is ResourceRewardData resource ? ProfileManager.GetResource(resource.Item) : 0;
        given.Grant();
        return new(item, instead as ResourceRewardData, before);
    }
}

/// <param name="Instead">The dust that the player got because he has the thing already.</param>
/// <param name="Before">How much he had of the resource or the dust that he got.</param>
public sealed record GrantedReward(IRewardItem Item, ResourceRewardData? Instead, int Before)
{
    /// <summary>What counters count up; null for a thing.</summary>
    public ResourceRewardData? Resource => Instead ?? Item as ResourceRewardData;
}
