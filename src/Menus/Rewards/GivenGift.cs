using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>
/// A single thing that is given on a page of its own. A gift is drawn and booked together with it, and opened once the player has seen that he got one.
/// </summary>
internal static class GivenGift
{
    /// <param name="item">Nothing, if there is only something to pay.</param>
    /// <param name="onOpened">Runs when a gift was opened.</param>
    public static GrantedReward? Book(IRewardItem? item, Action? pay, Action? onOpened)
    {
        if (item is not GiftRewardData gift) return RewardLedger.Book(item is null ? [] : [item], pay) is [var booked, ..] ? booked : null;
        GiftOpeningPopup.Init(gift.Item, pay, onOpened);
        return new(gift, null, 0);
    }

    /// <summary>The page has closed.</summary>
    /// <param name="next">Runs at once if it was no gift.</param>
    public static void GoOn(GrantedReward? reward, Action? next)
    {
        if (reward?.Item is GiftRewardData) UiController.Open(GiftOpeningPopup.PageName);
        else next?.Invoke();
    }
}
