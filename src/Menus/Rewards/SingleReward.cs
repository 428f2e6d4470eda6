using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>
/// Grants a single reward that is shown on its own page. The contents of a gift are granted immediately, but the player only sees them
/// after that page has closed.
/// </summary>
internal static class SingleReward
{
    /// <summary>Grants a reward and takes its cost from the player in the same step.</summary>
    /// <param name="item">Reward to grant, or null to only take the cost.</param>
    /// <param name="pay">Takes the cost from the player. Pass null if the reward is free.</param>
    /// <param name="onOpened">Called when the player has seen the contents of a gift. Never called for other rewards.</param>
    /// <returns>The granted reward, or null if there was none.</returns>
    public static GrantedReward? Grant(IRewardItem? item, Action? pay, Action? onOpened)
    {
        if (item is GiftRewardData gift)
        {
            GiftOpeningPopup.Init(gift.Item, pay, onOpened);
            return new(gift, DuplicateReward: null, AmountBefore: 0);
        }

        IRewardItem[] items = item is null ? [] : [item];
        var granted = RewardLedger.Grant(items, pay);
        return granted.Count > 0 ? granted[0] : null;
    }

    /// <summary>Opens the reward if it is a gift. Call this when the page that shows the reward has closed.</summary>
    /// <param name="reward">The result of <see cref="Grant"/>.</param>
    /// <param name="next">Called immediately if the reward isn't a gift.</param>
    public static void OpenGiftOrContinue(GrantedReward? reward, Action? next)
    {
        if (reward?.Item is GiftRewardData) UiController.Open(GiftOpeningPopup.PageName);
        else next?.Invoke();
    }
}
