using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Tests.Battle;

/// <summary>Plays the battle modes, from the start of the battle until the game returns to the menus.</summary>
public sealed class BattleModeTest
{
    private StartedGame game = null!;

    private static RoundController Round => RoundController.I;

    [SetUp]
    public void SetUp()
    {
        game = new StartedGame();
        ProfileManager.SetProfile(new());
        game.Stage.Stage.Scenes.Register(nameof(SceneId.Round), RoundScene.Build);
    }

    [TearDown]
    public void TearDown()
    {
        MultiplayerStuff.End();
        ProfileManager.SetProfile(new());
        game.Dispose();
    }

    [Test]
    public void TwoLocalPlayersHaveTheSameArrows()
    {
        Begin(GameMode.WithFriendOffline);
        Archer left = Round.GetArcher(Side.Left, 0), right = Round.GetArcher(Side.Right, 0);
        Assert.That((left.IsPlayer, right.IsPlayer, Round.GetCurrentArcher()), Is.EqualTo((true, true, left)));
        Assert.That((Round.GetPlayerArcher(), Round.GetOpponentArcher()), Is.EqualTo((left, right)));
        var leftArrows = left.GetArrowStacks().Select(static stack => (stack.ArrowType, stack.GetAmount()));
        var rightArrows = right.GetArrowStacks().Select(static stack => (stack.ArrowType, stack.GetAmount()));
        Assert.That(leftArrows, Is.EqualTo(rightArrows));
        Assert.That(left.FlagTexture, Is.Not.SameAs(right.FlagTexture));
        Assert.That(left.HatType, Is.Not.EqualTo(right.HatType));
        Round.EndRoundLeftWins();
        AwaitMenu(MenuEntryMode.Tournament);
    }

    [Test]
    public void ArrowsNeverRunOutInTraining()
    {
        ProfileManager.Profile.HeartLevel = 3;
        Begin(GameMode.Training);
        Archer player = Round.GetPlayerArcher(), dummy = Round.GetOpponentArcher();
        Assert.That((player, dummy.IsPlayer), Is.EqualTo((Round.GetCurrentArcher(), false)));
        Assert.That(player.GetArrowStacks(), Has.All.Matches<ArrowTypeLevel>(static stack => stack!.IsUnlimited()));
        Assert.That((dummy.Health.Max, dummy.ShieldHealth.Max), Is.EqualTo((player.Health.Max, player.ShieldHealth.Max)));
        Round.EndRoundLeftWins();
        AwaitMenu(MenuEntryMode.Tournament);
    }

    /// <summary>The dummy has no turns of its own. The acid acts when it is added, and again after the second shot.</summary>
    [Test]
    public void AcidWearsOffInTraining()
    {
        Begin(GameMode.Training);
        var dummy = Round.GetOpponentArcher();
        dummy.AddPostEffect(new AcidPostEffect(new(2, KeepType.Givable, Single: false, EffectSourceType.Arrow_Acid, Damage: 1), 1));
        for (int turn = 2; turn <= 3; turn++)
        {
            TurnController.I.OnShotDone();
            Assert.That(game.Stage.RunUntil(() => TurnController.I.TurnCount == turn));
        }
        Assert.That((dummy.PostEffects.Count, dummy.ShieldHealth.Max - dummy.ShieldHealth.Current), Is.EqualTo((0, 2f)));
    }

    [Test]
    public void TheFirstDummyBattleHasNoTurnTimer()
    {
        Begin(GameMode.Doll);
        Assert.That((Round.UsesTurnTimer, Round.GetCurrentArcher().Side, Round.GetOpponentArcher().Health.Max), Is.EqualTo((false, Side.Left, 20f)));
        ProfileManager.Profile.CurrentTutorStep = 1;
        Assert.That(Round.UsesTurnTimer);
        Round.SetWinner(Side.Left);
        Round.FinishRound(Round.GetArcher(Side.Left, 0));
        AwaitMenu(MenuUIController.EntryMode);
    }

