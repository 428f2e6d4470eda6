using Kelthorn.Profile;

namespace Kelthorn.Rewards;

/// <summary>A gift among what is given: its cards are booked together with all else, and shown when the player has seen that he got a gift.</summary>
internal static class GivenGift
{
    /// <param name="item">Nothing, if only something is paid.</param>
    /// <returns>What was given, and the cards that were in it if it was a gift.</returns>
    public static (BookedReward? Reward, IReadOnlyList<BookedReward> Cards) Book(IRewardItem? item, Action? pay)
    {
        var cards = item is GiftRewardData gift ? gift.Draw() : [];
        var booked = RewardAccount.Book(item is null ? cards : [item, .. cards], pay);
        return (booked.FirstOrDefault(), [.. booked.Skip(1)]);
    }

    public static void Show(IReadOnlyList<BookedReward> cards, Action? onClosed) => ReceiveRewardPopup.ShowRewards(cards, onClosed);
}
