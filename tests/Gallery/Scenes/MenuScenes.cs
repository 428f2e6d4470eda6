using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery pictures of the home page and its popups. Also contains helpers for the other scenes.</summary>
internal static class MenuScenes
{
    private const double UntilFirstPage = 4, UntilOpen = 0.6;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("menu", static () => Start(), UntilFirstPage),
        new("menu-german", static () => Start(LangType.De), UntilFirstPage),
        new("menu-russian", static () => Start(LangType.Ru), UntilFirstPage),
        new("menu-japanese", static () => Start(LangType.Ja), UntilFirstPage),
        new("menu-after-battle", static () => Start(), UntilFirstPage, static stage => Do(stage, ComeBackAsWinner, 1.4)),
        new(
            "name", static () => Start(), UntilFirstPage,
            static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NameInput))),
        new(
            "menu-new-version", static () => Start(), UntilFirstPage,
            static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NewVersion), 1)),
        new("menu-tip", static () => Start(), UntilFirstPage, static stage => Do(stage, static () => CurrencyManager.I.ShowNotEnough(ResourceType.Coins))),
        new("menu-long-name", static () => Start(), UntilFirstPage, static stage => Do(stage, static () => PlayerLevelPanel.I.SetPlayerName("WWMammutwühl"))),
        new(
            "menu-purse", static () => Start(), UntilFirstPage,
            static stage => Click(stage, static button => button.Object.Get<TopCurrencyPanel>() is { ResourceType: ResourceType.Gems })),
        new("menu-plus", static () => Start(), UntilFirstPage, static stage => Point(stage, static button => button.Object.Name == "Plus")),
        new("menu-play", static () => Start(), UntilFirstPage, static stage => Point(stage, PaperControls.IsGold)),
        .. In("settings", static stage => Do(stage, OpenSettings)),
        .. In("second-copy", static stage => ShowCopy(stage, hasDialog: true)),
        .. In("second-copy-path", static stage => ShowCopy(stage, hasDialog: false)),
        .. In("consent", static stage => Do(stage, static () =>
        {
            Action ignore = static () => { };
            OverlayPopupController.I.ShowPopup(OverlayPopupType.GDPR, "play.example.org", ignore, ignore);
        })),
        .. In("update", static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.UpdateRequired))),
        .. In("rating", static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.Rating, 10))),
        .. In(
            "error-log", static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.Error)),
            """{ "LogMail": { "Host": "localhost", "User": "game@localhost", "Password": "", "Receiver": "help@localhost" } }"""),
        new(
            "strength-german", static () => Start(LangType.De), UntilFirstPage,
            static stage => Do(stage, static () => StrengthInfoPopup.TryShow(3200, static () => { }))),
        new("strength", static () => Start(), UntilFirstPage, static stage => Do(stage, static () => StrengthInfoPopup.TryShow(3200, static () => { }))),
    ];

    /// <summary>Creates gallery entries in the languages with the longest words and the most characters.</summary>
    /// <param name="name">Name of the entry in English. The others have the language as a suffix.</param>
    /// <param name="play">The player's actions before the picture.</param>
    /// <param name="client">Contents of the player's client.json.</param>
    private static IEnumerable<Entry> In(string name, Action<HeadlessStage> play, string client = "{}") =>
        new[] { (LangType.En, ""), (LangType.De, "-german"), (LangType.Ru, "-russian"), (LangType.Ja, "-japanese") }
            .Select(language => new Entry(name + language.Item2, () => StartWith(client, language.Item1), UntilFirstPage, play));

    private static void StartWith(string client, LangType language)
    {
        File.WriteAllText(Path.Combine(Stage.Current.Platform.DataFolder, "client.json"), client);
        Start(language);
    }

    /// <summary>Language from the command line, which overrides that of every entry. Null if none was given.</summary>
    public static LangType? Language { get; set; }

    /// <summary>Starts the game for an advanced player called Marrow.</summary>
    /// <param name="language">Language of the texts.</param>
    /// <param name="day">Date that determines the seasonal event. Null for a day without an event.</param>
    public static GameApplication Start(LangType language = LangType.En, DateTime? day = null)
    {
        EnvironmentManager.Day = day ?? Entry.OrdinaryDay;
        var game = StartPlayed();
        Stage.Current.Scenes.SceneLoaded += _ => BecomeMarrow(Language ?? language);
        return game;
    }

    /// <summary>Starts the game for a new player who has already completed the tutorial.</summary>
    public static GameApplication StartPlayed()
    {
        var game = new GameApplication
        {
            Seed = 1,
            PlayerReady = static () =>
            {
                ProfileManager.Profile.IsTutorCompleted = true;
                if (Language is { } asked) Speak(asked);
            },
        };
        game.Start();
        return game;
    }

    /// <summary>Prevents offers and the film about the current season from opening automatically.</summary>
    public static void HoldOffers()
    {
        if (OfferManager.Exists) OfferManager.Instance.AutoShowPending = false;
        SaveProvider.SaveViewedSeasonIndex(int.MaxValue);           // marks the films of all seasons as seen
    }

    /// <summary>Changes the profile to that of Marrow, an advanced player.</summary>
    private static void BecomeMarrow(LangType language)
    {
        HoldOffers();
        var profile = ProfileManager.Profile;
        profile.PlayerName = "Marrow";
        profile.PlayerLevel = 12;
        profile.PlayerLevelReward = 12;
        profile.PlayerExp = 1640;
        profile.IsTutorCompleted = true;
        profile.OpenedArenas = [-1, 0, 1, 2, 3];
        profile.ResourcesValue[ResourceType.Coins] = 24150;
        profile.ResourcesValue[ResourceType.Gems] = 346;
        profile.CustomizationProfile.currentCustomization.hat = HatType.HatWizard;
        profile.CustomizationProfile.currentCustomization.bow = BowType.BowDragon;
        profile.GiftParams =
        [
            new(nameof(GiftType.Gift3), 3, true, TimeManager.UtcNow.AddHours(-1)), new(nameof(GiftType.Gift2), 3, true, TimeManager.UtcNow.AddMinutes(-1)),
            new(nameof(GiftType.Gift1), 1, false, DateTime.MinValue), default,
        ];

        if (Localization.Exists && profile.Lang != language) Speak(language);
    }

    private static void Speak(LangType language)
    {
        ProfileManager.Profile.Lang = language;
        Localization.I.SetLanguage(language);
    }

    /// <summary>Moves the mouse over the first button that matches a condition.</summary>
    public static void Point(HeadlessStage stage, Func<Button, bool> which)
    {
        var button = stage.Stage.FindAll<Button>().First(which);
        stage.Run(0.5, new InputEvent.PointerMoved(Canvas.MiddleOf(button.Rect)));
    }

    /// <summary>Clicks the first button that matches a condition.</summary>
    public static void Click(HeadlessStage stage, Func<Button, bool> which)
    {
        var button = stage.Stage.FindAll<Button>().First(which);
        stage.Click(button.Rect, UntilOpen);
    }

    private static void ComeBackAsWinner()
    {
        VersusScenes.EndBattle(isWon: true);
        BottomMainUI.PendingBattleResult = 1;
        UiController.ChangeScreen(BottomMainUI.PageName);
    }

    /// <summary>Opens the settings on a system that can display notifications.</summary>
    private static void OpenSettings()
    {
        Stage.Current.Platform.Notices.IsAvailable = true;
        UiController.Open(SettingsPopup.PageName);
    }

    /// <summary>Opens the settings, and chooses a folder for a second copy of the saved profile.</summary>
    /// <param name="stage">The stage, with the home page open.</param>
    /// <param name="hasDialog">Whether the system has a dialog for choosing a folder. Otherwise, the player enters a path.</param>
    private static void ShowCopy(HeadlessStage stage, bool hasDialog)
    {
        if (hasDialog) Stage.Current.Platform.ChosenFolder = Directory.CreateTempSubdirectory("kelthorn-copy-").FullName;
        UiController.Open(SettingsPopup.PageName);
        stage.Run(UntilOpen);
        ClickRow(stage);
        if (hasDialog)
        {
            // The copy is written in real time rather than in game time.
            for (int i = 0; i < 200 && ProfileManager.Profile.CopyTime == default; i++, Thread.Sleep(5)) stage.Frame();
            ClickRow(stage);
        }
        stage.Run(UntilOpen);

        static void ClickRow(HeadlessStage stage) => Click(stage, static button => button.Transform.Parent!.Object.Name == "lbl_cloud");
    }

    private static void Do(HeadlessStage stage, Action act, double seconds = UntilOpen)
    {
        act();
        stage.Run(seconds);
    }
}
