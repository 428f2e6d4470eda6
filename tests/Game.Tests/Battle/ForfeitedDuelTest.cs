using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Tests.Battle;

/// <summary>Tests duels that the player loses to a bot by skipping turns or giving up.</summary>
public sealed class ForfeitedDuelTest
{
    private StartedGame game = null!;

    private static RoundController Round => RoundController.I;

    private static Archer Player => Round.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);

    [SetUp]
    public void SetUp()
    {
        game = new StartedGame();
        ProfileManager.SetProfile(new());
        ProfileManager.Profile.IsTutorCompleted = true;
        game.Stage.Stage.Scenes.Register(nameof(SceneId.Round), RoundScene.Build);
        BotMatch.Prepare(botLevel: 1);
        SceneLoader.LoadScene(SceneId.Round);
        bool hasBegun = game.Stage.RunUntil(IsPlayersTurn, timeout: 60);
        Assert.That(hasBegun, "the player's turn has begun");

        static bool IsPlayersTurn() =>
            RoundController.Exists && RoundUI.I.CurrentArcher is { IsPlayer: true } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown;
    }

    [TearDown]
    public void TearDown()
    {
        MultiplayerStuff.End();
        ProfileManager.SetProfile(new());
        game.Dispose();
    }

    [Test]
    public void APlayerWhoSkipsTwoTurnsIsWarnedAndThenLoses()
    {
        Player.Body.Object.Get<ArcherInputController>()!.MayAim = false;
        Assert.That(game.Stage.RunUntil(static () => Player.SkippedTurns == 1));
        game.Stage.Frame();
        Assert.That(TextsOf<TurnTextBar>(), Does.Contain(Localization.Get("turn_over_last")));
        Player.SetHealth(new(1000));                        // the bot's arrows mustn't decide the duel
        Assert.That(game.Stage.RunUntil(static () => Round.IsEnded, timeout: 90));
        game.Stage.Frame();
        Assert.That(TextsOf<FinalTextBar>(), Is.EqualTo(new[] { Localization.Get("lbl_youLose"), Localization.Get("lbl_game_youSkipped") }));
    }

    [Test]
    public void NothingContinuesAfterThePlayerHasGivenUp()
    {
        var opponent = Round.GetOpponentArcher();
        PointAt(PlayedDuel.DragStart, new InputEvent.MouseButton(0, true, PlayedDuel.DragStart));
        var dragEnd = PlayedDuel.DragStart - new System.Numerics.Vector2(Player.Body.Facing * 300, 100);
        for (int i = 0; i < 20; i++) PointAt(dragEnd);
        Assert.That(Player.IsAiming);

        Round.LeaveBattle();
        PointAt(dragEnd, new InputEvent.MouseButton(0, false, dragEnd));
        Round.OnArcherDied(opponent);
        RoundUI.I.PauseBtnPressed();
        game.Stage.Run(1);
        Assert.That((Player.IsAiming, MissileCounter.I.Count, Player.CurrentArrowStack.Shots), Is.EqualTo((false, 0, 0)));
        Assert.That((Round.WinnerSide, Round.IsPaused, TurnController.I.TurnTimeLeft), Is.EqualTo((opponent.Side, false, 1f)));
        Assert.That(RoundUI.I.GetPlayerPanel(Player).AreArrowsShown, Is.False);

    }

    /// <summary>
    /// Arrows only move while the shot timer is running. An arrow in flight must be removed, or it would hang in the air.
    /// </summary>
    [Test]
    public void ArrowsAreRemovedWhenThePlayerGivesUp()
    {
        Player.Body.Camera!.IsLocked = true;
        Player.BeginAim();
        Player.Notifier.Shoot(0.7f, 1);
        Assert.That(game.Stage.RunUntil(static () => MissileCounter.I.Count == 1, timeout: 2));
        Round.LeaveBattle();
        Assert.That(game.Stage.RunUntil(static () => ActorsCounter.I.Count == 0, timeout: 1.5), ActorsCounter.I.Names);
        Assert.That(MissileCounter.I.Count, Is.Zero);
    }

    private static IEnumerable<string> TextsOf<T>() where T : Component =>
        RoundUI.I.Object.GetInChildren<T>()!.Object.GetAllInChildren<Label>().Select(static label => label.Text);

    private void PointAt(System.Numerics.Vector2 position, params InputEvent[] events) =>
        game.Stage.Frame(events: [new InputEvent.PointerMoved(position), .. events]);
}
