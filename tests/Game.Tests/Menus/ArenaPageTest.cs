using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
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
    [TestCase(12, 1, 60, 1, Description = "too weak for the others")]
    [TestCase(12, 12, 60, 3)]
    [TestCase(12, 12, 8, 2, Description = "too poor for the third")]
    [TestCase(3, 12, 60, 1, Description = "the second is shut")]
    public void OpensAtTheBestArenaThatLetsThePlayerIn(int level, int gear, int coins, int arena)
    {
        Become(level, gear, coins);
        Assert.That(Row.CurrentIndex, Is.EqualTo(ArenaNumbers.ToSlot(arena)));
    }

    [TestCase(GameMode.Training, ArenaNumbers.TrainingBattle, 0)]
    [TestCase(GameMode.WithFriendOffline, GlobalValues.FriendOfflineArenaId, 1)]
    [TestCase(GameMode.SinglePlayer, 2, 3)]
    public void OpensOnceWhereThePlayerHasPlayed(GameMode mode, int arena, int slot)
    {
        (VersusScreen.PendingGameMode, VersusScreen.ArenaIndex) = (mode, arena);
        Become(12, 1, 60);
        Assert.That(Row.CurrentIndex, Is.EqualTo(slot));
        Become(12, 1, 60);
        Assert.That(Row.CurrentIndex, Is.EqualTo(ArenaNumbers.ToSlot(1)));
    }

    [Test]
    public void OnlyWhoHasTheCoinsGoesToBattle()
    {
        Become(12, 12, 60);
        ProfileManager.SpendResource(ResourceType.Coins, 59, new ArenaSpendPlace(0));
        PressBattle();
        Assert.That(UiController.IsPageShown(TournamentScreenUI.PageName));
        ProfileManager.AddResource(ResourceType.Coins, 59, ResourceGainSource.VersusScreenAfterBattle);
        PressBattle();
        Assert.That((UiController.IsPageShown(VersusScreen.PageName), VersusScreen.ArenaIndex, VersusScreen.EntryState), Is.EqualTo((true, 3, VersusScreen.State.Searching)));
    }

    [Test]
    public void TwoPlayersBeginAtOnce()
    {
        VersusScreen.PendingGameMode = GameMode.WithFriendOffline;
        Become(2, 1, 0);
        PressBattle();
        Assert.That(game.Stage.RunUntil(() => game.Scene == nameof(SceneId.Round)));
        Assert.That(VersusScreen.ArenaIndex, Is.EqualTo(GlobalValues.FriendOfflineArenaId));
    }

    private UIRoulette Row => game.Stage.Stage.Find<UIRoulette>()!;

    private void Become(int level, int gear, int coins)
    {
        var profile = ProfileManager.Profile;
        (profile.PlayerLevel, profile.HeartLevel, profile.BowLevel, profile.OpenedArenas) = (level, gear, gear, [1]);
        profile.ResourcesValue[ResourceType.Coins] = coins;
        UiController.ChangeScreen(TournamentScreenUI.PageName);
        game.Stage.Run(1);
    }

    /// <summary>On the card in the middle. Pixels, y up.</summary>
    private void PressBattle()
    {
        var at = new System.Numerics.Vector2(Style.W / 2, 230);
        game.Stage.Run(0.1, new InputEvent.PointerMoved(at), new InputEvent.MouseButton(0, true, at));
        game.Stage.Run(1.5, new InputEvent.MouseButton(0, false, at));
    }
}
