using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Serialization;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>What another player's game says is carried out only if it can be true.</summary>
public sealed class ChannelsTest
{
    private static readonly DamageData hit = new(0, 0, 1, 0, 6, DamageKind.ArrowRegular);

    private static readonly Dictionary<string, Action<RivalsTurn>> lies = new()
    {
        ["more than the strongest arrow does"] = static turn => turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(500), hit, BodyPart.Head, 0)),
        ["a hit without a shot"] = static turn => turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(5), hit, BodyPart.None, -1)),
        ["fire without a shot"] = static turn => turn.TellTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            RivalsTurn.Own, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Fire, 2), new Damage(2).ToBytes())),
        ["a part that nobody has"] = static turn => turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(5), hit, BodyPart.Head, 99)),
        ["somebody who isn't there"] = static turn => turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(new(Side.Right, 3), new(5), hit, BodyPart.Head, 0)),
        ["more health than there is"] = static turn => turn.TellTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Own, -RivalsTurn.Archer(RivalsTurn.Own).Health.Max - 1)),
        ["his last health given away"] = static turn => turn.TellTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Own, -RivalsTurn.Archer(RivalsTurn.Own).Health.Max)),
        ["cold that no arrow brings"] = static turn => turn.TellTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            RivalsTurn.Own, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Ice, 0), new FreezeContainer(9, 9, 9, 9, 9).ToBytes())),
        ["an effect without its record"] = static turn => turn.TellTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            RivalsTurn.Own, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Fire, 5), null)),
        ["the other's archer"] = static turn => turn.TellTimed(MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Own, 1, 0.6f, new(0, 2, 0), null, null)),
        ["an arrow that he hasn't"] = static turn => turn.TellTimed(MsgCodeName.OnArrowChanged, new OnArrowChangedData(RivalsTurn.Rival, ArrowheadType.Laser)),
        ["his turn again"] = static turn => turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Rival),
        ["he has won"] = static turn => turn.TellTimed(MsgCodeName.OnRoundEnded, Side.Left),
        ["a hurricane"] = static turn => turn.TellTimed(MsgCodeName.PlayTermsSync, new PlayTermsSyncData(50, false)),
        ["a place that no spot has"] = static turn => turn.TellTimed(MsgCodeName.SpotRespawn, 99),
        ["a new level"] = static turn => turn.Tell(MsgCodeName.RoundSet, new NetRoundData(Kelthorn.Level.World.Ice, 20, 20, 0, 0)),
        ["another message in the envelope"] = static turn => turn.Tell(MsgCodeName.OnTimerEnd, new TimeredData(0, MsgCodeName.OnCamFinishMoving)),
        ["no envelope"] = static turn => turn.Tell(MsgCodeName.OnTimerEnd),
    };

    private RivalsTurn turn = null!;

    private static IEnumerable<string> Lies => lies.Keys;

    [SetUp]
    public void SetUp()
    {
        turn = new();
        turn.Begin();
    }

    [TearDown]
    public void TearDown() => turn.Dispose();

    [TestCaseSource(nameof(Lies))]
    public void WhatCannotBeChangesNothing(string lie)
    {
        string before = BattleStateDump.Describe();
        lies[lie](turn);
        turn.Stage.Run(0.5);
        Assert.That(BattleStateDump.Describe(), Is.EqualTo(before));
    }

    [Test]
    public void HeShootsOnceAndHitsAreTaken()
    {
        turn.TellTimed(MsgCodeName.OnArrowChanged, new OnArrowChangedData(RivalsTurn.Rival, ArrowheadType.Cluster));
        for (int shots = 0; shots < 3; shots++)
            turn.TellTimed(MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null));
        Assert.That(MissileCounter.I.GetArrows().Select(static arrow => arrow.ArrowType), Is.EqualTo(new[] { ArrowheadType.Cluster }));

        var own = RivalsTurn.Archer(RivalsTurn.Own);
        turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(10), hit, BodyPart.None, -1));
        turn.TellTimed(MsgCodeName.ArrowOnDestroyed, MissileCounter.I.GetFirstArrow()!.Id);
        Assert.That((own.Health.Max - own.Health.Current, MissileCounter.I.Count), Is.EqualTo((10f, 0)));
    }

    /// <summary>However often he says that it has hit, and whatever it should have brought him.</summary>
    [Test]
    public void AllThatHeTellsIsNoMoreThanHisShotCanDo()
    {
        var (own, his) = (RivalsTurn.Archer(RivalsTurn.Own), RivalsTurn.Archer(RivalsTurn.Rival));
        turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Rival, new(20), hit, BodyPart.None, -1));
        turn.TellTimed(MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, his.Body.ArrowPosition, null, null));
        float most = MissileCounter.I.GetFirstArrow()!.Arrowhead.GetMaxDamage(head: ConfigProvider.GetDamageFactors().Max(static part => part.Factor)), before = his.Health.Current;
        for (int i = 0; i < 30; i++)
        {
            turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(3), hit, BodyPart.None, -1));
            turn.TellTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Own, -3));
            turn.TellTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Rival, 3));
        }
        Assert.That((own.Health.Max - own.Health.Current, his.Health.Current), Is.EqualTo((most - most % 3, before)));
    }

    /// <summary>Fire can burn on here when it is out there.</summary>
    [Test]
    public void AShotThatComesBeforeHisArrowIsInHisHandFliesToo()
    {
        var archer = RivalsTurn.Archer(RivalsTurn.Rival);
        archer.Body.Keeper.Interrupt();
        archer.Body.ArrowFactory.DestroyArrow();
        turn.TellTimed(MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, archer.Body.ArrowPosition, null, null));
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
    }

    [Test]
    public void NobodyShootsBeforeTheFirstTurn()
    {
        turn.Dispose();
        turn = new();
        turn.BeginRound();
        turn.TellTimed(MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null));
        Assert.That((MissileCounter.I.Count, RivalsTurn.Archer(RivalsTurn.Rival).HasHadTurn), Is.EqualTo((0, false)));
    }

    /// <summary>Else the turn would pass while his arrow flies, and the camera would go to what it hits instead of to the next shooter.</summary>
    [Test]
    public void OnlyWhoseTurnItIsEndsIt()
    {
        turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Own);
        turn.TellTimed(MsgCodeName.ArcherOnShown);
        turn.TellTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That(turn.Stage.RunUntil(static () => TurnController.I.TurnCount == 2), "the turn doesn't begin");
        ActorsCounter.I.Add("an arrow");
        turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Rival);
        turn.TellTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That((ActorsCounter.I.Count, MultiplayerStuff.I.SwitchPending, RoundController.I.IsMaster), Is.EqualTo((1, false, true)));
    }

    /// <summary>Whatever he says before and after the truth.</summary>
    [Test]
    public void EqualityCostsWhoHasMoreHalfOfThat()
    {
        var own = RivalsTurn.Archer(RivalsTurn.Own);
        RivalsTurn.Archer(RivalsTurn.Rival).RestoreHealth(-24);
        new EqualityEffect().Apply(own, 1);
        turn.TellTimed(MsgCodeName.OnPostTurnStep);
        foreach (int change in new[] { -38, -7, -12, -1 }) turn.TellTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Own, change));
        Assert.That(own.Health.Max - own.Health.Current, Is.EqualTo(12));
    }

    /// <summary>Else he could hurt a player who aims with all that he hasn't told yet of his shot.</summary>
    [Test]
    public void OfATurnThatHasPassedNothingIsHeard()
    {
        turn.TellTimed(MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.9f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null));
        turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Own);
        turn.TellTimed(MsgCodeName.ArcherOnShown);
        turn.TellTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That(turn.Stage.RunUntil(static () => TurnController.I.TurnCount == 2), "the turn doesn't begin");
        turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(5), hit, BodyPart.None, -1));
        var health = RivalsTurn.Archer(RivalsTurn.Own).Health;
        Assert.That((health.Current, MissileCounter.I.Count), Is.EqualTo((health.Max, 0)));
    }

    /// <summary>After a bad moment of the link a shot and what it hits can come in one frame.</summary>
    [Test]
    public void AnArrowThatHitsAtOnceStaysInTheWorld()
    {
        var place = RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition;
        turn.TellTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        turn.TellAtOnce(
            (MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, place, null, null).ToBytes()),
            (MsgCodeName.ArrowOnHit, new ArrowOnHitData(1, new(new(5, 2, 0), default, new(1, 0), 9, 0, HitSurfaceType.Soft), new(5, 2, 0), default).ToBytes()),
            (MsgCodeName.OnRoundEnded, null));
        for (int i = 0; i < 30; i++)
        {
            turn.Stage.Frame();
            foreach (var arrow in MissileCounter.I.GetArrows()) Assert.That(float.IsFinite(arrow.Transform.Position.X + arrow.Transform.Rotation.X), $"frame {i}");
        }
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
    }

    /// <summary>One frame can bring the end of a box together with the next box, or with the next turn, which has to begin with the same in both games.</summary>
    [Test]
    public void ABoxThatLeavesIsGoneAtOnce()
    {
        ObstaclesController.I.InstallTemplate(ObstaclesController.LayoutFolder + "Open" + ObstacleTemplates.WithBonuses);
        var bonus = new BonusControllerSync(BonusEffectType.Heal, 0, 8);
        RivalsTurn.Archer(RivalsTurn.Own).RestoreHealth(-30);                  // to somebody in need they come one after the other
        turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Own);
        Assert.That(turn.Stage.RunUntil(static () => TurnControllerSlave.I.IsSwitching), "the turn doesn't pass");
        turn.TellTimed(MsgCodeName.BonusControllerSync, bonus);
        uint first = ObstaclesController.I.LastIds.Item1;
        turn.TellAtOnce(Leave(first), (MsgCodeName.BonusControllerSync, bonus.ToBytes()));
        Assert.That(BattleStateDump.Describe(), Does.Contain($"{nameof(BonusBox)} {first + 1} ").And.Not.Contain($"{nameof(BonusBox)} {first} "));

        turn.TellTimed(MsgCodeName.ArcherOnShown);
        Assert.That(turn.Stage.RunUntil(static () => TurnControllerSlave.I.IsShown && RivalsTurn.Archer(RivalsTurn.Own).Body.IsReady), "he takes no arrow");
        string? begun = null;
        TurnController.I.TurnStarted += _ => begun = BattleStateDump.Describe();
        turn.TellAtOnce(Leave(first + 1), (MsgCodeName.OnCamFinishMoving, null));
        Assert.That(begun, Is.Not.Null.And.Not.Contain(nameof(BonusBox)));

        static (MsgCodeName, byte[]?) Leave(uint box) => (MsgCodeName.MessageToObstacle, new MsgToObstData(box, "LEAVE", null).ToBytes());
    }

    /// <summary>There he was ready sooner. Both games begin the turn with the same.</summary>
    [Test]
    public void WhatHappensInATurnComesAfterItsBeginning()
    {
        turn.Dispose();
        turn = new();
        turn.BeginRound();
        string? begun = null;
        TurnController.I.TurnStarted += _ => begun = BattleStateDump.Describe();
        turn.TellAtOnce((MsgCodeName.ArcherSwitch, RivalsTurn.Rival.ToBytes()), (MsgCodeName.ArcherOnShown, null), (MsgCodeName.OnCamFinishMoving, null));
        string before = BattleStateDump.Describe();
        Assert.That((TurnController.I.IsAboutToStart, begun), Is.EqualTo((true, (string?)null)));
        turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Rival, new(10), hit, BodyPart.None, -1));
        Assert.That(begun, Is.EqualTo(before.Replace("turn 0", "turn 1", StringComparison.Ordinal)));
        Assert.That(BattleStateDump.Describe(), Is.Not.EqualTo(begun));
    }

    /// <summary>The first turn can begin here only when he has aimed for long and shot already. The hit comes a second after the shot all the same.</summary>
    [Test]
    public void AShotThatCameBeforeItsTurnFliesNoLonger()
    {
        turn.Dispose();
        turn = new();
        turn.BeginRound();
        ActorsCounter.I.Add(this);
        turn.TellAtOnce(
            9,
            (MsgCodeName.ArcherSwitch, RivalsTurn.Rival.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null),
            (MsgCodeName.ShotTimerStart, new ArcherShotData().ToBytes()),
            (MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null).ToBytes()));
        Assert.That(turn.Stage.RunUntil(static () => MissileCounter.I.Count == 1, atMost: 1), "he doesn't shoot");
        turn.TellAtOnce(10, (MsgCodeName.ArrowOnDestroyed, 1u.ToBytes()), (MsgCodeName.OnRoundEnded, null));
        turn.Stage.Run(0.5);
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
        turn.Stage.Run(1);
        Assert.That(MissileCounter.I.Count, Is.Zero);
    }

    /// <summary>In a long frame it flies on until it would split, before the word of its hit is due.</summary>
    [Test]
    public void AnArrowThatHasHitDoesNotSplitAnyMore()
    {
        float splits = 0;
        Shoot();
        Assert.That(turn.Stage.RunUntil(static () => MissileCounter.I.LastId > 1, atMost: 3), "it doesn't split");
        splits = ShotTimerController.I.FixedElapsed;
        turn.Dispose();
        turn = new();
        turn.Begin();
        Shoot((MsgCodeName.ArrowOnDestroyed, 1u.ToBytes()));
        for (int i = 0; i < 30; i++) turn.Stage.Frame(0.1);
        Assert.That((MissileCounter.I.LastId, MissileCounter.I.Count), Is.EqualTo((1u, 0)));

        void Shoot(params ReadOnlySpan<(MsgCodeName, byte[]?)> then)
        {
            turn.TellTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
            turn.TellAtOnce(
                (MsgCodeName.OnArrowChanged, new OnArrowChangedData(RivalsTurn.Rival, ArrowheadType.Cluster).ToBytes()),
                (MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null).ToBytes()));
            turn.TellAtOnce(MathF.Max(0, splits - 0.05f), [.. then, (MsgCodeName.OnRoundEnded, null)]);
        }
    }

    /// <summary>There the arrow has split a step earlier. Of parts that never come nothing waits for long.</summary>
    [Test]
    public void PartsOfAnArrowCanHitBeforeItSplitsHere()
    {
        var own = RivalsTurn.Archer(RivalsTurn.Own);
        turn.TellTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        turn.TellAtOnce(
            (MsgCodeName.OnArrowChanged, new OnArrowChangedData(RivalsTurn.Rival, ArrowheadType.Cluster).ToBytes()),
            (MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null).ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 2u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 3u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 4u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 99u.ToBytes()),
            (MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(10), hit, BodyPart.None, -1).ToBytes()),
            (MsgCodeName.OnRoundEnded, null));
        Assert.That(turn.Stage.RunUntil(() => own.Health.Current < own.Health.Max, atMost: 5), "what was told later still waits");
        Assert.That((MissileCounter.I.LastId, MissileCounter.I.Count), Is.EqualTo((4u, 0)));
    }

    [TestCase(0.6f, TestName = "ABodyHidesWhatIsInIt")]
    [TestCase(3, TestName = "ABodyHidesWhatIsInItAlsoWhereItStandsElsewhere")]
    public void ABodyHides(float distance)
    {
        turn.TellTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        turn.TellAtOnce((MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null).ToBytes()));
        IDamageReceiver part = RivalsTurn.Archer(RivalsTurn.Own).Body.Stuff.GetPartReceiver(0)!;
        var place = part.Transform.Position - new System.Numerics.Vector3(distance, 0, 0);
        turn.TellAtOnce(0.3f, (MsgCodeName.ArrowOnThrustIn, new ArrowOnThrustInData(1, place, default, part.Transform.Position, part.ReceiverId, part.Transform.Position).ToBytes()), (MsgCodeName.OnRoundEnded, null));
        Assert.That(turn.Stage.RunUntil(static () => MissileCounter.I.Count == 1, atMost: 1), "he doesn't shoot");
        var arrow = MissileCounter.I.GetArrow(1)!;
        Assert.That(turn.Stage.RunUntil(() => arrow.Transform.Parent is not null, atMost: 1), "it doesn't stick");
        Assert.That(arrow.Transform.Position.Z, Is.EqualTo(0.01f).Within(1e-4f));
    }

    /// <summary>Else he would see a bow at rest, and then an arrow.</summary>
    [Test]
    public void HeSeesHowThePlayerDrawsHisBow()
    {
        RoundController.I.SwitchMasterRole(isMaster: true);
        var archer = RivalsTurn.Archer(RivalsTurn.Own);
        archer.Notifier.BeginAim();
        for (int i = 0; i <= 66; i++)
        {
            archer.Notifier.PullAim(i / 66f, i / 66f);
            turn.Stage.Frame();
        }
        turn.Hear();
        var told = turn.Heard.Where(static message => message.Name == MsgCodeName.ArcherPullAim).Select(static message => message.Data!.FromBytes<TimeredData>().SubData!.FromBytes<ArcherPullAimData>()).ToArray();
        Assert.That((told.Length, told.Sum(static pull => pull.ListAims!.Count)), Is.EqualTo((3, 63)).Using<(int, int)>(static (one, other) => one.Item1 == other.Item1 && Math.Abs(one.Item2 - other.Item2) < 5));
        Assert.That(told.Select(static pull => pull.Pull), Is.Ordered);
    }

    [Test]
    public void HeSaysWhatHeHasBroughtAndNotTooOften()
    {
        var brought = MultiplayerStuff.I.GetOpponentData().Customization.emoji![0];
        var other = Enum.GetValues<EmojiType>().First(emoji => emoji != 0 && !MultiplayerStuff.I.GetOpponentData().Customization.emoji!.Contains(emoji));
        List<int> heard = [];
        ChatController.I.MessageReceived += message => heard.Add(message.Value);
        turn.Tell(MsgCodeName.Chat, new ChatMessage(ChatMsgType.Emoji, (int)other));
        Assert.That(heard, Is.Empty);
        for (int i = 0; i < 50; i++) turn.Tell(MsgCodeName.Chat, new ChatMessage(ChatMsgType.Emoji, (int)brought));
        Assert.That(heard, Has.Count.EqualTo(SettingsProvider.GetChatSettings().MaxSpamMessages));
    }

    [Test]
    public void EachKindOfComplaintCountsOnce()
    {
        foreach (int kind in new[] { 0, 1, 0, 0, 7, -1 }) turn.Tell(MsgCodeName.Complaints, kind);
        Assert.That(ProfileManager.Profile.Complaints, Is.EqualTo(new[] { 1, 1 }));
    }
}
