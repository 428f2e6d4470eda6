using Kelthorn.Customization;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>Opens one of the player's chests.</summary>
public sealed class ChestOpeningPopup : RewardOpeningPopup
{
    public const string PageName = "ChestOpeningPopup";

    private ChestOpeningPopup(UiController pages) : base(pages, PageName)
    {
    }

    public static void Build(UiController pages) => _ = new ChestOpeningPopup(pages);

    /// <summary>Draws what is in it, books that together with the chest, and then shows it.</summary>
    public static void Open(ChestSettings chest)
    {
        if (UiController.GetPanel<ChestOpeningPopup>(PageName) is not { } popup) return;
        popup.Init(chest);
        UiController.Open(PageName);
    }

    private void Init(ChestSettings chest)
    {
        var cards = CardOrder.Arrange(chest.GetReward().Select(static card => card.Item), static item => item.Rarity);
        Init(OpenedThing.Kind.Of(chest.Type), CustomizationProfile.AddCustomizationFromChest(cards, pay: () => ChestProfile.RemoveChest(chest.Type, 1)));
    }
}
