using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>
/// The home page, shown together with the <see cref="TopMainUI"/>. Its buttons lead to the next battle and to the other pages. After a
/// battle, it also plays the reward animations.
/// </summary>
public sealed class BottomMainUI : UiScreen
{
    public const string PageName = "BottomMainScreen";

    private const float RewardDelay = 0.2f, ExperienceDelay = 2;

    /// <summary>
    /// Height above the play button at which the reward animations start, in canvas units. Directly on the gold button, gold coins would be
    /// hard to see.
    /// </summary>
    private const float RewardStartHeight = 130;

    private const float PageButtonSize = 92, PageButtonGap = 64, PageButtonTop = 906;

    private readonly Parts parts;
    private bool playsRewards = true;

    private BottomMainUI(Parts parts)
    {
        this.parts = parts;
        parts.Play.Clicked += GoToBattle;
        parts.Back.Clicked = AskToQuit;
        foreach (var pageButton in parts.PageButtons) pageButton.Button.Clicked += () => OpenPage(pageButton);
    }

    /// <summary>Raised when the player clicks the play button.</summary>
    public static event Action? TourButtonClicked;

    /// <summary>
    /// Result of a battle whose reward animations this page should play when it opens: 1 for a win, 2 for a defeat. 0 if there are none.
    /// </summary>
    public static int PendingBattleResult { get; set; }

    public override string ScreenName => PageName;

    public Button PlayButton => parts.Play;

    public Button UpgradesButton => parts.PageButtons.First(static pageButton => pageButton.Page == UpgradeScreen.PageName).Button;

