using Kelthorn.Customization;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>Popup that opens one of the player's chests.</summary>
public sealed class ChestOpeningPopup : RewardOpeningPopup
{
    public const string PageName = "ChestOpeningPopup";

    private ChestOpeningPopup(UiController pages) : base(pages, PageName)
    {
    }

    public static void Build(UiController pages) => _ = new ChestOpeningPopup(pages);

    /// <summary>
    /// Picks the contents of a chest at random, grants them to the player in exchange for the chest, and opens the popup.
    /// </summary>
    public static void Open(ChestSettings chest)
    {
        if (UiController.GetPanel<ChestOpeningPopup>(PageName) is not { } popup) return;
        popup.Init(chest);
        UiController.Open(PageName);
    }

    private void Init(ChestSettings chest)
    {
        var cards = CardOrder.Arrange(chest.GetReward().Select(static card => card.Item), static item => item.Rarity);
        Init(RewardContainer.Kind.Of(chest.Type), CustomizationProfile.AddCustomizationFromChest(cards, pay: () => ChestProfile.RemoveChest(chest.Type, 1)));
    }
}