    [TestCase(true, VersusScreen.State.Win)]
    [TestCase(false, VersusScreen.State.Lose)]
    public void ADuelAgainstABotCountsLikeAnyOther(bool isWon, VersusScreen.State result)
    {
        BotMatch.Prepare(botLevel: 1);
        MultiplayerStuff.I.CoinStake = 30;
        ProfileManager.Profile.ResourcesValue[Rewards.ResourceType.Coins] = 100;
        Begin(GameMode.SinglePlayer, botLevel: 1);
        var player = Round.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);
        Assert.That((player.IsPlayer, Round.IsVersusBattle, Round.UsesTurnTimer), Is.EqualTo((true, true, true)));
        Assert.That(ProfileManager.GetResource(Rewards.ResourceType.Coins), Is.EqualTo(70));
        Assert.That(Round.BattleId, Is.EqualTo(MultiplayerStuff.I.GetPlayerData(1).BattleId));

        TurnControllerSlave.I.OnFinal(isWon ? player.Side : player.OpponentSide, "", showText: true);
        AwaitMenu(MenuEntryMode.Versus);
        Assert.That(VersusScreen.EntryState, Is.EqualTo(result));
    }

    /// <summary>The number of earlier defeats makes no difference.</summary>
    [Test]
    public void BattlesAreEasierUntilTheFirstWin([Values] bool hasWon)
    {
        (ProfileManager.Profile.NumOfPlayedBattles, ProfileManager.Profile.NumOfWonBattle) = (3, hasWon ? 1 : 0);
        game.Stage.Stage.Scenes.SceneLoaded += static _ => ProfileManager.Profile.IsTutorCompleted = false;
        BotMatch.Prepare(botLevel: 1);
        Begin(GameMode.SinglePlayer, botLevel: 1);
        var (player, opponent) = (Round.GetArcherByLocation(MultiplayerStuff.I.OwnLocation), Round.GetOpponentArcher());
        if (!hasWon)
            Assert.That((player.Side, PlayTerms.I.GetWind(), ObstaclesController.I.Spots.Count), Is.EqualTo((Side.Left, 0f, 0)));
        Assert.That((opponent.Health.Max < player.Health.Max, opponent.ShieldHealth.Max == 0), Is.EqualTo((!hasWon, !hasWon)));
    }

    [Test]
    public void LeavingBeforeTheFirstTurnCountsAsADefeat()
    {
        BotMatch.Prepare(botLevel: 1);
        SceneLoader.LoadScene(SceneId.Round);
        Assert.That(game.Stage.RunUntil(() => RoundController.Exists && Round.FightBeh is not null));
        Round.LeaveBattle();
        AwaitMenu(MenuEntryMode.Versus);
        Assert.That(VersusScreen.EntryState, Is.EqualTo(VersusScreen.State.TechLose));
    }

    [Test]
    public void NoTurnBeginsAfterTheBattleHasEnded()
    {
        BotMatch.Prepare(botLevel: 1);
        SceneLoader.LoadScene(SceneId.Round);
        Assert.That(game.Stage.RunUntil(static () => RoundController.Exists && TurnController.I.IsAboutToStart, 60));
        int turns = TurnController.I.TurnCount;
        Round.LeaveBattle();
        game.Stage.Run(1.5);
        Assert.That((RoundController.Exists, TurnController.I.TurnCount), Is.EqualTo((true, turns)));
    }

    /// <summary>No other player is waiting, so the turn timer must stop as well, no matter how long the pause is.</summary>
    [Test]
    public void APauseStopsABattleAgainstABot([Values] bool isMinimised)
    {
        BotMatch.Prepare(botLevel: 1);
        Begin(GameMode.SinglePlayer, botLevel: 1);
        game.Stage.RunUntil(static () => TurnController.I.TurnTimeLeft < 0.97f);
        if (isMinimised) game.Stage.Stage.NotifyMinimised();
        else RoundUI.I.PauseBtnPressed();

        var before = (TurnController.I.TurnTimeLeft, TurnController.I.TurnCount, ShotTimerController.I.Elapsed);
        game.Stage.Run(60);
        Assert.That((TurnController.I.TurnTimeLeft, TurnController.I.TurnCount, ShotTimerController.I.Elapsed), Is.EqualTo(before));

        game.Stage.Stage.NotifyInterruption(3600);          // the computer sleeps for an hour
        RoundUI.I.PauseBtnPressed();
        game.Stage.Run(0.2);
        Assert.That(TurnController.I.TurnTimeLeft, Is.InRange(before.TurnTimeLeft - 0.02f, before.TurnTimeLeft - 0.005f));
    }

    /// <summary>In an online battle, a turn can also begin while the popup is closing.</summary>
    [Test]
    public void NoPopupEverCoversTheTurnTimer()
    {
        BotMatch.Prepare(botLevel: 1);
        Begin(GameMode.SinglePlayer, botLevel: 1);
        var timer = game.Stage.Stage.Find<TimerBar>()!;
        RoundUI.I.PauseBtnPressed();
        Check();
        RoundUI.I.PauseBtnPressed();
        timer.Hide();
        timer.Show();
        Check();

        void Check()
        {
            for (int i = 0; i < 15; i++)
            {
                game.Stage.Frame();
                bool isBlurred = game.Stage.Stage.FindAll<Painting>().Any(static painting => painting is { Name: "Blur", Alpha: > 0 });
                Assert.That(timer.Object.Get<Canvas>()!.HasOwnSorting || !isBlurred);
            }
        }
    }

    /// <summary>The loading page must still disappear, and the first turn must wait until the player returns.</summary>
    [Test]
    public void MinimisingTheGameWhileItLoadsCostsNoTurn([Values] bool duringTransition)
    {
        BotMatch.Prepare(botLevel: 1);
        SceneLoader.LoadSceneWithMapText(SceneId.Round);
        Assert.That(game.Stage.RunUntil(() => RoundController.Exists
            && (duringTransition ? UITransitionEffect.I is { IsShown: false, IsPlaying: true } : Round.FightBeh is not null)));

        RoundUI.I.PauseBtnPressed();
        Assert.That(Round.IsPaused, Is.False, "the player can't pause the battle before it is visible");
        game.Stage.Stage.NotifyMinimised();
        game.Stage.Run(60);
        Assert.That((Round.IsPaused, UITransitionEffect.I.IsPlaying, TurnController.I.TurnCount), Is.EqualTo((true, false, 0)));
        RoundUI.I.PauseBtnPressed();
        Assert.That(game.Stage.RunUntil(static () => TurnController.I.TurnCount == 1));
    }

    [Test]
    public void TheEndOfTheRoundClosesThePausePopup()
    {
        Begin(GameMode.WithFriendOffline);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PauseRound);
        Assert.That(Round.IsPaused);
        Round.OnArcherDied(Round.GetArcher(Side.Right, 0));
        Assert.That((Round.IsPaused, OverlayPopupController.I.HasNoActivePopup()), Is.EqualTo((false, true)));
    }

    [TestCase(true, VersusScreen.State.Lose)]
    [TestCase(false, VersusScreen.State.TechLose)]
    public void ALostConnectionCountsAsADefeat(bool hasStarted, VersusScreen.State result)
    {
        BotMatch.Prepare(botLevel: 1);
        SceneLoader.LoadScene(SceneId.Round);
        Assert.That(game.Stage.RunUntil(() => RoundController.Exists && (Round.IsStarted || (!hasStarted && Round.FightBeh is not null))));
        MultiplayerStuff.I.Resolver.DeclareTotalDisconnect();
        AwaitMenu(MenuEntryMode.Versus);
        Assert.That(VersusScreen.EntryState, Is.EqualTo(result));
    }

    private void Begin(GameMode mode, object? botLevel = null)
    {
        PendingBattleMode.Set(mode, botLevel);
        SceneLoader.LoadScene(SceneId.Round);
        bool hasBegun = game.Stage.RunUntil(static () => RoundController.Exists && TurnController.Exists && TurnController.I.TurnCount == 1);
        Assert.That(hasBegun, "The first turn has begun.");
    }

    private void AwaitMenu(MenuEntryMode entry)
    {
        Assert.That(game.Stage.RunUntil(() => game.Application.IsFirstPageShown), "The game has returned to the menus.");
        Assert.That((game.Scene, MenuUIController.EntryMode), Is.EqualTo(("Start", entry)));
    }
}
