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

/// <summary>Gallery screenshots of the home page and its popups. Also contains helpers for the other scenes.</summary>
internal static class MenuScenes
{
    private const double SecondsToHomePage = 4, SecondsToOpen = 0.6;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("menu", static () => Start(), SecondsToHomePage),
        new("menu-german", static () => Start(LangType.De), SecondsToHomePage),
        new("menu-russian", static () => Start(LangType.Ru), SecondsToHomePage),
        new("menu-japanese", static () => Start(LangType.Ja), SecondsToHomePage),
        new("menu-after-battle", static () => Start(), SecondsToHomePage, static stage => Play(stage, ComeBackAsWinner, 1.4)),
        new(
            "name", static () => Start(), SecondsToHomePage,
            static stage => Play(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NameInput))),
        new(
            "menu-new-version", static () => Start(), SecondsToHomePage,
            static stage => Play(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NewVersion), 1)),
        new("menu-tip", static () => Start(), SecondsToHomePage, static stage => Play(stage, static () => CurrencyManager.I.ShowNotEnough(ResourceType.Coins))),
        new("menu-long-name", static () => Start(), SecondsToHomePage,
            static stage => Play(stage, static () => PlayerLevelPanel.I.SetPlayerName("WWMammutwühl"))),
        new(
            "menu-purse", static () => Start(), SecondsToHomePage,
            static stage => Click(stage, static button => button.Object.Get<TopCurrencyPanel>() is { ResourceType: ResourceType.Gems })),
        new("menu-plus", static () => Start(), SecondsToHomePage, static stage => PointAt(stage, static button => button.Object.Name == "Plus")),
        new("menu-play", static () => Start(), SecondsToHomePage, static stage => PointAt(stage, PaperControls.IsGold)),
        .. CreateEntries("settings", static stage => Play(stage, OpenSettings)),
        .. CreateEntries("second-copy", static stage => ShowSecondCopy(stage, hasDialog: true)),
        .. CreateEntries("second-copy-path", static stage => ShowSecondCopy(stage, hasDialog: false)),
        .. CreateEntries("consent", static stage => Play(stage, static () =>
        {
            Action ignore = static () => { };
            OverlayPopupController.I.ShowPopup(OverlayPopupType.GDPR, "play.example.org", ignore, ignore);
        })),
        .. CreateEntries("update", static stage => Play(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.UpdateRequired))),
        .. CreateEntries("rating", static stage => Play(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.Rating, 10))),
        .. CreateEntries(
            "error-log", static stage => Play(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.Error)),
            """{ "LogMail": { "Host": "localhost", "User": "game@localhost", "Password": "", "Receiver": "help@localhost" } }"""),
        new(
            "strength-german", static () => Start(LangType.De), SecondsToHomePage,
            static stage => Play(stage, static () => StrengthInfoPopup.TryShow(3200, static () => { }))),
        new("strength", static () => Start(), SecondsToHomePage, static stage => Play(stage, static () => StrengthInfoPopup.TryShow(3200, static () => { }))),
    ];

    /// <summary>Creates the same gallery entry in English and in the languages most likely to break the layout.</summary>
    /// <param name="name">Name of the English entry. The others add a suffix, such as "-german".</param>
    /// <param name="play">Simulates the player's actions before the screenshot.</param>
    /// <param name="clientSettings">Contents of the player's client.json.</param>
    private static IEnumerable<Entry> CreateEntries(string name, Action<HeadlessStage> play, string clientSettings = "{}") =>
        new[] { (LangType.En, ""), (LangType.De, "-german"), (LangType.Ru, "-russian"), (LangType.Ja, "-japanese") }
            .Select(language => new Entry(name + language.Item2, () => StartWith(clientSettings, language.Item1), SecondsToHomePage, play));

    private static void StartWith(string clientSettings, LangType language)
    {
        File.WriteAllText(Path.Combine(Stage.Current.Platform.DataFolder, "client.json"), clientSettings);
        Start(language);
    }

    /// <summary>Language given on the command line, or null if there is none. Overrides the language of every entry.</summary>
    public static LangType? Language { get; set; }

    /// <summary>Starts the game as an advanced player called Marrow.</summary>
    /// <param name="language">Display language.</param>
    /// <param name="day">Date that determines the seasonal event, or null for a day without an event.</param>
    public static GameApplication Start(LangType language = LangType.En, DateTime? day = null)
    {
        EnvironmentManager.DateOverride = day ?? Entry.DefaultDate;
        var game = StartAfterTutorial();
        Stage.Current.Scenes.SceneLoaded += _ => SetUpProfile(Language ?? language);
        return game;
    }

    /// <summary>Starts the game as a new player who has completed the tutorial.</summary>
    public static GameApplication StartAfterTutorial()
    {
        var game = new GameApplication
        {
            Seed = 1,
            PlayerReady = static () =>
            {
                ProfileManager.Profile.IsTutorCompleted = true;
                if (Language is { } requestedLanguage) SetLanguage(requestedLanguage);
            },
        };
        game.Start();
        return game;
    }

    /// <summary>Prevents offers and the current season's intro video from opening automatically.</summary>
    public static void DisableAutomaticPopups()
    {
        if (OfferManager.Exists) OfferManager.Instance.AutoShowPending = false;
        SaveProvider.SaveViewedSeasonIndex(int.MaxValue);           // marks the intro videos of all seasons as seen
    }

    /// <summary>Changes the profile to that of Marrow, an advanced player.</summary>
    private static void SetUpProfile(LangType language)
    {
        DisableAutomaticPopups();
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

        if (Localization.Exists && profile.Lang != language) SetLanguage(language);
    }

    private static void SetLanguage(LangType language)
    {
        ProfileManager.Profile.Lang = language;
        Localization.I.SetLanguage(language);
    }

    /// <summary>Moves the mouse over the first button that matches a condition.</summary>
    public static void PointAt(HeadlessStage stage, Func<Button, bool> condition)
    {
        var button = stage.Stage.FindAll<Button>().First(condition);
        stage.Run(0.5, new InputEvent.PointerMoved(Canvas.CenterOf(button.Rect)));
    }

    /// <summary>Clicks the first button that matches a condition.</summary>
    public static void Click(HeadlessStage stage, Func<Button, bool> condition)
    {
        var button = stage.Stage.FindAll<Button>().First(condition);
        stage.Click(button.Rect, SecondsToOpen);
    }

    private static void ComeBackAsWinner()
    {
        VersusScenes.EndBattle(isWon: true);
        BottomMainUI.PendingBattleResult = 1;
        UiController.ChangeScreen(BottomMainUI.PageName);
    }

    /// <summary>Opens the settings as if the system supported notifications.</summary>
    private static void OpenSettings()
    {
        Stage.Current.Platform.Notifications.IsAvailable = true;
        UiController.Open(SettingsPopup.PageName);
    }

    /// <summary>Opens the settings and then the backup popup.</summary>
    /// <param name="stage">The stage, with the home page open.</param>
    /// <param name="hasDialog">
    /// Whether the system has a folder selection dialog. If so, a backup folder is chosen and a backup written first. Otherwise, the popup
    /// asks for a path.
    /// </param>
    private static void ShowSecondCopy(HeadlessStage stage, bool hasDialog)
    {
        if (hasDialog)
            Stage.Current.Platform.ChosenFolder = Directory.CreateTempSubdirectory("kelthorn-copy-").FullName;
        UiController.Open(SettingsPopup.PageName);
        stage.Run(SecondsToOpen);
        ClickRow(stage);
        if (hasDialog)
        {
            // The backup is written in real time rather than in game time.
            for (int i = 0; i < 200 && ProfileManager.Profile.CopyTime == default; i++, Thread.Sleep(5)) stage.Frame();
            ClickRow(stage);
        }
        stage.Run(SecondsToOpen);

        static void ClickRow(HeadlessStage stage) => Click(stage, static button => button.Transform.Parent!.Object.Name == "lbl_cloud");
    }

    private static void Play(HeadlessStage stage, Action action, double seconds = SecondsToOpen)
    {
        action();
        stage.Run(seconds);
    }
}
