using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Defines the steps of the tutorial and their lessons. The README in the same folder explains how to add a lesson.</summary>
public static class TutorialStepsFactory
{
    private const int FirstNewLevel = 2;

    /// <summary>The <see cref="TutorialStep.VisibleParts"/> value that shows the complete top bar and home page.</summary>
    private static readonly (int, int) allParts = (TopMainUI.LastTutorialStep, TopMainUI.LastTutorialStep);

    /// <summary>Creates all steps of the tutorial, in order.</summary>
    public static IReadOnlyList<TutorialStep> CreateSteps() =>
    [
        DollFight(), FirstArrows(), Quiver(), PlayerName(), FirstDuel(), FirstGift(), FirstUpgrade(),
        LevelMap(), FirstChest(), Wardrobe(), Sticker(), StickerSize(), AllButtons(),
    ];

    private static TutorialStep DollFight() => new(
        TutorialStepId.step_1_doll_fight,
        new TutorialDollFightSubStep(), new TutorialDollSetupSubStep(), new TutorialAimSubStep(), new TutorialArrowsBarSubStep())
    {
        Scene = SceneId.Round,
        LoadScene = static () =>
        {
            AnalyticsAggregator.LogEvent(AnalyticsEventType.TutorialGameplayStart);
            PendingBattleMode.Set(GameMode.Doll);
            SceneLoader.LoadScene(SceneId.Round);
        },
        IsOver = static () => RoundController.Exists && RoundController.I.IsEnded,
        OnCompleted = static () => AnalyticsAggregator.LogEvent(AnalyticsEventType.TutorialGameplayFinish),
    };

    private static TutorialStep FirstArrows() => new(TutorialStepId.step_2_show_first_reward_popup, new TutorialFirstRewardSubStep());

    private static TutorialStep Quiver() => new(
        TutorialStepId.step_3_put_new_arrows_to_quiver, new TutorialPlayButtonSubStep(), new TutorialQuiverButtonSubStep(), new TutorialPutArrowsSubStep())
    {
        IsOver = static () => TutorialPutArrowsSubStep.IsArrowInQuiver,
        OnCompleted = static () => AnalyticsAggregator.LogEvent(AnalyticsEventType.TutorialQuiverFinish),
    };

    private static TutorialStep PlayerName() => new(
        TutorialStepId.step_4_show_name_input_popup,
        new TutorialWayOutSubStep(TutorialSubStepId.sub_8_begin, QuiverScreen.PageName), new TutorialNameInputSubStep())
    {
        OnCompleted = TutorialNameInputSubStep.GiveCoins,
    };

    private static TutorialStep FirstDuel() => new(
        TutorialStepId.step_5_display_tooltip_on_battle_btn, new TutorialPlayButtonSubStep(), new TutorialBattleButtonSubStep())
    {
        IsOver = static () => ProfileManager.Profile.NumOfPlayedBattles > 0,
    };

    private static TutorialStep FirstGift() => new(
        TutorialStepId.step_6_make_user_open_first_gift, new TutorialOpenGiftSubStep(), new TutorialGiftPopupSubStep())
    {
        IsOver = static () => TutorialOpenGiftSubStep.HasOpened,
        OnCompleted = static () => AnalyticsAggregator.LogEvent(
            UiController.IsPageShown(VersusScreen.PageName) ? AnalyticsEventType.TutorialBattleStart : AnalyticsEventType.TutorialGiftFinish),
    };

    private static TutorialStep FirstUpgrade() => new(
        TutorialStepId.step_7_make_user_upgrade_first_arrow, new TutorialUpgradeButtonSubStep(), new TutorialUpgradeArrowSubStep())
    {
        IsOver = static () => TutorialUpgradeArrowSubStep.CanBeSkipped,
    };

    private static TutorialStep LevelMap() => new(
        TutorialStepId.step_8_make_user_take_reward_on_level_map, new TutorialLeaveUpgradeSubStep(), new TutorialLevelMapRewardSubStep())
    {
        VisibleParts = (2, 1),
        IsOver = static () => ProfileManager.Profile.PlayerLevelReward >= FirstNewLevel,
        OnCompleted = static () =>
        {
            ChestProfile.AddChestValue(ChestType.Chest_tutor, 1, ChestGainSource.Tutorial);
            AnalyticsAggregator.LogEvent(AnalyticsEventType.TutorialLevelFinish);
        },
    };

    private static TutorialStep FirstChest() => new(
        TutorialStepId.step_9_make_user_open_chest,
        new TutorialChestButtonSubStep(),
        new TutorialWayOutSubStep(TutorialSubStepId.sub_16_begin, LevelMapPopup.PageName),
        new TutorialOpenChestSubStep())
    {
        VisibleParts = (2, 2),
        IsOver = static () => ChestProfile.GetChestValue(ChestType.Chest_tutor) == 0,
    };

    private static TutorialStep Wardrobe() => new(
        TutorialStepId.step_10_make_user_change_customization,
        new TutorialCustomizeButtonSubStep(), new TutorialLeaveChestsSubStep(), new TutorialEquipItemSubStep())
    {
        VisibleParts = (2, 2),
        IsOver = static () => TutorialEquipItemSubStep.FindNewCustomization() is null,
    };

    private static TutorialStep Sticker() => new(
        TutorialStepId.step_11_make_user_put_sticker_on_flag, new TutorialShowAllUiSubStep(), new TutorialStickerSubStep())
    {
        VisibleParts = allParts,
        IsOver = static () => ProfileManager.Profile.StickerPositions.Count > 0,
    };

    private static TutorialStep StickerSize() => new(TutorialStepId.step_12_make_user_scale_sticker, new TutorialScaleStickerSubStep())
    {
        VisibleParts = allParts,
        IsOver = static () => !TutorialScaleStickerSubStep.HasSticker,
    };

    private static TutorialStep AllButtons() => new(TutorialStepId.step_13_show_all_ui_elements, new TutorialShowAllUiSubStep())
    {
        VisibleParts = allParts,
        IsOver = static () => ProfileManager.Profile.IsStartResourcesReceived,
    };
}
