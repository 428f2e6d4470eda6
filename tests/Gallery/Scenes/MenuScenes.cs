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

/// <summary>The first page and what belongs to it, with a player who has come some way.</summary>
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
        new("name", static () => Start(), UntilFirstPage, static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NameInput))),
        new("menu-new-version", static () => Start(), UntilFirstPage, static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.NewVersion), 1)),
        new("menu-tip", static () => Start(), UntilFirstPage, static stage => Do(stage, static () => CurrencyManager.I.ShowNotEnough(ResourceType.Coins))),
        new("menu-long-name", static () => Start(), UntilFirstPage, static stage => Do(stage, static () => PlayerLevelPanel.I.SetPlayerName("WWMammutwühl"))),
        new("menu-purse", static () => Start(), UntilFirstPage, static stage => Click(stage, static button => button.Object.Get<TopCurrencyPanel>() is { ResourceType: ResourceType.Gems })),
        new("menu-plus", static () => Start(), UntilFirstPage, static stage => Point(stage, static button => button.Object.Name == "Plus")),
        new("menu-play", static () => Start(), UntilFirstPage, static stage => Point(stage, PaperControls.IsGold)),
        .. In("settings", static stage => Do(stage, OpenSettings)),
        .. In("second-copy", static stage => ShowCopy(stage, hasDialog: true)),
        .. In("second-copy-path", static stage => ShowCopy(stage, hasDialog: false)),
        .. In("consent", static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.GDPR, "play.example.org", (Action)(static () => { }), (Action)(static () => { })))),
        .. In("update", static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.UpdateRequired))),
        .. In("rating", static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.Rating, 10))),
        .. In(
            "error-log", static stage => Do(stage, static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.Error)),
            """{ "LogMail": { "Host": "localhost", "User": "game@localhost", "Password": "", "Receiver": "help@localhost" } }"""),
        new("strength-german", static () => Start(LangType.De), UntilFirstPage, static stage => Do(stage, static () => StrengthInfoPopup.TryShow(3200, static () => { }))),
        new("strength", static () => Start(), UntilFirstPage, static stage => Do(stage, static () => StrengthInfoPopup.TryShow(3200, static () => { }))),
    ];

    /// <summary>The same in the languages with the longest words and the most letters.</summary>
    /// <param name="client">What the player's client.json says.</param>
    private static IEnumerable<Entry> In(string name, Action<HeadlessStage> play, string client = "{}") =>
        new[] { (LangType.En, ""), (LangType.De, "-german"), (LangType.Ru, "-russian"), (LangType.Ja, "-japanese") }
            .Select(language => new Entry(name + language.Item2, () => StartWith(client, language.Item1), UntilFirstPage, play));

    private static void StartWith(string client, LangType language)
    {
        File.WriteAllText(Path.Combine(Stage.Current.Platform.DataFolder, "client.json"), client);
        Start(language);
    }

    /// <summary>Of all menus and duels, whatever their entries say; null if somebody asks for none.</summary>
    public static LangType? Language { get; set; }

    /// <param name="day">Of an event; else the game looks as usual.</param>
    public static GameApplication Start(LangType language = LangType.En, DateTime? day = null)
    {
        EnvironmentManager.Day = day ?? Entry.OrdinaryDay;
        var game = StartPlayed();
        Stage.Current.Scenes.SceneLoaded += _ => BecomeMarrow(Language ?? language);
        return game;
    }

    /// <summary>Of somebody who has no need of the tutorial.</summary>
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

    /// <summary>Nothing comes by itself.</summary>
    public static void HoldOffers()
    {
        if (OfferManager.Exists) OfferManager.Instance.AutoShowPending = false;
        SaveProvider.SaveViewedSeasonIndex(int.MaxValue);           // no film before the season's page
    }

    private static void BecomeMarrow(LangType language)
    {
        HoldOffers();
        var profile = ProfileManager.Profile;
        (profile.PlayerName, profile.PlayerLevel, profile.PlayerLevelReward, profile.PlayerExp, profile.IsTutorCompleted) = ("Marrow", 12, 12, 1640, true);
        profile.OpenedArenas = [-1, 0, 1, 2, 3];
        (profile.ResourcesValue[ResourceType.Coins], profile.ResourcesValue[ResourceType.Gems]) = (24150, 346);
        (profile.CustomizationProfile.currentCustomization.hat, profile.CustomizationProfile.currentCustomization.bow) = (HatType.HatWizard, BowType.BowDragon);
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

    /// <summary>Puts the mouse on a button.</summary>
    public static void Point(HeadlessStage stage, Func<Button, bool> which)
    {
        var button = stage.Stage.FindAll<Button>().First(which);
        stage.Run(0.5, new InputEvent.PointerMoved(Canvas.MiddleOf(button.Rect)));
    }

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

    /// <summary>On a desktop that shows calls.</summary>
    private static void OpenSettings()
    {
        Stage.Current.Platform.Notices.IsAvailable = true;
        UiController.Open(SettingsPopup.PageName);
    }

    private static void ShowCopy(HeadlessStage stage, bool hasDialog)
    {
        if (hasDialog) Stage.Current.Platform.ChosenFolder = Directory.CreateTempSubdirectory("kelthorn-copy-").FullName;
        UiController.Open(SettingsPopup.PageName);
        stage.Run(UntilOpen);
        ClickRow(stage);
        for (int i = 0; hasDialog && i < 200 && ProfileManager.Profile.CopyTime == default; i++, Thread.Sleep(5)) stage.Frame();      // files are written in real time
        if (hasDialog) ClickRow(stage);
        stage.Run(UntilOpen);

        static void ClickRow(HeadlessStage stage) => Click(stage, static button => button.Transform.Parent!.Object.Name == "lbl_cloud");
    }

    private static void Do(HeadlessStage stage, Action act, double seconds = UntilOpen)
    {
        act();
        stage.Run(seconds);
    }
}
