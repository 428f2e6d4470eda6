using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Texts;

namespace Kelthorn.Tests.Battle;

/// <summary>Duels against a bot that the player loses by skipping turns or by giving up.</summary>
public sealed class DecidedDuelTest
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
        bool comes = game.Stage.RunUntil(IsPlayersTurn, atMost: 60);
        Assert.That(comes, "the player's turn has begun");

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
    public void WhoLetsTwoTurnsPassIsWarnedAndThenToldWhyHeHasLost()
    {
        Player.Body.Object.Get<ArcherInputController>()!.MayAim = false;
        Assert.That(game.Stage.RunUntil(static () => Player.SkippedTurns == 1));
        game.Stage.Frame();
        Assert.That(TextsOf<TurnTextBar>(), Does.Contain(Localization.Get("turn_over_last")));
        Player.SetHealth(new(1000));                            // the bot's arrows mustn't decide the duel
        Assert.That(game.Stage.RunUntil(static () => Round.IsEnded, atMost: 90));
        game.Stage.Frame();
        Assert.That(TextsOf<FinalTextBar>(), Is.EqualTo(new[] { Localization.Get("lbl_youLose"), Localization.Get("lbl_game_youSkipped") }));
    }

    [Test]
    public void AfterHeHasGivenUpNothingGoesOn()
    {
        var rival = Round.GetOpponentArcher();
        PointAt(PlayedDuel.Hand, new InputEvent.MouseButton(0, true, PlayedDuel.Hand));
        var pulled = PlayedDuel.Hand - new System.Numerics.Vector2(Player.Body.Facing * 300, 100);
        for (int i = 0; i < 20; i++) PointAt(pulled);
        Assert.That(Player.IsAiming);

        Round.LeaveBattle();
        PointAt(pulled, new InputEvent.MouseButton(0, false, pulled));
        Round.OnArcherDied(rival);
        RoundUI.I.PauseBtnPressed();
        game.Stage.Run(1);
        Assert.That((Player.IsAiming, MissileCounter.I.Count, Player.CurrentArrowStack.Shots), Is.EqualTo((false, 0, 0)));
        Assert.That((Round.WinnerSide, Round.IsPaused, TurnController.I.TurnTimeLeft), Is.EqualTo((rival.Side, false, 1f)));
        Assert.That(RoundUI.I.GetPlayerPanel(Player).AreArrowsShown, Is.False);

    }

    /// <summary>
    /// Arrows only move while the shot timer is running. An arrow in flight must be removed, or it would hang in the air.
    /// </summary>
    [Test]
    public void NoArrowStaysInTheAir()
    {
        Player.Body.Camera!.IsLocked = true;
        Player.BeginAim();
        Player.Notifier.Shoot(0.7f, 1);
        Assert.That(game.Stage.RunUntil(static () => MissileCounter.I.Count == 1, atMost: 2));
        Round.LeaveBattle();
        Assert.That(game.Stage.RunUntil(static () => ActorsCounter.I.Count == 0, atMost: 1.5), ActorsCounter.I.Names);
        Assert.That(MissileCounter.I.Count, Is.Zero);
    }

    private static IEnumerable<string> TextsOf<T>() where T : Component =>
        RoundUI.I.Object.GetInChildren<T>()!.Object.GetAllInChildren<Label>().Select(static label => label.Text);

    private void PointAt(System.Numerics.Vector2 place, params InputEvent[] events) =>
        game.Stage.Frame(events: [new InputEvent.PointerMoved(place), .. events]);
}
