using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Kelthorn.Texts;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>
/// Tests online battles in which a player loses the connection, stops playing or surrenders. The battle must never get stuck.
/// </summary>
public sealed class LostOpponentTest
{
    /// <summary>
    /// Points in a duel at which the opponent can drop out, keyed by description. Each action plays a duel up to that point.
    /// </summary>
    private static readonly Dictionary<string, Action<OnlineDuel>> moments = new()
    {
        ["before the level has been built"] = static duel => duel.Connect(),
        // Only a modified client does this.
        ["after ending the round before it has begun"] = static duel =>
        {
            duel.Connect();
            duel.SendTimed(MsgCodeName.OnRoundEnded, OnlineDuel.Opponent.Side);
        },
        ["before the opponent starts aiming"] = static duel => duel.BeginFirstTurn(),
        ["while the opponent is aiming"] = static duel =>
        {
            duel.BeginFirstTurn();
            duel.SendTimed(MsgCodeName.ArcherBeginAim, new ArcherBeginAimData(OnlineDuel.Opponent, null, null));
            duel.Stage.Run(1);
        },
        ["while the opponent's arrow is flying"] = Shoot,
        ["while the camera is moving to the player"] = static duel =>
        {
            Shoot(duel);
            duel.SendTimed(MsgCodeName.ArrowOnOutOfBounds, MissileCounter.I.GetFirstArrow()!.Id);
            duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Player);
            Assert.That(duel.Stage.RunUntil(static () => TurnController.I.CurrentLocation == OnlineDuel.Player), "the turn doesn't pass");
        },
    };

    private readonly ManualClock clock = new();
    private OnlineDuel duel = null!;

    private static IEnumerable<string> Moments => moments.Keys;

    [SetUp]
    public void SetUp()
    {
        NetworkControlFactory.Clock = clock;
        duel = new();
    }

    [TearDown]
    public void TearDown()
    {
        duel.Dispose();
        NetworkControlFactory.Clock = TimeProvider.System;
    }

    [TestCaseSource(nameof(Moments))]
    public void ABotReplacesALostOpponent(string moment)
    {
        moments[moment](duel);
        AdvanceClock(10);
        Assert.That((MultiplayerStuff.I.IsBot, RoundController.I.IsMaster), Is.EqualTo((true, true)));
        int turns = TurnController.I.TurnCount;
        Assert.That(
            duel.Stage.RunUntil(() => TurnController.I.TurnCount >= turns + 3 || RoundController.I.IsEnded, 120),
            $"the battle has stopped and is waiting for: {ActorsCounter.I.Names}");
        Assert.That(MultiplayerStuff.I.ReplacingBotActed);
    }

    /// <summary>A modified client could keep sending messages, and even keep its turn timer running, without ever shooting.</summary>
    [TestCase(false, 10)]
    [TestCase(true, 35)]
    public void AnOpponentWhoNeverShootsIsReplaced(bool isTimerRunning, double maxSeconds)
    {
        duel.BeginFirstTurn();
        duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        for (double passed = 0; passed < maxSeconds && !MultiplayerStuff.I.IsBot; passed += 0.5)
        {
            duel.SendMessage(MsgCodeName.Ping);
            float time = isTimerRunning ? 1 + (float)passed / 100 : 1;
            duel.SendInOneFrame(
                time,
                (MsgCodeName.ShotTimerUpdate, null),
                (MsgCodeName.ArcherPullAim, new ArcherPullAimData(OnlineDuel.Opponent, 0.5f, [0.5f]).ToBytes()));
            AdvanceClock(0.5);
        }
        Assert.That(MultiplayerStuff.I.IsBot);
    }

    /// <summary>
    /// If this client is paused for a long time, the opponent's client may finish the duel alone. This client must then accept defeat,
    /// because only one player can win.
    /// </summary>
    [TestCase(6, false, false)]
    [TestCase(7, true, false)]
    [TestCase(12, true, false)]
    [TestCase(12, false, true)]
    [TestCase(30, true, true)]
    public void AGameThatWasPausedForTooLongHasLost(double seconds, bool opponentWaits, bool hasLost)
    {
        duel.BeginFirstTurn();
        duel.Stage.Stage.NotifyInterruption(seconds);
        duel.InterruptPlayer(opponentWaits);
        AdvanceClock(1);
        Assert.That((RoundController.I.IsEnded, MultiplayerStuff.I.IsBot), Is.EqualTo((hasLost, false)));
        if (hasLost) Assert.That(RoundController.I.WinnerSide, Is.EqualTo(OnlineDuel.Opponent.Side));
    }

    /// <summary>The computer can also fall asleep after the players have met, but before the battle scene is loaded.</summary>
    [Test]
    public void AGameThatWasPausedForTooLongBeforeTheBattleReturnsToTheMenus()
    {
        duel.Meet();
        duel.Stage.Stage.NotifyInterruption(30);
        duel.LoadBattle(GameMode.WithFriendOnline);
        Assert.That(RoundController.I.IsFinished);
    }

    /// <summary>The entry fee is only paid when the battle begins.</summary>
    [Test]
    public void APlayerWhoIsDisconnectedBeforeTheBattleKeepsTheEntryFee()
    {
        duel.Meet();
        BattleHandover.ArenaIndex = 2;
        PendingBattleMode.Set(GameMode.MultiPlayer);
        BattleLedger.Begin();
        duel.LoadBattle();
        duel.BuildLevel();
        duel.Stage.Stage.NotifyInterruption(30);
        Assert.That((BattleLedger.LastResult?.IsWon, BattleLedger.LastResult?.Coins), Is.EqualTo((false, 0)));
    }

    /// <summary>The time limit becomes shorter when the battle scene is loaded, but that doesn't affect connections that are back.</summary>
    [Test]
    public void ShortInterruptionsBeforeTheBattleHaveNoConsequences()
    {
        duel.Meet();
        for (int i = 0; i < 7; i++)
        {
            duel.InterruptPlayer(opponentWaits: true);
            AdvanceClock(1);
        }
        duel.LoadBattle();
        AdvanceClock(1);
        Assert.That((NetworkFacade.IsComplete, MultiplayerStuff.I.IsBot), Is.EqualTo((true, false)));
    }

    /// <summary>The opponent's client was still connected after the pause, so it can't have finished the duel alone.</summary>
    [Test]
    public void AnOpponentWhoIsLostAfterAShortPauseOfThisGameHasNotWon()
    {
        duel.BeginFirstTurn();
        duel.Stage.Stage.NotifyInterruption(7);
        AdvanceClock(2);
        duel.DisconnectOpponent();
        AdvanceClock(10);
        Assert.That((RoundController.I.IsEnded, MultiplayerStuff.I.IsBot), Is.EqualTo((false, true)));
    }

    /// <summary>The opponent's turn is replayed faster after an interruption, so that it doesn't delay the next turn.</summary>
    [Test]
    public void TheReplayCatchesUpAfterAnInterruption()
    {
        duel.BeginFirstTurn();
        duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        for (int i = 1; i <= 35; i++) duel.SendInOneFrame(i / 5f, (MsgCodeName.ShotTimerUpdate, null));
        duel.Stage.Run(3);
        Assert.That(ShotTimerController.I.Elapsed, Is.GreaterThan(5.5f));
    }

    [Test]
    public void TimeStandsStillWhileMessagesAreMissingEvenIfAPopupOpens()
    {
        duel.BeginFirstTurn();
        duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        duel.SendInOneFrame(0.7f, (MsgCodeName.ShotTimerUpdate, null));
        duel.Stage.Run(2);
        RoundUI.I.PauseBtnPressed();
        duel.Stage.Frame();
        Assert.That((RoundController.I.IsPaused, Time.Scale), Is.EqualTo((true, 0f)));
    }

    [Test]
    public void ThePlayerWhoReturnsFirstWaitsForTheOther()
    {
        duel.BeginFirstTurn();
        duel.DisconnectBoth();
        AdvanceClock(6);
        duel.ReconnectPlayer();
        AdvanceClock(6);
        Assert.That((NetworkFacade.IsInRoom, MultiplayerStuff.I.IsBot), Is.EqualTo((true, false)));
        AdvanceClock(3);
        Assert.That(MultiplayerStuff.I.IsBot);
    }

    /// <summary>
    /// An opponent who loses the connection at the end of the round must still learn the result. If an archer dies between two turns, the
    /// opponent's client may already be the authoritative one.
    /// </summary>
    [Test]
    public void TheWinnerStaysUntilTheOpponentKnowsTheResult([Values] bool isMaster)
    {
        duel.BeginFirstTurn();
        RoundController.I.SwitchMasterRole(isMaster);
        RoundController.I.OnArcherDied(OnlineDuel.GetArcher(OnlineDuel.Opponent));
        TurnControllerSlave.I.OnFinal(OnlineDuel.Player.Side, "", showText: true);
        duel.Stage.Run(6);
        Assert.That((RoundController.Exists, NetworkFacade.IsInRoom), Is.EqualTo((true, true)));
        duel.SendTimed(MsgCodeName.OnRoundEnded, OnlineDuel.Player.Side);
        Assert.That(duel.Stage.RunUntil(static () => !RoundController.Exists, 3));
    }

    /// <param name="hostedService">Whether the opponent's game hosted the service, so that the player loses the connection, too.</param>
    [Test]
    public void TheWinnerDoesNotWaitForAnOpponentWhoHasClosedTheirGame([Values] bool hostedService)
    {
        duel.BeginFirstTurn();
        RoundController.I.OnArcherDied(OnlineDuel.GetArcher(OnlineDuel.Opponent));
        TurnControllerSlave.I.OnFinal(OnlineDuel.Player.Side, "", showText: true);
        duel.LeaveAsOpponent();
        duel.Stage.Frame();
        if (hostedService) duel.DisconnectBoth();
        Assert.That(duel.Stage.RunUntil(static () => !RoundController.Exists, 8));
    }

    /// <summary>An opponent can leave just before the decisive hit, for example if their game has given up waiting for this one.</summary>
    [Test]
    public void TheWinnerDoesNotWaitForAnOpponentWhoLeftBeforeTheEnd()
    {
        duel.BeginFirstTurn();
        duel.LeaveAsOpponent();
        duel.Stage.Frame();
        RoundController.I.OnArcherDied(OnlineDuel.GetArcher(OnlineDuel.Opponent));
        TurnControllerSlave.I.OnFinal(OnlineDuel.Player.Side, "", showText: true);
        Assert.That(duel.Stage.RunUntil(static () => !RoundController.Exists, 8));
    }

    /// <summary>After the decisive hit, the player's client waits for the opponent's client to report the end of the round.</summary>
    [TestCase(GameMode.MultiPlayer)]
    [TestCase(GameMode.WithFriendOnline)]
    public void ADecidedBattleEndsEvenIfTheOpponentIsLost(GameMode mode)
    {
        duel.BeginFirstTurn(mode);
        RoundController.I.OnArcherDied(OnlineDuel.GetArcher(OnlineDuel.Player));
        duel.LeaveAsOpponent();
        AdvanceClock(10);
        Assert.That(duel.Stage.RunUntil(static () => !RoundController.Exists, 8));
    }

    [Test]
    public void AnOpponentWhoSurrendersHasLost()
    {
        duel.BeginFirstTurn();
        RoundController.I.SwitchMasterRole(isMaster: true);  // as in the player's own turn
        duel.SendMessage(MsgCodeName.Surrender);
        Assert.That((RoundController.I.IsEnded, RoundController.I.WinnerSide), Is.EqualTo((true, OnlineDuel.Player.Side)));
        Assert.That(duel.Stage.RunUntil(static () => !RoundController.Exists, 8), "the winner is still waiting for the opponent");
    }

    [Test]
    public void NobodyIsToldWhoBeginsIfTheOpponentLeavesAtOnce()
    {
        duel.BeginRound();
        duel.SendMessage(MsgCodeName.Surrender);
        duel.Stage.Run(1.5);
        Assert.That(RoundUI.I.Object.GetInChildren<TurnTextBar>()!.Object.GetAllInChildren<Label>().Select(static label => label.Text), Is.All.Empty);
    }

    [Test]
    public void TheWinnerIsToldThatTheOpponentSkippedTooManyTurns()
    {
        duel.BeginRound();
        OnlineDuel.GetArcher(OnlineDuel.Opponent).SkipTurn(); // the opponent has already skipped an earlier turn
        duel.SendInOneFrame(
            (MsgCodeName.ArcherSwitch, OnlineDuel.Opponent.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null),
            (MsgCodeName.OnTimerEnd, null),
            (MsgCodeName.OnRoundEnded, OnlineDuel.Player.Side.ToBytes()));
        Assert.That(duel.Stage.RunUntil(static () => RoundController.I.IsEnded, timeout: 3));
        duel.Stage.Frames(2);
        var texts = RoundUI.I.Object.GetInChildren<FinalTextBar>()!.Object.GetAllInChildren<Label>().Select(static label => label.Text);
        Assert.That(texts, Is.EqualTo(new[] { Localization.Get("lbl_youWin"), Localization.Get("game_opposkipped") }));
    }

    [Test]
    public void APlayerWhoSurrendersWhileDisconnectedStaysOffline()
    {
        duel.BeginFirstTurn();
        duel.DisconnectBoth();
        duel.Stage.Frame();
        RoundController.I.LeaveBattle();
        duel.Stage.Frame();
        Assert.That(NetworkFacade.IsOffline);
    }

    [Test]
    public void ThePlayersTurnStartsWithTheFullTime()
    {
        duel.BeginFirstTurn();
        duel.Stage.Run(TurnTimer.TurnDuration - 0.5);
        duel.SendTimed(MsgCodeName.OnTimerEnd);
        duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Player);
        duel.SendTimed(MsgCodeName.ArcherOnShown);
        duel.SendTimed(MsgCodeName.OnCamFinishMoving);
        duel.Stage.Run(5);
        Assert.That((TurnController.I.TurnCount, TurnController.I.CurrentLocation), Is.EqualTo((2, OnlineDuel.Player)));
    }

    /// <summary>After an interruption, the opponent's turn can begin several seconds later on their client.</summary>
    [Test]
    public void TheOpponentsTimeOnlyRunsOnceTheirTurnHasBegun()
    {
        duel.BeginFirstTurn();
        duel.Stage.Run(6);
        Assert.That(TurnController.I.TurnTimeLeft, Is.EqualTo(1).Within(0.01));
    }

    /// <summary>
    /// After an interruption, the opponent's turn can begin several seconds later on their client. Their player could still hit a bird that
    /// had already left this client's level.
    /// </summary>
    [Test]
    public void BirdsAndObstaclesWaitForTheOpponentsTurn()
    {
        duel.BeginFirstTurn();
        var bird = BirdsController.I.Launch(Side.Left, 70, new(0, 9));
        var spot = SpotController.Create("Route_0", 0, 9);
        spot.Transporter.Activate();
        float[] start = GetPositions();
        duel.Stage.Run(6);
        Assert.That(GetPositions(), Is.EqualTo(start));

        duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        duel.SendInOneFrame(1, (MsgCodeName.ShotTimerUpdate, null));
        duel.Stage.Run(0.5);
        Assert.That(GetPositions().Zip(start, static (now, before) => now - before), Is.All.Positive);

        float[] GetPositions() => [bird.Transform.Position.X, spot.TransporterRoot.Position.X];
    }

    /// <summary>After a reconnection, all missed messages arrive at the same time.</summary>
    [Test]
    public void ATurnCountsEvenIfItEndsBeforeTheShooterIsReadyHere()
    {
        duel.BeginRound();
        duel.SendInOneFrame(
            (MsgCodeName.ArcherSwitch, OnlineDuel.Opponent.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null),
            (MsgCodeName.OnTimerEnd, null),
            (MsgCodeName.ArcherSwitch, OnlineDuel.Player.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null));
        duel.Stage.Run(5);
        Assert.That((TurnController.I.TurnCount, TurnController.I.CurrentLocation), Is.EqualTo((2, OnlineDuel.Player)));
    }

    /// <summary>On a slow computer, the opponent's first shot can arrive while the camera is still moving to them.</summary>
    [Test]
    public void AnEarlyShotDoesNotKeepThePlayerFromChoosingAnArrow()
    {
        duel.BeginRound();
        duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Opponent);
        Assert.That(duel.Stage.RunUntil(static () => RoundCamera.I.Behavior.CurrentMode is not null));
        duel.SendInOneFrame(
            (MsgCodeName.OnCamFinishMoving, null),
            (MsgCodeName.ShotTimerStart, new ArcherShotData().ToBytes()),
            (MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Opponent, 1, 0.8f, default, null, null).ToBytes()));
        duel.SendInOneFrame(
            time: 1,
            (MsgCodeName.ArrowOnOutOfBounds, 1u.ToBytes()),
            (MsgCodeName.ArcherSwitch, OnlineDuel.Player.ToBytes()),
            (MsgCodeName.OnCamFinishMoving, null));
        Assert.That(duel.Stage.RunUntil(static () => RoundUI.I.GetPlayerPanel(OnlineDuel.GetArcher(OnlineDuel.Player)).AreArrowsShown));
    }

    /// <summary>
    /// Advances the connection's clock in steps of half a second and runs one frame per step. Stops early if a bot replaces the opponent.
    /// </summary>
    private void AdvanceClock(double seconds)
    {
        for (double passed = 0; passed < seconds && !MultiplayerStuff.I.IsBot; passed += 0.5)
        {
            clock.Advance(0.5);
            duel.Stage.Frames(1);
        }
    }

    private static void Shoot(OnlineDuel duel)
    {
        duel.BeginFirstTurn();
        duel.SendTimed(
            MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Opponent, 1, 0.8f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null));
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
    }
}
