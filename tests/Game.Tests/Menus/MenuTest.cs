using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class MenuTest
{
    private StartedGame game = null!;

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void SettingsCanBeChangedWithTheKeyboard()
    {
        var events = EventSystem.Current;
        Press(KeyCode.Up);
        UiController.Open("SettingsPopup");
        game.Stage.Run(0.5);
        UiController.Close("SettingsPopup");
        game.Stage.Run(0.5);
        UiController.Open("SettingsPopup");
        game.Stage.Run(0.5);

        var music = events.Selected!.Get<Toggle>()!;
        bool wasOn = music.IsOn;
        Press(KeyCode.Enter);
        Assert.That(music.IsOn, Is.Not.EqualTo(wasOn));

        var language = ProfileManager.Profile.Lang;
        for (int i = 0; i < 3; i++) Press(KeyCode.Down);
        Press(KeyCode.Enter);
        Press(KeyCode.Escape);
        Assert.That(game.Stage.RunUntil(() => game.Application.IsFirstPageShown && TopMainUI.Exists));
        Assert.That(ProfileManager.Profile.Lang, Is.Not.EqualTo(language));
    }

    /// <summary>On a slow computer, a click meant for the page below arrives after the frame that opens the popup.</summary>
    [Test]
    public void AnEarlyClickDoesNotCloseATutorialReward()
    {
        OverlayPopupController.I.ShowPopup(OverlayPopupType.TutorialResourceReward);
        game.Stage.Frame(2);
        game.Stage.Click(new Vector2(500));
        Assert.That(OverlayPopupController.I.HasNoActivePopup(), Is.False);
    }

    [Test]
    public void TheHomePageShowsRewardsWithoutCreditingThemAgain()
    {
        ProfileManager.SetResource(ResourceType.Coins, 1000, ResourceGainSource.CheatPanel);
        ProfileManager.SetResource(ResourceType.Gems, 300, ResourceGainSource.CheatPanel);
        (ProfileManager.Profile.PlayerLevel, ProfileManager.Profile.PlayerExp) = (1, 0);
        BotMatch.Prepare(botLevel: 1);

        VersusScreen.ArenaIndex = 1;
        BattleLedger.Begin();
        BattleLedger.Settle(isWon: true);
        BottomMainUI.PendingBattleResult = 1;
        UiController.ChangeScreen(BottomMainUI.PageName);

        game.Stage.Run(0.5);
        Assert.That((IsTextShown("1\u2009000"), IsTextShown("1")), Is.EqualTo((true, true)));
        game.Stage.Run(6);
        Assert.That((IsTextShown("1\u2009050"), IsTextShown("2")), Is.EqualTo((true, true)));
        Assert.That(
            (ProfileManager.Profile.PlayerExp, ProfileManager.GetResource(ResourceType.Coins), BottomMainUI.PendingBattleResult),
            Is.EqualTo((20, 1050, 0)));
    }

    [Test]
    public void APlayerWhoSkipsTheResultCanContinueImmediately()
    {
        VersusScreen.SetEntry(2, VersusScreen.State.Win);
        BotMatch.Prepare();
        BattleLedger.Begin();
        BattleLedger.Settle(isWon: true);
        UiController.ChangeScreen(VersusScreen.PageName);
        game.Stage.Run(1);

        game.Stage.Frame(events: new InputEvent.Key(KeyCode.Escape, true));
        game.Stage.Frame(events: new InputEvent.Key(KeyCode.Enter, true));
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageShown(BottomMainUI.PageName), 2));
    }

    [Test]
    public void CancelledRewardAnimationsAreNotPlayedLater()
    {
        BottomMainUI.PendingBattleResult = 1;
        UiController.ChangeScreen(BottomMainUI.PageName);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Error, "");
        game.Stage.Run(0.5);
        UiController.ChangeScreen(ShopScreen.PageName);
        Assert.That(BottomMainUI.PendingBattleResult, Is.Zero);

        VersusScreen.SetEntry(1, VersusScreen.State.Win);
        UiController.ChangeScreen(VersusScreen.PageName);
        SceneLoader.ReloadStart();
        game.Stage.Run(2);
        Assert.That(BottomMainUI.PendingBattleResult, Is.Zero, "a restart also cancels them");
    }

    [Test]
    public void ACurrencyCounterAppearsCountsAndDisappears()
    {
        var panel = Templates.Build(static () => CurrencyPanel.Build(new(PaperWorld.Camp), UIManager.I.Object.Rect, ResourceType.Gems));
        panel.ShowAndPlayAddResource(100, 125, default, hideWithEndAnimation: true);
        game.Stage.Run(1.4);
        Assert.That(panel.Value, Is.EqualTo(111).Within(3));
        game.Stage.Run(1.3);
        Assert.That((panel.ShownState, panel.Value), Is.EqualTo((false, 125)));
        game.Stage.Run(1.5);
        Assert.That(panel.IsShown, Is.False);

        panel.Object.SetActive(true);
        panel.ShowPanel(true, 0);
        game.Stage.Run(2);
        Assert.That(panel.IsShown);

        panel.PlayIconHit();
        game.Stage.Run(0.05);
        panel.ShowPanel(false, 0);
        game.Stage.Run(0.5);
        panel.ShowPanel(true, 0);
        Assert.That(panel.Icon.LocalAngle, Is.Zero, "the icon doesn't stay tilted");

        panel.ShowAndPlayAddResource(125, 150, default, hideWithEndAnimation: false);
        game.Stage.Run(1.4);
        panel.ShowPanel(false, 0);
        game.Stage.Run(0.3);
        Assert.That(panel.Object.Get<CanvasGroup>()!.Alpha, Is.Zero, "landing icons don't interrupt the hide animation");
    }

    [Test]
    public void PopupsThatReopenWhileTheyCloseHaveTheirCounter()
    {
        ProfileManager.SetGiftParams(0, new(nameof(GiftType.Gift1), 1, false, DateTime.MinValue));
        Action[] openers =
        [
            () => GiftOpenPopup.Show(game.Stage.Stage.FindAll<UIGiftOpener>().First()),
            static () => UiController.Open(RewardADSPopup.PageName),
            static () => BpTokenPurchasePopup.Show(),
        ];
        foreach (var open in openers)
        {
            open();
            game.Stage.Run(1);
            game.Stage.Press(KeyCode.Escape);
            open();
            game.Stage.Run(1);
            Assert.That(ExtraLayerUI.I.FindShown(ResourceType.Gems) ?? ExtraLayerUI.I.FindShown(ResourceType.Coins), Is.Not.Null);
            game.Stage.Press(KeyCode.Escape, 1);
        }
    }

    /// <summary>The home page shows the player's strength on the level panel. Other pages show it among the counters.</summary>
    [Test]
    public void CountersExplainThemselvesAndTheirPlusOpensTheShop()
    {
        Assert.That(Count<StrengthPanel>(), Is.EqualTo(1));
        UiController.ChangeScreen(TournamentScreenUI.PageName);
        game.Stage.Run(1);
        Assert.That(Count<StrengthPanel>(), Is.EqualTo(1));

        Click(Find<StrengthPanel>().Object.Rect);
        Assert.That(IsTextShown("Strength"));

        var coins = game.Stage.Stage.FindAll<TopCurrencyPanel>().First(static counter => counter.ResourceType == ResourceType.Coins).Object;
        Click(coins.Get<ResourceCounter>()!.Icon);
        Assert.That((IsTextShown("Coins"), UiController.IsPageShown(ShopScreen.PageName)), Is.EqualTo((true, false)));
        Click(coins.GetAllInChildren<Button>().First(static button => button.Object.Name == "Plus").Rect);
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageShown(ShopScreen.PageName), 3));
    }

    [Test]
    public void TheExperienceBarPausesAtANewLevel()
    {
        (ProfileManager.Profile.PlayerLevel, ProfileManager.Profile.PlayerExp) = (1, ProfileManager.GetTotalExpForLevel(2) - 1);
        VersusScreen.SetEntry(1, VersusScreen.State.Lose);
        BotMatch.Prepare(botLevel: 1);
        BattleLedger.Begin();
        BattleLedger.Settle(isWon: false);
        UiController.ChangeScreen(VersusScreen.PageName);
        Assert.That(IsTextShown("Rating"), Is.False, "the rating hasn't changed");

        Assert.That(game.Stage.RunUntil(() => IsTextShown("A new level"), 5));
        game.Stage.Run(0.5);
        Assert.That(Find<PaperBar>().Fraction, Is.EqualTo(1));
        game.Stage.Run(2);
        Assert.That(Find<PaperBar>().Fraction, Is.LessThan(0.9f));
    }

    [TestCase("Ann", true)]
    [TestCase("   ", false)]
    [TestCase("\u115F\u1160", false, Description = "Both letters are invisible.")]
    public void ANewPlayerIsRewardedOnceForAValidName(string name, bool isValid)
    {
        game.Dispose();
        game = new(TutorialStepId.step_4_show_name_input_popup);
        game.Stage.RunUntil(() => EventSystem.Current.Selected?.Get<TextField>() is not null);
        int coins = ProfileManager.GetResource(ResourceType.Coins);

        game.Stage.Run(0.1, new InputEvent.Text(name));
        Press(KeyCode.Enter);
        Press(KeyCode.Enter);
        Assert.That(ProfileManager.Profile.PlayerName == name, Is.EqualTo(isValid));
        Assert.That(ProfileManager.GetResource(ResourceType.Coins) - coins, Is.EqualTo(isValid ? 60 : 0));
        Assert.That(OverlayPopupController.I.HasNoActivePopup(), Is.EqualTo(isValid));
    }

    [TestCase("Jürgen", "Jürgen")]
    [TestCase("Ju\u0308rgen", "Jürgen", Description = "The dots are a separate character.")]
    [TestCase("Łucja Şık", "Łucja Şık")]
    [TestCase("Їжак Ў", "Їжак Ў")]
    [TestCase("प्रिया", "प्रिया")]
    [TestCase("한나<3", "한나<3")]
    [TestCase("A\u202Enn\u200B§", "Ann")]
    [TestCase("שרה Ann α", " Ann ")]
    public void NamesCanContainTheLettersOfAllLanguages(string typed, string accepted)
    {
        var field = OpenNameInput("");
        game.Stage.Run(0.1, new InputEvent.Text(typed));
        Assert.That(field.Text, Is.EqualTo(accepted));
    }

    [Test]
    public void TheNamesOfAllLanguagesCanBeTyped()
    {
        var rejectedNames = Enum.GetValues<LangType>()
            .Where(static language => language != LangType.None)
            .Select(static language => Localization.Get($"lbl_language_{language}"))
            .Where(static name => !name.All(static letter => NameInputOverlayPopup.ValidateChar("", 0, letter)));
        Assert.That(rejectedNames, Is.Empty);
    }

    [Test]
    public void TypedTextGoesToTheOnlyFieldOfAPopup()
    {
        var field = OpenNameInput("Ann");
        var outsideField = new Vector2(100, 100);
        game.Stage.Run(0.1, new InputEvent.MouseButton(0, true, outsideField), new InputEvent.MouseButton(0, false, outsideField));
        Assert.That(field.IsSelected, Is.False);
        game.Stage.Run(0.1, new InputEvent.Text("a"), new InputEvent.Text("b"));
        game.Stage.Run(0.1, new InputEvent.Text("c"));
        Assert.That((field.Text, field.IsSelected), Is.EqualTo(("Annabc", true)));
        Press(KeyCode.Enter);
        game.Stage.Run(0.5, new InputEvent.Text("d"));
        Assert.That((ProfileManager.Profile.PlayerName, field.Text), Is.EqualTo(("Annabc", "Annabc")));
    }

    [Test]
    public void ATypedNameStaysWhileAMoreImportantPopupIsShown()
    {
        var field = OpenNameInput("Ann");
        game.Stage.Run(0.1, new InputEvent.Text("Bob"));
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Quit);
        game.Stage.Run(0.5);
        Press(KeyCode.Escape);
        Assert.That(field.Text, Is.EqualTo("Bob"));

        game.Stage.Run(0.5);
        Press(KeyCode.Escape);
        Assert.That(OpenNameInput("Ann").Text, Is.EqualTo("Ann"), "the player has closed the popup without changing the name");
    }

    private TextField OpenNameInput(string name)
    {
        ProfileManager.Profile.PlayerName = name;
        OverlayPopupController.I.ShowPopup(OverlayPopupType.NameInput);
        game.Stage.Run(0.5);
        return (TextField)EventSystem.Current.Selected!.Get<Selectable>()!;
    }

    private bool IsTextShown(string text) => game.Stage.Stage.FindAll<Label>().Any(label => label.Text == text);

    private T Find<T>() where T : class => game.Stage.Stage.Find<T>()!;

    private int Count<T>() where T : class => game.Stage.Stage.FindAll<T>().Count();

    private void Click(RectTransform target) => game.Stage.Click(target, 0.3);

    private void Press(KeyCode key) => game.Stage.Press(key, 0.3);
}
