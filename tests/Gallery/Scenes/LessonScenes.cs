using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Tutorial;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the tutorial lessons, including the hints shown when the player hesitates.</summary>
internal static class LessonScenes
{
    /// <summary>Time from the start of the game until the tutorial's pointing hand has appeared on the home page, in seconds.</summary>
    private const double SecondsToFirstHand = 7;

    /// <summary>Time until the pointing hand appears after a change of page, in seconds.</summary>
    private const double SecondsToHand = 3.2;

    /// <summary>
    /// Time after <see cref="SecondsToHand"/> until the pointing hand is halfway through demonstrating a drag, in seconds.
    /// </summary>
    private const double HalfDragSeconds = 0.4;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. CreateEntries("lesson-doll-magnifier", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.WaitForZoomHint),
        .. CreateEntries("lesson-doll-field", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.ZoomOut),
        .. CreateEntries("lesson-doll-aim", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.ZoomBackIn),
        .. CreateEntries("lesson-doll-pad", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.SwitchToGamepad),
        .. CreateEntries("lesson-doll-gold", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.DrawBow),
        .. CreateEntries("lesson-doll-miss", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.DrawTooHigh),
        .. CreateEntries("lesson-doll-quiver", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.Shoot),
        .. CreateEntries("lesson-doll-arrows", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.OpenArrows),
        .. CreateEntries("lesson-doll-wind", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.DrawInWind),
        .. CreateEntries("lesson-doll-leave", TutorialStepId.step_1_doll_fight, play: FirstBattleActions.OpenPausePopup),
        .. CreateEntries("lesson-arrows", TutorialStepId.step_2_show_first_reward_popup),
        .. CreateEntries("lesson-play", TutorialStepId.step_3_put_new_arrows_to_quiver),
        .. CreateEntries("lesson-quiver", TutorialStepId.step_3_put_new_arrows_to_quiver, play: static stage => GoTo(stage, TournamentScreenUI.PageName)),
        .. CreateEntries(
            "lesson-quiver-put", TutorialStepId.step_3_put_new_arrows_to_quiver,
            play: static stage => GoTo(stage, QuiverScreen.PageName, HalfDragSeconds)),
        .. CreateEntries("lesson-quiver-left", TutorialStepId.step_4_show_name_input_popup, play: static stage => GoTo(stage, QuiverScreen.PageName)),
        .. CreateEntries("lesson-name", TutorialStepId.step_4_show_name_input_popup),
        .. CreateEntries("lesson-name-coins", TutorialStepId.step_4_show_name_input_popup, play: static stage =>
        {
            stage.Run(0.1, new InputEvent.Text("Mara"));
            BattleScenes.PressKeys(stage, KeyCode.Enter);
            stage.Run(1);
        }),
        .. CreateEntries("lesson-duel", TutorialStepId.step_5_display_tooltip_on_battle_btn, play: static stage => GoTo(stage, TournamentScreenUI.PageName)),
        .. CreateEntries("lesson-parcel", TutorialStepId.step_6_make_user_open_first_gift, WinFirstDuel),
        .. CreateEntries("lesson-parcel-open", TutorialStepId.step_6_make_user_open_first_gift, WinFirstDuel, static stage =>
        {
            MenuScenes.Click(stage, static button => button.Object.Name == "Gift 0");
            stage.Run(SecondsToHand);
        }),
        .. CreateEntries("lesson-upgrades", TutorialStepId.step_7_make_user_upgrade_first_arrow, OpenFirstGift),
        .. CreateEntries(
            "lesson-upgrade", TutorialStepId.step_7_make_user_upgrade_first_arrow,
            OpenFirstGift, static stage => GoTo(stage, UpgradeScreen.PageName)),
        .. CreateEntries(
            "lesson-strength", TutorialStepId.step_8_make_user_take_reward_on_level_map,
            ReachLevel2, static stage => GoTo(stage, UpgradeScreen.PageName)),
        .. CreateEntries("lesson-level", TutorialStepId.step_8_make_user_take_reward_on_level_map, ReachLevel2),
        .. CreateEntries("lesson-chest", TutorialStepId.step_9_make_user_open_chest, GetChests),
        .. CreateEntries(
            "lesson-open-chest", TutorialStepId.step_9_make_user_open_chest, GetChests,
            static stage => stage.Click(TutorialGuide.Current!.Target!, SecondsToHand)),
        .. CreateEntries("lesson-wardrobe", TutorialStepId.step_10_make_user_change_customization, FindHat),
        .. CreateEntries("lesson-hat", TutorialStepId.step_10_make_user_change_customization, FindHat, static stage => GoTo(stage, CustomizeScreen.PageName)),
        .. CreateEntries("lesson-presents", TutorialStepId.step_11_make_user_put_sticker_on_flag, FindHat),
        .. CreateEntries("lesson-sticker", TutorialStepId.step_11_make_user_put_sticker_on_flag, ReceiveStartingResources, static stage => OpenFlag(stage)),
        .. CreateEntries("lesson-sticker-size", TutorialStepId.step_11_make_user_put_sticker_on_flag, ReceiveStartingResources, static stage =>
        {
            OpenFlag(stage);
            var guide = TutorialGuide.Current!;
            stage.Drag(Canvas.CenterOf(guide.Target!), Canvas.CenterOf(guide.Destination!), SecondsToHand);
        }),
    ];

    /// <summary>
    /// Creates the same gallery entry in English and in the languages most likely to break the layout. Also check the screenshots at
    /// 1280x720, 2560x1080 and 1600x1200 pixels.
    /// </summary>
    /// <param name="name">Name of the English entry. The others add a suffix, such as "-german".</param>
    /// <param name="step">The tutorial step.</param>
    /// <param name="prepare">Prepares the profile for the tutorial step.</param>
    /// <param name="play">Simulates the player's actions before the screenshot.</param>
    private static IEnumerable<Entry> CreateEntries(string name, TutorialStepId step, Action? prepare = null, Action<HeadlessStage>? play = null) =>
        new[] { (LangType.En, ""), (LangType.De, "-german"), (LangType.Ru, "-russian"), (LangType.Ja, "-japanese") }
            .Select(language => new Entry(name + language.Item2, () => Start(step, language.Item1, prepare), SecondsToFirstHand, play));

    private static void GoTo(HeadlessStage stage, string page, double extraSeconds = 0)
    {
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(page));
        stage.Run(SecondsToHand + extraSeconds);
    }

    /// <summary>Changes the profile as if the player had just won their first duel.</summary>
    private static void WinFirstDuel()
    {
        var profile = ProfileManager.Profile;
        profile.PlayerName = "Mara";
        profile.NumOfPlayedBattles = 1;
        profile.NumOfWonBattle = 1;
        profile.ResourcesValue[ResourceType.Coins] = 120;
        ProfileManager.AddNewGift(1);
    }

    /// <summary>Changes the profile as if the player had won a duel and opened the gift for the victory.</summary>
    private static void OpenFirstGift()
    {
        WinFirstDuel();
        ProfileManager.Profile.NewGifts.Clear();
        ProfileManager.Profile.ResourcesValue[ResourceType.Thorn] = 5;
    }

    private static void Start(TutorialStepId step, LangType language, Action? prepare)
    {
        new GameApplication
        {
            Seed = 1,
            PlayerReady = () =>
            {
                prepare?.Invoke();
                ProfileManager.SetTutorialStep((int)step);
                ProfileManager.Profile.Lang = MenuScenes.Language ?? language;
                Localization.I.SetLanguage(ProfileManager.Profile.Lang);
            },
        }.Start();
        Stage.Current.Scenes.SceneLoaded += static _ => MenuScenes.DisableAutomaticPopups();
    }

    /// <summary>Changes the profile as if the player had just reached level 2.</summary>
    private static void ReachLevel2()
    {
        OpenFirstGift();
        ProfileManager.Profile.PlayerLevel = 2;
        ProfileManager.Profile.PlayerExp = ProfileManager.GetTotalExpForLevel(2);
        ProfileManager.SetArrowLevel(ArrowheadType.Shard, 2);
    }

    /// <summary>Changes the profile as if the player had reached level 2 and received their first chests.</summary>
    private static void GetChests()
    {
        ReachLevel2();
        ProfileManager.SetPlayerLevelReward(2);
        foreach (var chest in new[] { ChestType.Chest_tutor_lvlUP, ChestType.Chest_tutor }) ChestProfile.SetChestValue(chest, 1);
    }

    /// <summary>Changes the profile as if the player had found a hat in their first chest.</summary>
    private static void FindHat()
    {
        GetChests();
        ChestProfile.SetChestValue(ChestType.Chest_tutor, 0);
        ProfileManager.Profile.CustomizationProfile.AddNewCustomization(CustomizeItemType.Hat, (int)HatType.HatWizard);
    }

    /// <summary>Changes the profile as if the player had found a hat and received the starting resources.</summary>
    private static void ReceiveStartingResources()
    {
        FindHat();
        ProfileManager.Profile.IsStartResourcesReceived = true;
    }

    private static void OpenFlag(HeadlessStage stage)
    {
        GoTo(stage, CustomizeScreen.PageName);
        UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)!.OnClick_ItemBtn(CustomizeWindowType.Flag);
        stage.Run(SecondsToHand);
    }
}
