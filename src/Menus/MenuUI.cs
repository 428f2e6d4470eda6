using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>Creates all pages and popups of the menus. Add new ones in <see cref="Build"/>.</summary>
public static class MenuUI
{
    public static void Register() => Templates.Register("Prefabs/UI/MenuUI", Build);

    private static SceneObject Build(Transform? parent)
    {
        var root = new SceneObject(nameof(MenuUI), parent);
        root.Rect.Stretch();
        var pages = root.Add<UiController>();
        var make = new PageMaker(PaperWorld.Camp);

        root.Add<CurrencyManager>();
        root.Add<GiftManager>();
        root.Add<BadgesManager>();
        root.Add<FeedbackManager>();

        BottomMainUI.Build(make, pages);
        TournamentScreenUI.Build(pages);
        VersusScreen.Build(pages);
        CustomizeScreen.Build(make, pages);
        ChestsScreen.Build(pages);
        ShopScreen.Build(pages);
        QuiverScreen.Build(pages);
        UpgradeScreen.Build(pages);
        BattlePassScreen.Build(make, pages);
        LevelMapPopup.Build(pages);

        // Created after the screens, so that it is drawn in front of them.
        TopMainUI.Build(make, pages);

        SettingsPopup.Build(make, pages);
        CloudInfoPopup.Build(make, pages);
        StrengthInfoPopup.Build(make, pages);
        ReceiveRewardPopup.Build(make, pages);
        ReceiveRewardExtraAdPopup.Build(make, pages);
        QuestsRewardPopup.Build(make, pages);
        LevelUpPopup.Build(make, pages);
        GiftOpenPopup.Build(make, pages);
        ChestInfoPopup.Build(pages);
        ChestOpeningPopup.Build(pages);
        GiftOpeningPopup.Build(pages);
        RoyalGiftOpenPopup.Build(make, pages);
        BpRewardInfoPopup.Build(make, pages);
        BpPurchasePopup.Build(make, pages);
        BpTokenPurchasePopup.Build(make, pages);
        BpSkipLevelPopup.Build(make, pages);
        BpInfoPopup.Build(make, pages);
        FreeRewardCustomPopup.Build(make, pages);
        RewardADSPopup.Build(make, pages);
        InviteBattleFriendPopup.Build(make, pages);
        GameClosedPopup.Build(make, pages);
        VideoProvider.Build(make, pages);
        NotEnoughResPopup.Build(pages);

        ExtraLayerUI.Build(make, root.Rect);
        root.Add<MenuUIController>();
        return root;
    }
}
