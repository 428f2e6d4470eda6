using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Serialization;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>Tests that messages from the opponent's game are only applied if they are possible.</summary>
public sealed class ChannelsTest
{
    private static readonly DamageData hit = new(0, 0, 1, 0, 6, DamageKind.ArrowRegular);

    /// <summary>Messages that only a modified game would send, keyed by a description.</summary>
    private static readonly Dictionary<string, Action<RivalsTurn>> lies = new()
    {
        ["more damage than the strongest arrow can do"] = static turn => turn.TellTimed(
            MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(500), hit, BodyPart.Head, 0)),
        ["a hit without a shot"] = static turn => turn.TellTimed(
            MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(5), hit, BodyPart.None, -1)),
        ["fire without a shot"] = static turn => turn.TellTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            RivalsTurn.Own, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Fire, 2), new Damage(2).ToBytes())),
        ["a hit on a body part that doesn't exist"] = static turn => turn.TellTimed(
            MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(5), hit, BodyPart.Head, 99)),
        ["a hit on an archer who doesn't exist"] = static turn => turn.TellTimed(
            MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(new(Side.Right, 3), new(5), hit, BodyPart.Head, 0)),
        ["a loss of more health than the archer has"] = static turn => turn.TellTimed(
            MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Own, -RivalsTurn.Archer(RivalsTurn.Own).Health.Max - 1)),
        ["a loss of all health without a hit"] = static turn => turn.TellTimed(
            MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Own, -RivalsTurn.Archer(RivalsTurn.Own).Health.Max)),
        ["an ice effect that no arrow causes"] = static turn => turn.TellTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            RivalsTurn.Own, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Ice, 0), new FreezeContainer(9, 9, 9, 9, 9).ToBytes())),
        ["a status effect without its data"] = static turn => turn.TellTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            RivalsTurn.Own, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Fire, 5), null)),
        ["a shot by the player's archer"] = static turn => turn.TellTimed(
            MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Own, 1, 0.6f, new(0, 2, 0), null, null)),
        ["an arrow that the opponent doesn't have"] = static turn => turn.TellTimed(
            MsgCodeName.OnArrowChanged, new OnArrowChangedData(RivalsTurn.Rival, ArrowheadType.Laser)),
        ["a second turn in a row"] = static turn => turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Rival),
        ["a victory before the battle is decided"] = static turn => turn.TellTimed(MsgCodeName.OnRoundEnded, Side.Left),
        ["wind that is too strong"] = static turn => turn.TellTimed(MsgCodeName.PlayTermsSync, new PlayTermsSyncData(50, false)),
        ["a new obstacle on a spot that doesn't exist"] = static turn => turn.TellTimed(MsgCodeName.SpotRespawn, 99),
        ["a new level during the battle"] = static turn => turn.Tell(
            MsgCodeName.RoundSet, new NetRoundData(Kelthorn.Level.World.Ice, 20, 20, 0, 0)),
        ["a timed message with two different codes"] = static turn => turn.Tell(
            MsgCodeName.OnTimerEnd, new TimeredData(0, MsgCodeName.OnCamFinishMoving)),
        ["a timed message without a time"] = static turn => turn.Tell(MsgCodeName.OnTimerEnd),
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
        {
            turn.TellTimed(
                MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null));
        }
        Assert.That(MissileCounter.I.GetArrows().Select(static arrow => arrow.ArrowType), Is.EqualTo(new[] { ArrowheadType.Cluster }));

        var own = RivalsTurn.Archer(RivalsTurn.Own);
        turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(10), hit, BodyPart.None, -1));
        turn.TellTimed(MsgCodeName.ArrowOnDestroyed, MissileCounter.I.GetFirstArrow()!.Id);
        Assert.That((own.Health.Max - own.Health.Current, MissileCounter.I.Count), Is.EqualTo((10f, 0)));
    }

    /// <summary>
    /// The opponent's game reports many hits and a lot of healing after a single shot. Their total must stay within what the arrow can do.
    /// </summary>
    [Test]
    public void AllThatHeTellsIsNoMoreThanHisShotCanDo()
    {
        var (own, his) = (RivalsTurn.Archer(RivalsTurn.Own), RivalsTurn.Archer(RivalsTurn.Rival));
        turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Rival, new(20), hit, BodyPart.None, -1));
        turn.TellTimed(MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, his.Body.ArrowPosition, null, null));
        float most = MissileCounter.I.GetFirstArrow()!.Arrowhead.GetMaxDamage(head: ConfigProvider.GetDamageFactors().Max(static part => part.Factor));
        float before = his.Health.Current;
        for (int i = 0; i < 30; i++)
        {
            turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(3), hit, BodyPart.None, -1));
            turn.TellTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Own, -3));
            turn.TellTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Rival, 3));
        }

        Assert.That((own.Health.Max - own.Health.Current, his.Health.Current), Is.EqualTo((most - most % 3, before)));
    }

    /// <summary>
    /// A status effect such as fire can last slightly longer in this game. The opponent's archer may then not hold an arrow yet when the
    /// shot arrives.
    /// </summary>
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
        turn.TellTimed(
            MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null));
        Assert.That((MissileCounter.I.Count, RivalsTurn.Archer(RivalsTurn.Rival).HasHadTurn), Is.EqualTo((0, false)));
    }

    /// <summary>
    /// If the opponent's game could do this, the turn would pass while the player's arrow is still flying. The camera would then show the
    /// hit rather than the next shooter.
    /// </summary>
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

    /// <summary>The opponent's game also reports some other changes in health, which must be ignored.</summary>
    [Test]
    public void EqualityCostsWhoHasMoreHalfOfThat()
    {
        var own = RivalsTurn.Archer(RivalsTurn.Own);
        RivalsTurn.Archer(RivalsTurn.Rival).RestoreHealth(-24);
        new EqualityEffect().Apply(own, 1);
        turn.TellTimed(MsgCodeName.OnPostTurnStep);
        foreach (int change in new[] { -38, -7, -12, -1 })
            turn.TellTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(RivalsTurn.Own, change));
        Assert.That(own.Health.Max - own.Health.Current, Is.EqualTo(12));
    }

    /// <summary>A modified game could hold back the hits of its shot and report them while the player is aiming.</summary>
    [Test]
    public void OfATurnThatHasPassedNothingIsHeard()
    {
        turn.TellTimed(
            MsgCodeName.ArcherShot, new ArcherShotData(RivalsTurn.Rival, 1, 0.9f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null));
        turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Own);
        turn.TellTimed(MsgCodeName.ArcherOnShown);
        turn.TellTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That(turn.Stage.RunUntil(static () => TurnController.I.TurnCount == 2), "the turn doesn't begin");
        turn.TellTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(5), hit, BodyPart.None, -1));
        var health = RivalsTurn.Archer(RivalsTurn.Own).Health;
        Assert.That((health.Current, MissileCounter.I.Count), Is.EqualTo((health.Max, 0)));
    }

    /// <summary>After a connection problem, a shot and its hit can arrive in the same frame.</summary>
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
            foreach (var arrow in MissileCounter.I.GetArrows())
                Assert.That(float.IsFinite(arrow.Transform.Position.X + arrow.Transform.Rotation.X), $"frame {i}");
        }
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
    }

    /// <summary>
    /// The message that a bonus box has left can arrive in the same frame as the next box or the next turn. Both games must start the turn
    /// in the same state.
    /// </summary>
    [Test]
    public void ABoxThatLeavesIsGoneAtOnce()
    {
        ObstaclesController.I.InstallTemplate(ObstaclesController.LayoutFolder + "Open" + ObstacleTemplates.WithBonuses);
        var bonus = new BonusControllerSync(BonusEffectType.Heal, 0, 8);
        RivalsTurn.Archer(RivalsTurn.Own).RestoreHealth(-30);                  // an archer with little health gets one box after another
        turn.TellTimed(MsgCodeName.ArcherSwitch, RivalsTurn.Own);
        Assert.That(turn.Stage.RunUntil(static () => TurnControllerSlave.I.IsSwitching), "the turn doesn't pass");

        turn.TellTimed(MsgCodeName.BonusControllerSync, bonus);
        uint first = ObstaclesController.I.LastIds.Item1;
        turn.TellAtOnce(Leave(first), (MsgCodeName.BonusControllerSync, bonus.ToBytes()));
        Assert.That(
            BattleStateDump.Describe(),
            Does.Contain($"{nameof(BonusBox)} {first + 1} ").And.Not.Contain($"{nameof(BonusBox)} {first} "));

        turn.TellTimed(MsgCodeName.ArcherOnShown);
        Assert.That(
            turn.Stage.RunUntil(static () => TurnControllerSlave.I.IsShown && RivalsTurn.Archer(RivalsTurn.Own).Body.IsReady),
            "the archer doesn't take an arrow");
        string? begun = null;
        TurnController.I.TurnStarted += _ => begun = BattleStateDump.Describe();
        turn.TellAtOnce(Leave(first + 1), (MsgCodeName.OnCamFinishMoving, null));
        Assert.That(begun, Is.Not.Null.And.Not.Contain(nameof(BonusBox)));

        static (MsgCodeName, byte[]?) Leave(uint box) => (MsgCodeName.MessageToObstacle, new MsgToObstData(box, "LEAVE", null).ToBytes());
    }

    /// <summary>
    /// The shooter may be ready sooner in the opponent's game. The first event of the turn then starts the turn in this game, too. Both
    /// games therefore start in the same state.
    /// </summary>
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

    /// <summary>
    /// The first turn may start late in this game, when the opponent has already aimed and shot. The arrow must still hit one second after
    /// the shot.
    /// </summary>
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
            (MsgCodeName.ArcherShot, new ArcherShotData(
                RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null).ToBytes()));
        Assert.That(turn.Stage.RunUntil(static () => MissileCounter.I.Count == 1, atMost: 1), "the opponent doesn't shoot");
        turn.TellAtOnce(10, (MsgCodeName.ArrowOnDestroyed, 1u.ToBytes()), (MsgCodeName.OnRoundEnded, null));
        turn.Stage.Run(0.5);
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
        turn.Stage.Run(1);
        Assert.That(MissileCounter.I.Count, Is.Zero);
    }

    /// <summary>In a long frame, the arrow could reach the point at which it splits before the message about its hit is applied.</summary>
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
                (MsgCodeName.ArcherShot, new ArcherShotData(
                    RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null).ToBytes()));
            turn.TellAtOnce(MathF.Max(0, splits - 0.05f), [.. then, (MsgCodeName.OnRoundEnded, null)]);
        }
    }

    /// <summary>
    /// The arrow may split one fixed step earlier in the opponent's game. A message about a part that never appears must not hold up the
    /// others for long.
    /// </summary>
    [Test]
    public void PartsOfAnArrowCanHitBeforeItSplitsHere()
    {
        var own = RivalsTurn.Archer(RivalsTurn.Own);
        turn.TellTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        turn.TellAtOnce(
            (MsgCodeName.OnArrowChanged, new OnArrowChangedData(RivalsTurn.Rival, ArrowheadType.Cluster).ToBytes()),
            (MsgCodeName.ArcherShot, new ArcherShotData(
                RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null).ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 2u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 3u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 4u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 99u.ToBytes()),
            (MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(RivalsTurn.Own, new(10), hit, BodyPart.None, -1).ToBytes()),
            (MsgCodeName.OnRoundEnded, null));
        Assert.That(turn.Stage.RunUntil(() => own.Health.Current < own.Health.Max, atMost: 5), "the later messages are still waiting");
        Assert.That((MissileCounter.I.LastId, MissileCounter.I.Count), Is.EqualTo((4u, 0)));
    }

    [TestCase(0.6f, TestName = "An arrow that sticks in an archer is drawn behind the body")]
    [TestCase(3, TestName = "An arrow that sticks in an archer is drawn behind the body even if the archer stands elsewhere in this game")]
    public void ABodyHides(float distance)
    {
        turn.TellTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        var shot = new ArcherShotData(RivalsTurn.Rival, 1, 0.6f, RivalsTurn.Archer(RivalsTurn.Rival).Body.ArrowPosition, null, null);
        turn.TellAtOnce((MsgCodeName.ArcherShot, shot.ToBytes()));
        IDamageReceiver part = RivalsTurn.Archer(RivalsTurn.Own).Body.Stuff.GetPartReceiver(0)!;
        var place = part.Transform.Position - new System.Numerics.Vector3(distance, 0, 0);
        var thrust = new ArrowOnThrustInData(1, place, default, part.Transform.Position, part.ReceiverId, part.Transform.Position);
        turn.TellAtOnce(0.3f, (MsgCodeName.ArrowOnThrustIn, thrust.ToBytes()), (MsgCodeName.OnRoundEnded, null));

        Assert.That(turn.Stage.RunUntil(static () => MissileCounter.I.Count == 1, atMost: 1), "the opponent doesn't shoot");
        var arrow = MissileCounter.I.GetArrow(1)!;
        Assert.That(turn.Stage.RunUntil(() => arrow.Transform.Parent is not null, atMost: 1), "the arrow doesn't stick");
        Assert.That(arrow.Transform.Position.Z, Is.EqualTo(0.01f).Within(1e-4f));
    }

    /// <summary>Without these messages, the opponent would see a bow at rest until the arrow flies.</summary>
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
        var told = turn.Heard.Where(static message => message.Name == MsgCodeName.ArcherPullAim)
            .Select(static message => message.Data!.FromBytes<TimeredData>().SubData!.FromBytes<ArcherPullAimData>()).ToArray();
        Assert.That(
            (told.Length, told.Sum(static pull => pull.ListAims!.Count)),
            Is.EqualTo((3, 63)).Using<(int, int)>(static (one, other) => one.Item1 == other.Item1 && Math.Abs(one.Item2 - other.Item2) < 5));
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
