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

/// <summary>Gallery pictures of the tutorial's lessons, with the hints that appear when the player hesitates.</summary>
internal static class LessonScenes
{
    /// <summary>Time until the home page has opened and the tutorial's pointing hand has appeared, in seconds.</summary>
    private const double UntilHand = 7;

    /// <summary>Time until the pointing hand appears after a change of page, in seconds.</summary>
    private const double UntilHandThere = 3.2;

    /// <summary>Additional time until the hand is halfway through showing how to drag something, in seconds.</summary>
    private const double PullSeconds = 0.4;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. In("lesson-doll-magnifier", TutorialStepId.step_1_doll_fight, play: DollFight.Hesitate),
        .. In("lesson-doll-field", TutorialStepId.step_1_doll_fight, play: DollFight.LookOver),
        .. In("lesson-doll-aim", TutorialStepId.step_1_doll_fight, play: DollFight.ComeBack),
        .. In("lesson-doll-pad", TutorialStepId.step_1_doll_fight, play: DollFight.TakeUpPad),
        .. In("lesson-doll-gold", TutorialStepId.step_1_doll_fight, play: DollFight.Draw),
        .. In("lesson-doll-miss", TutorialStepId.step_1_doll_fight, play: DollFight.DrawTooHigh),
        .. In("lesson-doll-quiver", TutorialStepId.step_1_doll_fight, play: DollFight.Shoot),
        .. In("lesson-doll-arrows", TutorialStepId.step_1_doll_fight, play: DollFight.OpenArrows),
        .. In("lesson-doll-wind", TutorialStepId.step_1_doll_fight, play: DollFight.DrawInWind),
        .. In("lesson-doll-leave", TutorialStepId.step_1_doll_fight, play: DollFight.Leave),
        .. In("lesson-arrows", TutorialStepId.step_2_show_first_reward_popup),
        .. In("lesson-play", TutorialStepId.step_3_put_new_arrows_to_quiver),
        .. In("lesson-quiver", TutorialStepId.step_3_put_new_arrows_to_quiver, play: static stage => GoTo(stage, TournamentScreenUI.PageName)),
        .. In("lesson-quiver-put", TutorialStepId.step_3_put_new_arrows_to_quiver, play: static stage => GoTo(stage, QuiverScreen.PageName, PullSeconds)),
        .. In("lesson-quiver-left", TutorialStepId.step_4_show_name_input_popup, play: static stage => GoTo(stage, QuiverScreen.PageName)),
        .. In("lesson-name", TutorialStepId.step_4_show_name_input_popup),
        .. In("lesson-name-coins", TutorialStepId.step_4_show_name_input_popup, play: static stage =>
        {
            stage.Run(0.1, new InputEvent.Text("Mara"));
            BattleScenes.Press(stage, KeyCode.Enter);
            stage.Run(1);
        }),
        .. In("lesson-duel", TutorialStepId.step_5_display_tooltip_on_battle_btn, play: static stage => GoTo(stage, TournamentScreenUI.PageName)),
        .. In("lesson-parcel", TutorialStepId.step_6_make_user_open_first_gift, WinFirstDuel),
        .. In("lesson-parcel-open", TutorialStepId.step_6_make_user_open_first_gift, WinFirstDuel, static stage =>
        {
            MenuScenes.Click(stage, static button => button.Object.Name == "Gift 0");
            stage.Run(UntilHandThere);
        }),
        .. In("lesson-upgrades", TutorialStepId.step_7_make_user_upgrade_first_arrow, OpenFirstParcel),
        .. In("lesson-upgrade", TutorialStepId.step_7_make_user_upgrade_first_arrow, OpenFirstParcel, static stage => GoTo(stage, UpgradeScreen.PageName)),
        .. In("lesson-strength", TutorialStepId.step_8_make_user_take_reward_on_level_map, RiseToLevel2, static stage => GoTo(stage, UpgradeScreen.PageName)),
        .. In("lesson-level", TutorialStepId.step_8_make_user_take_reward_on_level_map, RiseToLevel2),
        .. In("lesson-chest", TutorialStepId.step_9_make_user_open_chest, GetChests),
        .. In(
            "lesson-open-chest", TutorialStepId.step_9_make_user_open_chest, GetChests,
            static stage => stage.Click(TutorialGuide.Current!.Target!, UntilHandThere)),
        .. In("lesson-wardrobe", TutorialStepId.step_10_make_user_change_customization, FindHat),
        .. In("lesson-hat", TutorialStepId.step_10_make_user_change_customization, FindHat, static stage => GoTo(stage, CustomizeScreen.PageName)),
        .. In("lesson-presents", TutorialStepId.step_11_make_user_put_sticker_on_flag, FindHat),
        .. In("lesson-sticker", TutorialStepId.step_11_make_user_put_sticker_on_flag, KnowAll, static stage => OpenFlag(stage)),
        .. In("lesson-sticker-size", TutorialStepId.step_11_make_user_put_sticker_on_flag, KnowAll, static stage =>
        {
            OpenFlag(stage);
            var guide = TutorialGuide.Current!;
            stage.Drag(Canvas.MiddleOf(guide.Target!), Canvas.MiddleOf(guide.Destination!), UntilHandThere);
        }),
    ];

    /// <summary>
    /// Creates gallery entries in the languages with the longest words and the most characters. Also look at them in
    /// windows of 1280x720, 2560x1080 and 1600x1200 pixels.
    /// </summary>
    /// <param name="name">Name of the entry in English. The others have the language as a suffix.</param>
    /// <param name="step">The tutorial step.</param>
    /// <param name="ready">Prepares the profile for the tutorial step.</param>
    /// <param name="play">The player's actions before the picture.</param>
    private static IEnumerable<Entry> In(string name, TutorialStepId step, Action? ready = null, Action<HeadlessStage>? play = null) =>
        new[] { (LangType.En, ""), (LangType.De, "-german"), (LangType.Ru, "-russian"), (LangType.Ja, "-japanese") }
            .Select(language => new Entry(name + language.Item2, () => Start(step, language.Item1, ready), UntilHand, play));

    private static void GoTo(HeadlessStage stage, string page, double longer = 0)
    {
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(page));
        stage.Run(UntilHandThere + longer);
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

    /// <summary>Changes the profile as if the player had won a duel and opened the gift for it.</summary>
    private static void OpenFirstParcel()
    {
        WinFirstDuel();
        ProfileManager.Profile.NewGifts.Clear();
        ProfileManager.Profile.ResourcesValue[ResourceType.Thorn] = 5;
    }

    private static void Start(TutorialStepId step, LangType language, Action? ready)
    {
        new GameApplication
        {
            Seed = 1,
            PlayerReady = () =>
            {
                ready?.Invoke();
                ProfileManager.SetTutorialStep((int)step);
                ProfileManager.Profile.Lang = MenuScenes.Language ?? language;
                Localization.I.SetLanguage(ProfileManager.Profile.Lang);
            },
        }.Start();
        Stage.Current.Scenes.SceneLoaded += static _ => MenuScenes.HoldOffers();
    }

    /// <summary>Changes the profile as if the player had just reached level 2.</summary>
    private static void RiseToLevel2()
    {
        OpenFirstParcel();
        ProfileManager.Profile.PlayerLevel = 2;
        ProfileManager.Profile.PlayerExp = ProfileManager.GetTotalExpForLevel(2);
        ProfileManager.SetArrowLevel(ArrowheadType.Shard, 2);
    }

    /// <summary>Changes the profile as if the player had reached level 2 and received their first chests.</summary>
    private static void GetChests()
    {
        RiseToLevel2();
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
    private static void KnowAll()
    {
        FindHat();
        ProfileManager.Profile.IsStartResourcesReceived = true;
    }

    private static void OpenFlag(HeadlessStage stage)
    {
        GoTo(stage, CustomizeScreen.PageName);
        UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)!.OnClick_ItemBtn(CustomizeWindowType.Flag);
        stage.Run(UntilHandThere);
    }
}
