using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class ArenaPageTest
{
    private StartedGame game = null!;

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End() => game.Dispose();

    [TestCase(1, 1, 60, 1)]
    [TestCase(12, 1, 60, 1, Description = "The player is too weak for the other arenas.")]
    [TestCase(12, 12, 60, 3)]
    [TestCase(12, 12, 8, 2, Description = "The player doesn't have enough coins for the third arena.")]
    [TestCase(3, 12, 60, 1, Description = "The second arena is locked.")]
    public void ThePageOpensAtTheBestAvailableArena(int level, int gear, int coins, int arena)
    {
        OpenPageAs(level, gear, coins);
        Assert.That(Row.CurrentIndex, Is.EqualTo(ArenaNumbers.ToSlot(arena)));
    }

    [TestCase(GameMode.Training, ArenaNumbers.TrainingBattle, 0)]
    [TestCase(GameMode.WithFriendOffline, GlobalValues.FriendOfflineArenaId, 1)]
    [TestCase(GameMode.SinglePlayer, 2, 3)]
    public void ThePageOpensOnceAtTheArenaOfTheLastBattle(GameMode mode, int arena, int slot)
    {
        (VersusScreen.PendingGameMode, VersusScreen.ArenaIndex) = (mode, arena);
        OpenPageAs(12, 1, 60);
        Assert.That(Row.CurrentIndex, Is.EqualTo(slot));
        OpenPageAs(12, 1, 60);
        Assert.That(Row.CurrentIndex, Is.EqualTo(ArenaNumbers.ToSlot(1)));
    }

    [TestCase(QuiverScreen.PageName)]
    [TestCase(ShopScreen.PageName)]
    public void TheChosenArenaStaysInTheCentreWhileThePlayerVisitsAnotherPage(string page)
    {
        OpenPageAs(12, 12, 60);
        Row.ScrollToElement(ArenaNumbers.ToSlot(1));
        game.Stage.Run(1);
        if (page == ShopScreen.PageName) ShopScreen.GoTo(ResourceType.Coins);
        else game.Stage.Click(UiController.GetPanel<TournamentScreenUI>(TournamentScreenUI.PageName)!.QuiverButton!);
        game.Stage.Run(2);
        Assert.That(UiController.IsPageVisible(page));
        Press(KeyCode.Escape);
        game.Stage.Run(1);
        Assert.That(Row.CurrentIndex, Is.EqualTo(ArenaNumbers.ToSlot(1)));
        OpenPageAs(12, 12, 60);
        Assert.That(Row.CurrentIndex, Is.EqualTo(ArenaNumbers.ToSlot(3)), "otherwise, the page opens at the best arena");
    }

    [Test]
    public void ThePageOpensAtTheLastArenaIfTheConfirmKeyCancelsARematchTwice()
    {
        ProfileManager.AddResource(ResourceType.Coins, 1000, ResourceGainSource.VersusScreenAfterBattle);
        VersusScreen.PendingGameMode = GameMode.MultiPlayer;
        OpenResult();
        game.Stage.Press(KeyCode.Escape, 1);                // skip the animation
        game.Stage.Click(FindResultButton("Again").Rect, 1.2);
        Assert.That(VersusScreen.EntryState, Is.EqualTo(VersusScreen.State.Searching));

        game.Stage.Press(KeyCode.Down);
        for (int i = 0; i < 2; i++) game.Stage.Press(KeyCode.Enter);
        game.Stage.Run(3);
        Assert.That(Row.CurrentIndex, Is.EqualTo(ArenaNumbers.ToSlot(2)));
        Assert.That(BottomMainUI.PendingBattleResult, Is.Zero, "the player has already seen the coins of the last battle");
    }

    /// <summary>The player can open gifts on the result page.</summary>
    [Test]
    public void ReceivedCoinsMakeARematchPossible()
    {
        ProfileManager.Profile.ResourcesValue[ResourceType.Coins] = 0;
        OpenResult();
        game.Stage.Press(KeyCode.Escape, 1);                // skip the animation
        var rematch = FindResultButton("Again");
        Assert.That(rematch.Interactable, Is.False);
        ProfileManager.AddResource(ResourceType.Coins, 1000, ResourceGainSource.VersusScreenAfterBattle);
        Assert.That(rematch.Interactable);
    }

    /// <summary>The first click skips the animation, so the button appears under the pointer.</summary>
    [TestCase("Next")]
    [TestCase("Again")]
    public void ADoubleClickOnTheResultPageOnlySkipsTheAnimation(string buttonName)
    {
        ProfileManager.AddResource(ResourceType.Coins, 1000, ResourceGainSource.VersusScreenAfterBattle);
        OpenResult();
        var button = FindResultButton(buttonName);
        for (int i = 0; i < 2; i++) game.Stage.Click(button.Rect, 0.15);
        game.Stage.Run(2);
        Assert.That((button.IsInteractable, VersusScreen.EntryState), Is.EqualTo((true, VersusScreen.State.Win)));
    }

    [Test]
    public void ABattleNeedsEnoughCoins()
    {
        OpenPageAs(12, 12, 60);
        ProfileManager.SpendResource(ResourceType.Coins, 59, new ArenaSpendPlace(0));
        PressBattle();
        Assert.That(UiController.IsPageShown(TournamentScreenUI.PageName));
        ProfileManager.AddResource(ResourceType.Coins, 59, ResourceGainSource.VersusScreenAfterBattle);
        PressBattle();
        Assert.That(
            (UiController.IsPageShown(VersusScreen.PageName), VersusScreen.ArenaIndex, VersusScreen.EntryState),
            Is.EqualTo((true, 3, VersusScreen.State.Searching)));
    }

    [Test]
    public void UnlockedArenasAreMarkedAsNewUntilThePlayerHasSeenThem()
    {
        VersusScreen.PendingGameMode = null;
        OpenPageAs(12, 1, 60);
        Assert.That(CountNew(), Is.EqualTo(4), "two arenas, the training and the mode for two players");
        Row.ScrollToElement(ArenaNumbers.ToSlot(2));
        game.Stage.Run(1);
        Assert.That(CountNew(), Is.EqualTo(4), "the player is still looking at the arena");
        UiController.ChangeScreen(TournamentScreenUI.PageName);
        Assert.That(CountNew(), Is.EqualTo(3));

        int CountNew() => game.Stage.Stage.FindAll<Label>().Count(static label => label.Text == "New");
    }

    [Test]
    public void ADuelForTwoPlayersStartsImmediately()
    {
        VersusScreen.PendingGameMode = GameMode.WithFriendOffline;
        OpenPageAs(2, 1, 0);
        PressBattle();
        Assert.That(game.Stage.RunUntil(() => game.Scene == nameof(SceneId.Round)));
        Assert.That(VersusScreen.ArenaIndex, Is.EqualTo(GlobalValues.FriendOfflineArenaId));
    }

    [TestCase(0.1f, 10, 0.02, 1, Description = "A mouse wheel with fine steps.")]
    [TestCase(0.07f, 90, 0.02, 6, Description = "A touchpad that keeps scrolling.")]
    [TestCase(0.4f, 5, 0.4, 0, Description = "A finger that trembles on the wheel.")]
    [TestCase(1, 2, 0.4, 2, Description = "An ordinary mouse wheel.")]
    public void TheMouseWheelMovesTheRowByWholeCards(float step, int times, double pause, int cards)
    {
        OpenPageAs(12, 1, 60);
        int indexBefore = Row.CurrentIndex;
        var pointAtCentre = new InputEvent.PointerMoved(new(Style.W / 2, Style.H / 2));
        for (int i = 0; i < times; i++) game.Stage.Run(pause, pointAtCentre, new InputEvent.Wheel(new(0, -step)));
        game.Stage.Run(1);
        Assert.That(Row.CurrentIndex - indexBefore, Is.EqualTo(cards));
    }

    [TestCase(1920, 1080, 1)]
    [TestCase(3440, 1080, 3)]
    public void AClickMovesTheClickedCardToTheCentre(int width, int height, int offset)
    {
        game.Stage.Stage.Screen.Resize(width, height);
        OpenPageAs(12, 1, 60);
        int index = Row.CurrentIndex + offset;
        var card = Row.Content.Children[index].Object.Get<CarouselCard>()!.Card;
        Click(Canvas.ToPixels(card.ToWorld(new(card.Rect.Center - new Vector2(card.Rect.Width * 0.45f, 0), 0))));
        Assert.That(Row.CurrentIndex, Is.EqualTo(index));
    }

    [Test]
    public void APressStopsTheRowAtThePressedCard()
    {
        OpenPageAs(12, 1, 60);
        Row.SetElement(0);
        Row.ScrollToElement(8, 0.8f);
        while (Row.CurrentIndex < 3) game.Stage.Run(0.01);
        PressBattle();
        Assert.That((Row.CurrentIndex, UiController.IsPageShown(VersusScreen.PageName)), Is.EqualTo((3, false)));
    }

    [Test]
    public void TheLastCardFollowsTheMouseIfTheWindowWasWidenedBeforeThePageOpened()
    {
        game.Stage.Stage.Screen.Resize(2560, 1080);
        OpenPageAs(12, 1, 60);
        Row.SetElement(ArenaNumbers.ToSlot(GlobalValues.ArenaCount));
        float before = Row.Content.AnchoredPosition.X;
        var centre = game.Stage.Stage.Screen.Size / 2;
        game.Stage.DragAndHold(centre, centre + new Vector2(100, 0));
        Assert.That(Row.Content.AnchoredPosition.X - before, Is.InRange(50, 100));
    }

    [Test]
    public void ADoubleClickMovesTheRowOnlyOnce()
    {
        OpenPageAs(12, 1, 60);
        int index = Row.CurrentIndex + 1;
        var card = Row.Content.Children[index].Object.Get<CarouselCard>()!.Card;
        var position = Canvas.ToPixels(card.ToWorld(new(card.Rect.Center, 0)));
        game.Stage.Click(position, 0.1);
        Click(position);
        Assert.That(Row.CurrentIndex, Is.EqualTo(index));
    }

    [Test]
    public void KeysMoveTheRowPastLockedArenas()
    {
        OpenPageAs(1, 1, 60);
        int first = Row.CurrentIndex;
        List<int> offsets = [];
        foreach (var key in new[] { KeyCode.Up, KeyCode.Right, KeyCode.Right, KeyCode.None, KeyCode.Left, KeyCode.Left, KeyCode.Left })
        {
            if (key != KeyCode.None) Press(key);
            else game.Stage.Run(1, new InputEvent.PointerMoved(new(Style.W / 2, Style.H / 2)), new InputEvent.Wheel(new(0, -1)));
            offsets.Add(Row.CurrentIndex - first);
        }
        Assert.That(offsets, Is.EqualTo([0, 1, 2, 3, 2, 1, 0]), "the keys continue from the card that the wheel has selected");
        Press(KeyCode.Enter);
        Assert.That(UiController.IsPageShown(VersusScreen.PageName));
    }

    [TestCase(1, true)]
    [TestCase(12, false, Description = "The third arena costs coins, so the first press only selects the button.")]
    public void EnterStartsABattleAtOnceOnlyIfItIsFree(int gear, bool isFree)
    {
        OpenPageAs(12, gear, 60);
        Press(KeyCode.Enter);
        Assert.That(UiController.IsPageShown(VersusScreen.PageName), Is.EqualTo(isFree));
        if (isFree) return;
        Press(KeyCode.Enter);
        Assert.That(UiController.IsPageShown(VersusScreen.PageName));
    }

    [Test]
    public void ADoublePressDoesNotSkipTheStrengthWarning()
    {
        OpenPageAs(12, 1, 60);
        Row.ScrollToElement(ArenaNumbers.ToSlot(3));
        game.Stage.Run(1);
        Press(KeyCode.Enter);                               // selects the button
        for (int i = 0; i < 2; i++) game.Stage.Press(KeyCode.Enter, 0.1);
        game.Stage.Run(1);
        Assert.That(UiController.IsPageShown(StrengthInfoPopup.PageName));
        Press(KeyCode.Enter);
        Assert.That(UiController.IsPageShown(VersusScreen.PageName));
    }

    private UIRoulette Row => game.Stage.Stage.Find<UIRoulette>()!;

    private void OpenPageAs(int level, int gear, int coins)
    {
        var profile = ProfileManager.Profile;
        (profile.PlayerLevel, profile.PlayerLevelReward, profile.HeartLevel, profile.BowLevel, profile.OpenedArenas) = (level, level, gear, gear, [1]);
        profile.ResourcesValue[ResourceType.Coins] = coins;
        UiController.ChangeScreen(TournamentScreenUI.PageName);
        game.Stage.Run(1);
    }

    /// <summary>Opens the page that shows the result of a battle, as if the player had won in the second arena.</summary>
    private void OpenResult()
    {
        VersusScreen.SetEntry(2, VersusScreen.State.Win);
        UiController.ChangeScreen(VersusScreen.PageName);
        game.Stage.Run(1);
    }

    /// <summary>Returns a button in the bottom row of the result page, which comes after all other buttons.</summary>
    private static Button FindResultButton(string name) =>
        UiController.GetPanel(VersusScreen.PageName)!.Object.GetAllInChildren<Button>(includeInactive: true).Last(button => button.Object.Name == name);

    /// <summary>
    /// Clicks the right half of the battle button on the centre card. On the two-player card, the left half is a different button.
    /// </summary>
    private void PressBattle() => Click(new(Style.W / 2 + 90, 230));

    private void Click(Vector2 position) => game.Stage.Click(position, 1.5);

    private void Press(KeyCode key) => game.Stage.Press(key, 1);
}