    /// <summary>The gift slot that holds the gift from the tutorial, or null if the player doesn't have that gift.</summary>
    public UIGiftOpener? FirstGift => parts.Gifts.GiftOpeners.FirstOrDefault(static place => place.IsTutorGift);

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        var sides = BottomMainDynamicButton.Build(make, page);
        var row = new SceneObject("Doors", page).Rect;
        row.Anchor(0.5f, 0).AnchoredPosition = new(Camp.ArcherPosition.X - Style.W / 2, Style.H - PageButtonTop - PageButtonSize / 2);
        row.Object.Add(new HorizontalLayout { Spacing = PageButtonGap, Alignment = new(0.5f) });
        row.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });

        var gifts = UIGiftManager.Build(make, page);
        gifts.AddHints(PageName);
        var season = BpMainPanel.Build(make, page);
        var play = make.Button(page, "lbl_play", gold: true, size: 66);
        play.Rect.Pivot = new(1, 0);
        play.Rect.Anchor(1, 0).AnchoredPosition = new(-Style.SideMargin, Style.H - MenuParts.RowTop - MenuParts.RowHeight);
        play.Rect.SizeDelta = new(432, MenuParts.RowHeight);
        season.Object.Rect.Pivot = new(1, 0);
        season.Object.Rect.Anchor(1, 0).AnchoredPosition = play.Rect.AnchoredPosition + new Vector2(0, MenuParts.RowHeight - BpMainPanel.HiddenHeight);
        season.Object.Rect.SizeDelta = new(432, BpMainPanel.VisibleHeight + BpMainPanel.HiddenHeight);

        var quests = make.PageButton(page, Icon.Target, "lbl_quests");
        quests.Clicked += BattlePassScreen.GoToQuests;
        quests.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.AnyQuestReached, Screen = PageName, ResetScreen = BattlePassScreen.PageName,
        });
        sides.Add(quests, RemoteConfigKey.MainMenuQuestButtonPosition, static () => BattlePassManager.IsSeasonActive);
        sides.Add(
            DailyRewardBtnHide.Build(make, page), RemoteConfigKey.MainMenuDailyButtonPosition,
            static () => ProfileManager.IsTutorialCompleted && ProfileManager.Profile.ScheduleEventsData.IsActive());
        sides.Add(AdsRewardMenuButton.Build(make, page), RemoteConfigKey.MainMenuAdsRewardButtonPosition, static () => ProfileManager.IsTutorialCompleted);
        sides.Add(UIRoyalChestBtn.Build(make, page), RemoteConfigKey.MainMenuRoyalChesButtonPosition, static () => ProfileManager.IsTutorialCompleted);
        sides.Add(OfferButton.Build(make, page), RemoteConfigKey.MainMenuOffersButtonPosition, static () => OfferManager.Offers.Count > 0);
        sides.Add(ShopButtonUI.Build(make, page), RemoteConfigKey.MainMenuShopButtonPosition, static () => ProfileManager.IsTutorialCompleted);
        sides.Add(
            UICustomChestBtn.Build(make, page), RemoteConfigKey.MainMenuChestsButtonPosition,
            static () => ProfileManager.IsTutorialCompleted || ChestProfile.HasChests());

        var upgrades = AddPageButton(Icon.Upgrade, "lbl_upgrades", UpgradeScreen.PageName);
        var wardrobe = AddPageButton(Icon.Hat, "lbl_wardrobe", CustomizeScreen.PageName);
        var quiver = AddPageButton(Icon.Quiver, "lbl_Quiver", QuiverScreen.PageName);
        UIBadge.Build(make, upgrades.Button.Rect, BadgeType.Upgrades);
        UIBadge.Build(make, wardrobe.Button.Rect, BadgeType.Customize);
        upgrades.Button.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.HasResourcesToUpgrade, Screen = PageName, ResetScreen = UpgradeScreen.PageName,
        });
        wardrobe.Button.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.HasAnyNewCustomization,
            Screen = PageName,
            ResetScreen = CustomizeScreen.PageName,
            CheckCondition = static () => BadgesManager.ShouldShow(BadgeType.Customize),
        });

        page.Object.Add(new BottomMainUI(new(play, season, page.Object.Add<UIOnHardBack>(), [upgrades, wardrobe, quiver], sides, gifts)));

        PageButton AddPageButton(Icon icon, string key, string to) => new(make.PageButton(row, icon, key), to);
    }

    public static void AskToQuit() => OverlayPopupController.I.ShowPopup(OverlayPopupType.Quit);

    public override void OnOpen()
    {
        if (!TopMainUI.Exists || !TopMainUI.I.IsRunning) UiController.ActivatePage(TopMainUI.PageName);
        base.OnOpen();
        UIBackground.I.SetBackground(BackgroundKind.Camp);
        ArcherMenuModel.I.SetVisible(true);
        ArcherMenuModel.I.SetPoseImmediately(ArcherMenuModel.Home);
        if (PendingBattleResult == 0) return;

        bool won = PendingBattleResult == 1;
        PendingBattleResult = 0;                            // already now, because a popup may cancel the animations
        RunDelayed(RewardDelay, () => ShowRewards(won));
    }

    public override void OnClose()
    {
        ArcherMenuModel.I.SetVisible(false);
        base.OnClose();
    }

    public Button ChestButton => parts.Sides.GetChestButton();

    public Button WardrobeButton => parts.PageButtons.First(static pageButton => pageButton.Page == CustomizeScreen.PageName).Button;

    /// <summary>Shows only the buttons that the tutorial has introduced so far.</summary>
    /// <param name="step">
    /// 1 shows only the upgrades button in the bottom row, 2 adds the rest of the row and the chest button, and 3 shows everything. This
    /// isn't the number of the current tutorial step.
    /// </param>
    public void SetTutorialStep(int step)
    {
        for (int i = 0; i < parts.PageButtons.Count; i++) parts.PageButtons[i].Button.Object.SetActive(i == 0 || step > 1);
        parts.Sides.ShowChest(step == 2);
    }

    protected override void OnEnabled()
    {
        BattlePassManager.Initialized += ShowSeason;
        BattlePassManager.SeasonStarted += ShowSeason;
        BattlePassManager.SeasonEnded += ShowSeason;
        ShowSeason();
        parts.Gifts.FillSlotsFromNewGifts();
        EventSystem.Current.FirstSelected = parts.Play.Object;
        UIPooldObjects.FlightsCancelled += StopAllRoutines;
        OverlayPopupController.PopupShown += OnFirstPopup;
        OverlayPopupController.PopupHidden += OnFirstPopup;
    }

    protected override void OnDisabled()
    {
        BattlePassManager.Initialized -= ShowSeason;
        BattlePassManager.SeasonStarted -= ShowSeason;
        BattlePassManager.SeasonEnded -= ShowSeason;
        UIPooldObjects.FlightsCancelled -= StopAllRoutines;
        StopWatchingPopups();
    }

    private void ShowSeason()
    {
        parts.Season.Object.SetActive(BattlePassManager.IsSeasonActive);
        parts.Season.Refresh();
    }

    /// <summary>
    /// Called for the first popup on this page. If it asks the player to rate the game, the reward animations are skipped.
    /// </summary>
    private void OnFirstPopup(OverlayPopupType type)
    {
        StopWatchingPopups();
        if (type == OverlayPopupType.Rating) playsRewards = false;
    }

    private void StopWatchingPopups()
    {
        OverlayPopupController.PopupShown -= OnFirstPopup;
        OverlayPopupController.PopupHidden -= OnFirstPopup;
    }

    private void GoToBattle()
    {
        TourButtonClicked.Raise();
        ChangePage(TournamentScreenUI.PageName);
    }

    private static void OpenPage(PageButton pageButton)
    {
        if (pageButton.Page != CustomizeScreen.PageName) ChangePage(pageButton.Page);
        else
        {
            // No transition here: the archer stays visible and moves closer.
            UiController.SetInteractable(PageName, false);
            UiController.Close(PageName);
            UiController.Open(CustomizeScreen.PageName);
        }
    }

    private static void ChangePage(string page)
    {
        UiController.SetInteractable(PageName, false);
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(page));
    }

    /// <summary>
    /// Plays the reward animations for the most recent battle. They are purely visual, because the profile already contains the rewards.
    /// </summary>
    private void ShowRewards(bool won)
    {
        if (!playsRewards) return;
        if (BattleLedger.LastResult is not { } battle) return;

        int coins = (won ? battle.Coins : 0) + VersusScreen.ExtraRewardCoins;
        int experience = battle.Experience;
        var from = parts.Play.Rect.ToWorld(new(parts.Play.Rect.Rect.Center.X, parts.Play.Rect.Rect.Top + RewardStartHeight, 0));
        float delay = 0;
        if (coins > 0)
        {
            CurrencyManager.I.PlayAddAnimation(ResourceType.Coins, from, coins);
            delay += ExperienceDelay;
        }

        // New players don't see the level panel yet.
        if (experience > 0 && PlayerLevelPanel.Exists && PlayerLevelPanel.I.Object.IsActive)
        {
            PlayerLevelPanel.I.ShowPreviousProgress(experience);
            RunDelayed(delay, () => PlayerLevelPanel.I.PlayExpAnimation(from, experience));
            delay += ExperienceDelay;
        }

        var season = BpProgressVersusScreen.Snapshot;
        int gained = season.GetBpExpGained();
        if (gained <= 0) return;
        parts.Season.ShowPreviousProgress(season.Level, season.Experience);
        RunDelayed(delay, () =>
        {
            bool isSameSeason = season.GetBpExpGained() > 0;
            if (isSameSeason) parts.Season.PlayExpFlight(from, gained, season.Level, season.Experience);
        });
    }

    private sealed record PageButton(Button Button, string Page);

    private sealed record Parts(
        Button Play, BpMainPanel Season, UIOnHardBack Back, IReadOnlyList<PageButton> PageButtons, BottomMainDynamicButton Sides, UIGiftManager Gifts);
}
