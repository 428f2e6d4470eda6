using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Kelthorn.Texts;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>
/// Tests online battles in which a player loses the connection, stops playing or surrenders. The battle must always continue and come to an
/// end.
/// </summary>
public sealed class LostRivalTest
{
    /// <summary>Moments at which the opponent can be lost, keyed by a description. Each action plays a battle up to that moment.</summary>
    private static readonly Dictionary<string, Action<RivalsTurn>> moments = new()
    {
        ["before the level has been built"] = static turn => turn.Meet(),
        ["before the opponent starts aiming"] = static turn => turn.Begin(),
        ["while the opponent is aiming"] = static turn =>
        {
            turn.Begin();
            turn.TellTimed(MsgCodeName.ArcherBeginAim, new ArcherBeginAimData(RivalsTurn.Rival, null, null));
            turn.Stage.Run(1);
        },
        ["while the opponent's arrow is flying"] = Shoot,
        ["while the camera is moving to the player"] = static turn =>
        {
            Shoot(turn);
            turn.TellTimed(MsgCodeName.ArrowOnOutOfBounds, MissileCounter.I.GetFirstArrow()!.Id);
            turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Own);
            Assert.That(turn.Stage.RunUntil(static () => TurnController.I.CurrentLocation == RivalsTurn.Own), "the turn doesn't pass");
        },
    };

    private readonly SteppedClock clock = new();
    private RivalsTurn turn = null!;

    private static IEnumerable<string> Moments => moments.Keys;

    [SetUp]
    public void SetUp()
    {
        NetworkControlFactory.Clock = clock;
        turn = new();
    }

    [TearDown]
    public void TearDown()
    {
        turn.Dispose();
        NetworkControlFactory.Clock = TimeProvider.System;
    }

    [TestCaseSource(nameof(Moments))]
    public void ABotTakesHisPlace(string moment)
    {
        moments[moment](turn);
        Pass(10);
        Assert.That((MultiplayerStuff.I.IsBot, RoundController.I.IsMaster), Is.EqualTo((true, true)));
        int turns = TurnController.I.TurnCount;
        Assert.That(
            turn.Stage.RunUntil(() => TurnController.I.TurnCount >= turns + 3 || RoundController.I.IsEnded, 120),
            $"the battle has stopped and is waiting for: {ActorsCounter.I.Names}");
        Assert.That(MultiplayerStuff.I.ReplacingBotActed);
    }

    /// <summary>A modified game could keep sending messages, and even keep its turn timer running, without ever shooting.</summary>
    [TestCase(false, 10)]
    [TestCase(true, 35)]
    public void WhoDoesNotPlayIsReplacedHoweverMuchHeTalks(bool clockGoesOn, double atMost)
    {
        turn.Begin();
        turn.TellTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        for (double passed = 0; passed < atMost && !MultiplayerStuff.I.IsBot; passed += 0.5)
        {
            turn.Tell(MsgCodeName.Ping);
            float time = clockGoesOn ? 1 + (float)passed / 100 : 1;
            turn.TellAtOnce(
                time,
                (MsgCodeName.ShotTimerUpdate, null),
                (MsgCodeName.ArcherPullAim, new ArcherPullAimData(RivalsTurn.Rival, 0.5f, [0.5f]).ToBytes()));
            Pass(0.5);
        }
        Assert.That(MultiplayerStuff.I.IsBot);
    }

    /// <summary>
    /// After a long pause of this game, the opponent's game may have continued alone. This game must then accept the defeat, because only
    /// one player can win.
    /// </summary>
    [TestCase(6, false, false)]
    [TestCase(7, true, false)]
    [TestCase(12, true, false)]
    [TestCase(12, false, true)]
    [TestCase(30, true, true)]
    public void AGameThatHasStoodStillForTooLongHasLost(double seconds, bool isAwaited, bool hasLost)
    {
        turn.Begin();
        turn.Stage.Stage.NotifyInterruption(seconds);
        turn.LoseLink(isAwaited);
        Pass(1);
        Assert.That((RoundController.I.IsEnded, MultiplayerStuff.I.IsBot), Is.EqualTo((hasLost, false)));
        if (hasLost) Assert.That(RoundController.I.WinnerSide, Is.EqualTo(RivalsTurn.Rival.Side));
    }

    /// <summary>The opponent's game was still connected after the pause, so it hasn't continued without this game.</summary>
    [Test]
    public void WhoIsLostSoonAfterAHaltOfThisGameHasNotWon()
    {
        turn.Begin();
        turn.Stage.Stage.NotifyInterruption(7);
        Pass(2);
        turn.LoseRival();
        Pass(10);
        Assert.That((RoundController.I.IsEnded, MultiplayerStuff.I.IsBot), Is.EqualTo((false, true)));
    }

    /// <summary>The opponent's turn is replayed faster after an interruption, so that it doesn't delay the next turn.</summary>
    [Test]
    public void AfterAHaltThisGameCatchesUp()
    {
        turn.Begin();
        turn.TellTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        for (int i = 1; i <= 35; i++) turn.TellAtOnce(i / 5f, (MsgCodeName.ShotTimerUpdate, null));
        turn.Stage.Run(3);
        Assert.That(ShotTimerController.I.Elapsed, Is.GreaterThan(5.5f));
    }

    [Test]
    public void WhoComesBackFirstWaitsForTheOther()
    {
        turn.Begin();
        turn.LoseService();
        Pass(6);
        turn.FindService();
        Pass(6);
        Assert.That((NetworkFacade.IsInRoom, MultiplayerStuff.I.IsBot), Is.EqualTo((true, false)));
        Pass(3);
        Assert.That(MultiplayerStuff.I.IsBot);
    }

    /// <summary>
    /// An opponent who loses the connection at the end of the round must still learn the result. If an archer dies while the turn is
    /// passing, the opponent's game may already be authoritative.
    /// </summary>
    [Test]
    public void WhoseGameHasEndedTheRoundStaysUntilTheOtherKnows([Values] bool isMaster)
    {
        turn.Begin();
        RoundController.I.SwitchMasterRole(isMaster);
        RoundController.I.OnArcherDied(RivalsTurn.Archer(RivalsTurn.Rival));
        TurnControllerSlave.I.OnFinal(RivalsTurn.Own.Side, "", showText: true);
        turn.Stage.Run(6);
        Assert.That((RoundController.Exists, NetworkFacade.IsInRoom), Is.EqualTo((true, true)));
        turn.TellTimed(MsgCodeName.OnRoundEnded, RivalsTurn.Own.Side);
        Assert.That(turn.Stage.RunUntil(static () => !RoundController.Exists, 3));
    }

    [Test]
    public void WhoGivesUpHasLost()
    {
        turn.Begin();
        RoundController.I.SwitchMasterRole(isMaster: true);         // as in the player's own turn
        turn.Tell(MsgCodeName.Surrender);
        Assert.That((RoundController.I.IsEnded, RoundController.I.WinnerSide), Is.EqualTo((true, RivalsTurn.Own.Side)));
        Assert.That(turn.Stage.RunUntil(static () => !RoundController.Exists, 8), "the winner is still waiting for the opponent");
    }

    [Test]
    public void WhoWinsBecauseTheOtherDidNotShootReadsIt()
    {
        turn.BeginRound();
        RivalsTurn.Archer(RivalsTurn.Rival).SkipTurn();             // the opponent has already skipped an earlier turn
        turn.TellAtOnce(
            (MsgCodeName.ArcherSwitch, RivalsTurn.Rival.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null),
            (MsgCodeName.OnTimerEnd, null),
            (MsgCodeName.OnRoundEnded, RivalsTurn.Own.Side.ToBytes()));
        Assert.That(turn.Stage.RunUntil(static () => RoundController.I.IsEnded, atMost: 3));
        turn.Stage.Frames(2);
        var texts = RoundUI.I.Object.GetInChildren<FinalTextBar>()!.Object.GetAllInChildren<Label>().Select(static label => label.Text);
        Assert.That(texts, Is.EqualTo(new[] { Localization.Get("lbl_youWin"), Localization.Get("game_opposkipped") }));
    }

    [Test]
    public void WhoGivesUpWhileTheLinkIsLostDoesNotComeBack()
    {
        turn.Begin();
        turn.LoseService();
        turn.Stage.Frame();
        RoundController.I.LeaveBattle();
        turn.Stage.Frame();
        Assert.That(NetworkFacade.IsOffline);
    }

    [Test]
    public void TheRivalsTimeIsNotThePlayers()
    {
        turn.Begin();
        turn.Stage.Run(TurnTimer.TurnDuration - 0.5);
        turn.TellTimed(MsgCodeName.OnTimerEnd);
        turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Own);
        turn.TellTimed(MsgCodeName.ArcherOnShown);
        turn.TellTimed(MsgCodeName.OnCamFinishMoving);
        turn.Stage.Run(5);
        Assert.That((TurnController.I.TurnCount, TurnController.I.CurrentLocation), Is.EqualTo((2, RivalsTurn.Own)));
    }

    /// <summary>After a reconnection, all messages that were missed arrive at once.</summary>
    [Test]
    public void ATurnCountsThatIsOverBeforeHeIsReadyHere()
    {
        turn.BeginRound();
        turn.TellAtOnce(
            (MsgCodeName.ArcherSwitch, RivalsTurn.Rival.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null),
            (MsgCodeName.OnTimerEnd, null),
            (MsgCodeName.ArcherSwitch, RivalsTurn.Own.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null));
        turn.Stage.Run(5);
        Assert.That((TurnController.I.TurnCount, TurnController.I.CurrentLocation), Is.EqualTo((2, RivalsTurn.Own)));
    }

    /// <summary>Advances the connection's clock and runs one frame every half second. Stops early if a bot replaces the opponent.</summary>
    private void Pass(double seconds)
    {
        for (double passed = 0; passed < seconds && !MultiplayerStuff.I.IsBot; passed += 0.5)
        {
            clock.Pass(0.5);
            turn.Stage.Frames(1);
        }
    }

    private static void Shoot(RivalsTurn turn)
    {
        turn.Begin();
        turn.TellTimed(
            MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.8f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null));
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
    }
}
