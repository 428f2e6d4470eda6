using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Serialization;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>Tests that messages from the opponent's client are only applied if an unmodified client could have sent them.</summary>
public sealed class ChannelsTest
{
    private static readonly DamageData hit = new(0, 0, 1, 0, 6, DamageKind.ArrowRegular);

    /// <summary>Messages that only a modified client would send, keyed by a description.</summary>
    private static readonly Dictionary<string, Action<OnlineDuel>> impossibleMessages = new()
    {
        ["more damage than the strongest arrow can do"] = static duel => duel.SendTimed(
            MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Player, new(500), hit, BodyPart.Head, 0)),
        ["a hit without a shot"] = static duel => duel.SendTimed(
            MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Player, new(5), hit, BodyPart.None, -1)),
        ["fire without a shot"] = static duel => duel.SendTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            OnlineDuel.Player, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Fire, 2), new Damage(2).ToBytes())),
        ["a hit on a body part that doesn't exist"] = static duel => duel.SendTimed(
            MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Player, new(5), hit, BodyPart.Head, 99)),
        ["a hit on an archer who doesn't exist"] = static duel => duel.SendTimed(
            MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(new(Side.Right, 3), new(5), hit, BodyPart.Head, 0)),
        ["a loss of more health than the archer has"] = static duel => duel.SendTimed(
            MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(OnlineDuel.Player, -OnlineDuel.GetArcher(OnlineDuel.Player).Health.Max - 1)),
        ["a loss of all health without a hit"] = static duel => duel.SendTimed(
            MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(OnlineDuel.Player, -OnlineDuel.GetArcher(OnlineDuel.Player).Health.Max)),
        ["an ice effect that no arrow causes"] = static duel => duel.SendTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            OnlineDuel.Player, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Ice, 0), new FreezeContainer(9, 9, 9, 9, 9).ToBytes())),
        ["a status effect without its data"] = static duel => duel.SendTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(
            OnlineDuel.Player, new(2, KeepType.Givable, false, EffectSourceType.Arrow_Fire, 5), null)),
        ["a shot by the player's archer"] = static duel => duel.SendTimed(
            MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Player, 1, 0.6f, new(0, 2, 0), null, null)),
        ["an arrow that the opponent doesn't have"] = static duel => duel.SendTimed(
            MsgCodeName.OnArrowChanged, new OnArrowChangedData(OnlineDuel.Opponent, ArrowheadType.Laser)),
        ["a second turn in a row"] = static duel => duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Opponent),
        ["a victory before the battle is decided"] = static duel => duel.SendTimed(MsgCodeName.OnRoundEnded, Side.Left),
        ["wind that is too strong"] = static duel => duel.SendTimed(MsgCodeName.PlayTermsSync, new PlayTermsSyncData(50, false)),
        ["a new obstacle on a spot that doesn't exist"] = static duel => duel.SendTimed(MsgCodeName.SpotRespawn, 99),
        ["a new level during the battle"] = static duel => duel.SendMessage(
            MsgCodeName.RoundSet, new NetRoundData(Kelthorn.Level.World.Ice, 20, 20, 0, 0)),
        ["a timed message with two different codes"] = static duel => duel.SendMessage(
            MsgCodeName.OnTimerEnd, new TimeredData(0, MsgCodeName.OnCamFinishMoving)),
        ["a timed message without a time"] = static duel => duel.SendMessage(MsgCodeName.OnTimerEnd),
    };

    private OnlineDuel duel = null!;

    private static IEnumerable<string> ImpossibleMessages => impossibleMessages.Keys;

    [SetUp]
    public void SetUp()
    {
        duel = new();
        duel.BeginFirstTurn();
    }

    [TearDown]
    public void TearDown() => duel.Dispose();

    [TestCaseSource(nameof(ImpossibleMessages))]
    public void ImpossibleMessagesAreIgnored(string description)
    {
        string stateBefore = BattleStateDump.Describe();
        impossibleMessages[description](duel);
        duel.Stage.Run(0.5);
        Assert.That(BattleStateDump.Describe(), Is.EqualTo(stateBefore));
    }

    [Test]
    public void TheOpponentCanShootOnceAndTheirHitsCount()
    {
        duel.SendTimed(MsgCodeName.OnArrowChanged, new OnArrowChangedData(OnlineDuel.Opponent, ArrowheadType.Cluster));
        for (int shots = 0; shots < 3; shots++)
        {
            duel.SendTimed(
                MsgCodeName.ArcherShot,
                new ArcherShotData(OnlineDuel.Opponent, 1, 0.6f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null));
        }
        Assert.That(MissileCounter.I.GetArrows().Select(static arrow => arrow.ArrowType), Is.EqualTo(new[] { ArrowheadType.Cluster }));

        var player = OnlineDuel.GetArcher(OnlineDuel.Player);
        duel.SendTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Player, new(10), hit, BodyPart.None, -1));
        duel.SendTimed(MsgCodeName.ArrowOnDestroyed, MissileCounter.I.GetFirstArrow()!.Id);
        Assert.That((player.Health.Max - player.Health.Current, MissileCounter.I.Count), Is.EqualTo((10f, 0)));
    }

    /// <summary>
    /// The opponent's client reports many hits and a lot of healing after a single shot. The total damage and healing must not exceed what
    /// the arrow can do.
    /// </summary>
    [Test]
    public void HitsAndHealingAreLimitedToWhatTheShotCanDo()
    {
        var (player, opponent) = (OnlineDuel.GetArcher(OnlineDuel.Player), OnlineDuel.GetArcher(OnlineDuel.Opponent));
        duel.SendTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Opponent, new(20), hit, BodyPart.None, -1));
        duel.SendTimed(MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Opponent, 1, 0.6f, opponent.Body.ArrowPosition, null, null));
        float maxDamage = MissileCounter.I.GetFirstArrow()!.Arrowhead
            .GetMaxDamage(headFactor: ConfigProvider.GetDamageFactors().Max(static part => part.Factor));
        float healthBefore = opponent.Health.Current;
        for (int i = 0; i < 30; i++)
        {
            duel.SendTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Player, new(3), hit, BodyPart.None, -1));
            duel.SendTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(OnlineDuel.Player, -3));
            duel.SendTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(OnlineDuel.Opponent, 3));
        }

        Assert.That((player.Health.Max - player.Health.Current, opponent.Health.Current), Is.EqualTo((maxDamage - maxDamage % 3, healthBefore)));
    }

    /// <summary>
    /// An arrow's fire can reach an archer twice: directly, and with a bird that the arrow has brought down. Each of them counts once.
    /// </summary>
    [TestCase(false, 1)]
    [TestCase(true, 2)]
    public void ABurningBirdPassesOnTheFire(bool hasHitBird, int expectedEffects)
    {
        duel.SendTimed(MsgCodeName.OnArrowChanged, new OnArrowChangedData(OnlineDuel.Opponent, ArrowheadType.Fire));
        duel.SendTimed(
            MsgCodeName.ArcherShot,
            new ArcherShotData(OnlineDuel.Opponent, 1, 0.6f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null));
        var effect = MissileCounter.I.GetFirstArrow()!.Arrowhead.Effect!;
        if (hasHitBird)
        {
            ObstaclesController.I.LoadBirds();
            var bird = BirdsController.I.Launch(Side.Left, 50, new(0, 9));
            var birdHit = new OnDmgDoneToObstacleData(bird.Id, new(0), default, 0, effect.GetStuff(), effect.GetSubData());
            duel.SendTimed(MsgCodeName.OnDmgDoneToBird, new OnDmgDoneToBirdData(birdHit, new(0, 9)));
        }

        int effects = 0;
        OnlineDuel.GetArcher(OnlineDuel.Player).PostEffectAdded += _ => effects++;
        for (int i = 0; i < 3; i++)
            duel.SendTimed(MsgCodeName.OnPostEffectAdded, new OnPostEffectAddedData(OnlineDuel.Player, effect.GetStuff(), effect.GetSubData()));
        Assert.That(effects, Is.EqualTo(expectedEffects));
    }

    /// <summary>
    /// A status effect such as fire can last slightly longer on this client. The opponent's archer may therefore not hold an arrow yet when
    /// the shot message arrives.
    /// </summary>
    [Test]
    public void AShotIsAcceptedEvenIfTheArcherHoldsNoArrowYet()
    {
        var archer = OnlineDuel.GetArcher(OnlineDuel.Opponent);
        archer.Body.Keeper.Interrupt();
        archer.Body.ArrowFactory.DestroyArrow();
        duel.SendTimed(MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Opponent, 1, 0.6f, archer.Body.ArrowPosition, null, null));
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
    }

    [Test]
    public void ADeadOpponentCannotShoot()
    {
        var archer = OnlineDuel.GetArcher(OnlineDuel.Opponent);
        archer.DealDamage(archer.Health.Max, hit, BodyPart.None, -1);
        archer.Body.ArrowFactory.DestroyArrow();
        duel.SendTimed(MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Opponent, 1, 0.6f, archer.Body.ArrowPosition, null, null));
        Assert.That(MissileCounter.I.Count, Is.Zero);
    }

    [Test]
    public void NobodyShootsBeforeTheFirstTurn()
    {
        duel.Dispose();
        duel = new();
        duel.BeginRound();
        duel.SendTimed(
            MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Opponent, 1, 0.6f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null));
        Assert.That((MissileCounter.I.Count, OnlineDuel.GetArcher(OnlineDuel.Opponent).HasHadTurn), Is.EqualTo((0, false)));
    }

    /// <summary>
    /// If the opponent's client could end the player's turn, the next turn would start while the player's arrow is still flying. The camera
    /// would then show the hit rather than the next shooter.
    /// </summary>
    [Test]
    public void TheOpponentCannotEndThePlayersTurn()
    {
        duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Player);
        duel.SendTimed(MsgCodeName.ArcherOnShown);
        duel.SendTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That(duel.Stage.RunUntil(static () => TurnController.I.TurnCount == 2), "the turn doesn't begin");
        ActorsCounter.I.Add("an arrow");
        duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Opponent);
        duel.SendTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That((ActorsCounter.I.Count, MultiplayerStuff.I.SwitchPending, RoundController.I.IsMaster), Is.EqualTo((1, false, true)));
    }

    /// <summary>
    /// The equality bonus sets both archers' health to their average. Any other health changes reported by the opponent's client must be
    /// ignored.
    /// </summary>
    [Test]
    public void EqualityCostsTheHealthierArcherHalfTheDifference()
    {
        var player = OnlineDuel.GetArcher(OnlineDuel.Player);
        OnlineDuel.GetArcher(OnlineDuel.Opponent).RestoreHealth(-24);
        new EqualityEffect().Apply(player, 1);
        duel.SendTimed(MsgCodeName.OnPostTurnStep);
        foreach (int change in new[] { -38, -7, -12, -1 })
            duel.SendTimed(MsgCodeName.OnRestorArcherHealth, new OnRestorArcherHealthData(OnlineDuel.Player, change));
        Assert.That(player.Health.Max - player.Health.Current, Is.EqualTo(12));
    }

    /// <summary>A modified client could delay the hit messages for its shot and send them while the player is aiming.</summary>
    [Test]
    public void HitsFromAPreviousTurnAreIgnored()
    {
        duel.SendTimed(
            MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Opponent, 1, 0.9f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null));
        duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Player);
        duel.SendTimed(MsgCodeName.ArcherOnShown);
        duel.SendTimed(MsgCodeName.OnCamFinishMoving);
        Assert.That(duel.Stage.RunUntil(static () => TurnController.I.TurnCount == 2), "the turn doesn't begin");
        duel.SendTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Player, new(5), hit, BodyPart.None, -1));
        var health = OnlineDuel.GetArcher(OnlineDuel.Player).Health;
        Assert.That((health.Current, MissileCounter.I.Count), Is.EqualTo((health.Max, 0)));
    }

    /// <summary>After a connection problem, a shot and its hit can arrive in the same frame.</summary>
    [Test]
    public void AnArrowThatHitsInItsFirstFrameHasAValidPosition()
    {
        var place = OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition;
        duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        duel.SendInOneFrame(
            (MsgCodeName.ArcherShot, new ArcherShotData(OnlineDuel.Opponent, 1, 0.6f, place, null, null).ToBytes()),
            (MsgCodeName.ArrowOnHit, new ArrowOnHitData(1, new(new(5, 2, 0), default, new(1, 0), 9, 0, HitSurfaceType.Soft), new(5, 2, 0), default).ToBytes()),
            (MsgCodeName.OnRoundEnded, null));

        for (int i = 0; i < 30; i++)
        {
            duel.Stage.Frame();
            foreach (var arrow in MissileCounter.I.GetArrows())
                Assert.That(float.IsFinite(arrow.Transform.Position.X + arrow.Transform.Rotation.X), $"frame {i}");
        }
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
    }

    /// <summary>
    /// The message that removes a bonus box can arrive in the same frame as the next box or the next turn. Both clients must start the turn
    /// in the same state.
    /// </summary>
    [Test]
    public void ABonusBoxThatLeavesIsRemovedImmediately()
    {
        ObstaclesController.I.InstallTemplate(ObstaclesController.LayoutFolder + "Open" + ObstacleTemplates.BonusSuffix);
        var bonus = new BonusControllerSync(BonusEffectType.Heal, 0, 8);
        OnlineDuel.GetArcher(OnlineDuel.Player).RestoreHealth(-30); // an archer with little health gets one box after another
        duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Player);
        Assert.That(duel.Stage.RunUntil(static () => TurnControllerSlave.I.IsSwitching), "the turn doesn't pass");

        duel.SendTimed(MsgCodeName.BonusControllerSync, bonus);
        uint firstBoxId = ObstaclesController.I.LastIds.Item1;
        duel.SendInOneFrame(Leave(firstBoxId), (MsgCodeName.BonusControllerSync, bonus.ToBytes()));
        Assert.That(
            BattleStateDump.Describe(),
            Does.Contain($"{nameof(BonusBox)} {firstBoxId + 1} ").And.Not.Contain($"{nameof(BonusBox)} {firstBoxId} "));

        duel.SendTimed(MsgCodeName.ArcherOnShown);
        Assert.That(
            duel.Stage.RunUntil(static () => TurnControllerSlave.I.IsShown && OnlineDuel.GetArcher(OnlineDuel.Player).Body.IsReady),
            "the archer doesn't take an arrow");
        string? stateAtStart = null;
        TurnController.I.TurnStarted += _ => stateAtStart = BattleStateDump.Describe();
        duel.SendInOneFrame(Leave(firstBoxId + 1), (MsgCodeName.OnCamFinishMoving, null));
        Assert.That(stateAtStart, Is.Not.Null.And.Not.Contain(nameof(BonusBox)));

        static (MsgCodeName, byte[]?) Leave(uint box) => (MsgCodeName.MessageToObstacle, new MsgToObstData(box, "LEAVE", null).ToBytes());
    }

    /// <summary>
    /// The shooter may be ready sooner on the opponent's client. The first event of the turn then starts the turn on this client, too, so
    /// that both clients start in the same state.
    /// </summary>
    [Test]
    public void TheFirstEventOfATurnStartsTheTurn()
    {
        duel.Dispose();
        duel = new();
        duel.BeginRound();
        string? stateAtStart = null;
        TurnController.I.TurnStarted += _ => stateAtStart = BattleStateDump.Describe();
        duel.SendInOneFrame(
            (MsgCodeName.ArcherSwitch, OnlineDuel.Opponent.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null));

        string stateBefore = BattleStateDump.Describe();
        Assert.That((TurnController.I.IsAboutToStart, stateAtStart), Is.EqualTo((true, (string?)null)));

        duel.SendTimed(MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Opponent, new(10), hit, BodyPart.None, -1));
        Assert.That(stateAtStart, Is.EqualTo(stateBefore.Replace("turn 0", "turn 1", StringComparison.Ordinal)));
        Assert.That(BattleStateDump.Describe(), Is.Not.EqualTo(stateAtStart));
    }

    /// <summary>
    /// The first turn may start late on this client, when the opponent has already aimed and shot. The arrow must still hit one second
    /// after the shot.
    /// </summary>
    [Test]
    public void ALateStartOfTheTurnDoesNotProlongAnArrowsFlight()
    {
        duel.Dispose();
        duel = new();
        duel.BeginRound();
        ActorsCounter.I.Add(this);

        duel.SendInOneFrame(
            9,
            (MsgCodeName.ArcherSwitch, OnlineDuel.Opponent.ToBytes()),
            (MsgCodeName.ArcherOnShown, null),
            (MsgCodeName.OnCamFinishMoving, null),
            (MsgCodeName.ShotTimerStart, new ArcherShotData().ToBytes()),
            (MsgCodeName.ArcherShot, new ArcherShotData(
                OnlineDuel.Opponent, 1, 0.6f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null).ToBytes()));
        Assert.That(duel.Stage.RunUntil(static () => MissileCounter.I.Count == 1, timeout: 1), "the opponent doesn't shoot");

        duel.SendInOneFrame(10, (MsgCodeName.ArrowOnDestroyed, 1u.ToBytes()), (MsgCodeName.OnRoundEnded, null));
        duel.Stage.Run(0.5);
        Assert.That(MissileCounter.I.Count, Is.EqualTo(1));
        duel.Stage.Run(1);
        Assert.That(MissileCounter.I.Count, Is.Zero);
    }

    /// <summary>During a long frame, the arrow could reach its split point before the message about its hit is applied.</summary>
    [Test]
    public void AnArrowThatHasHitSomethingNoLongerSplits()
    {
        float splitTime = 0;
        Shoot();
        Assert.That(duel.Stage.RunUntil(static () => MissileCounter.I.LastId > 1, timeout: 3), "it doesn't split");
        splitTime = ShotTimerController.I.FixedElapsed;

        duel.Dispose();
        duel = new();
        duel.BeginFirstTurn();
        Shoot((MsgCodeName.ArrowOnDestroyed, 1u.ToBytes()));
        for (int i = 0; i < 30; i++) duel.Stage.Frame(0.1);
        Assert.That((MissileCounter.I.LastId, MissileCounter.I.Count), Is.EqualTo((1u, 0)));

        void Shoot(params ReadOnlySpan<(MsgCodeName, byte[]?)> then)
        {
            duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
            duel.SendInOneFrame(
                (MsgCodeName.OnArrowChanged, new OnArrowChangedData(OnlineDuel.Opponent, ArrowheadType.Cluster).ToBytes()),
                (MsgCodeName.ArcherShot, new ArcherShotData(
                    OnlineDuel.Opponent, 1, 0.6f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null).ToBytes()));
            duel.SendInOneFrame(MathF.Max(0, splitTime - 0.05f), [.. then, (MsgCodeName.OnRoundEnded, null)]);
        }
    }

    /// <summary>
    /// The arrow may split one fixed update earlier on the opponent's client. A message about an arrow part that never appears must not
    /// delay later messages for long.
    /// </summary>
    [Test]
    public void AHitByPartOfAnArrowWaitsUntilTheArrowHasSplit()
    {
        var player = OnlineDuel.GetArcher(OnlineDuel.Player);
        duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        duel.SendInOneFrame(
            (MsgCodeName.OnArrowChanged, new OnArrowChangedData(OnlineDuel.Opponent, ArrowheadType.Cluster).ToBytes()),
            (MsgCodeName.ArcherShot, new ArcherShotData(
                OnlineDuel.Opponent, 1, 0.6f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null).ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 2u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 3u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 4u.ToBytes()),
            (MsgCodeName.ArrowOnDestroyed, 99u.ToBytes()),
            (MsgCodeName.OnDmgDoneToArcher, new OnDmgDoneToArcherData(OnlineDuel.Player, new(10), hit, BodyPart.None, -1).ToBytes()),
            (MsgCodeName.OnRoundEnded, null));
        Assert.That(duel.Stage.RunUntil(() => player.Health.Current < player.Health.Max, timeout: 5), "the later messages are still waiting");
        Assert.That((MissileCounter.I.LastId, MissileCounter.I.Count), Is.EqualTo((4u, 0)));
    }

    /// <summary>The arrow may reach the top of its flight one fixed step earlier on this client than on the opponent's.</summary>
    [Test]
    public void ALaserArrowThatHasGlancedOffLeavesNoSpark()
    {
        duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        var arrow = ArrowFactory.Create(ArrowheadType.Laser, level: 1, bowLevel: 1, OnlineDuel.GetArcher(OnlineDuel.Opponent));
        arrow.Transform.Position = new(0, 12, 0);
        arrow.Launch(0, 5, withSound: false);
        duel.SendInOneFrame(0.3f, (MsgCodeName.ArrowOnTangent, arrow.Id.ToBytes()), (MsgCodeName.OnRoundEnded, null));
        Assert.That(duel.Stage.RunUntil(() => !arrow.Arrowhead.StopsArrow, timeout: 0.3), "the arrow doesn't turn into a spark");
        Assert.That(duel.Stage.RunUntil(static () => MissileCounter.I.Count == 0, timeout: 0.5));
    }

    [TestCase(0.6f, TestName = "An arrow that sticks in an archer is drawn behind the body")]
    [TestCase(3, TestName = "An arrow that sticks in an archer is drawn behind the body even if the archer stands elsewhere in this game")]
    public void AnArrowInABodyIsDrawnBehindIt(float distance)
    {
        duel.SendTimed(MsgCodeName.ShotTimerStart, new ArcherShotData());
        var shot = new ArcherShotData(OnlineDuel.Opponent, 1, 0.6f, OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.ArrowPosition, null, null);
        duel.SendInOneFrame((MsgCodeName.ArcherShot, shot.ToBytes()));
        IDamageReceiver part = OnlineDuel.GetArcher(OnlineDuel.Player).Body.Stuff.GetPartReceiver(0)!;
        var place = part.Transform.Position - new System.Numerics.Vector3(distance, 0, 0);
        var thrust = new ArrowOnThrustInData(1, place, default, part.Transform.Position, part.ReceiverId, part.Transform.Position);
        duel.SendInOneFrame(0.3f, (MsgCodeName.ArrowOnThrustIn, thrust.ToBytes()), (MsgCodeName.OnRoundEnded, null));

        Assert.That(duel.Stage.RunUntil(static () => MissileCounter.I.Count == 1, timeout: 1), "the opponent doesn't shoot");
        var arrow = MissileCounter.I.GetArrow(1)!;
        Assert.That(duel.Stage.RunUntil(() => arrow.Transform.Parent is not null, timeout: 1), "the arrow doesn't stick");
        Assert.That(arrow.Transform.Position.Z, Is.EqualTo(0.01f).Within(1e-4f));
    }

    [Test]
    public void TheOpponentHidesBehindTheirShieldDuringThePlayersTurn()
    {
        duel.SendTimed(MsgCodeName.ArcherSwitch, OnlineDuel.Player);
        duel.SendTimed(MsgCodeName.ArcherOnShown);
        duel.Stage.Run(3);
        Assert.That(OnlineDuel.GetArcher(OnlineDuel.Opponent).Body.RestingStance, Is.EqualTo("guard"));
    }

    /// <summary>Without messages about the player's aim, the opponent would see an undrawn bow until the arrow flies.</summary>
    [Test]
    public void TheOpponentSeesThePlayerDrawTheBow()
    {
        RoundController.I.SwitchMasterRole(isMaster: true);
        var archer = OnlineDuel.GetArcher(OnlineDuel.Player);
        archer.Notifier.BeginAim();
        for (int i = 0; i <= 66; i++)
        {
            archer.Notifier.PullAim(i / 66f, i / 66f);
            duel.Stage.Frame();
        }

        duel.ReceiveMessages();
        var pulls = duel.ReceivedMessages.Where(static message => message.Name == MsgCodeName.ArcherPullAim)
            .Select(static message => message.Data!.FromBytes<TimeredData>().SubData!.FromBytes<ArcherPullAimData>()).ToArray();
        Assert.That(
            (pulls.Length, pulls.Sum(static pull => pull.ListAims!.Count)),
            Is.EqualTo((3, 63)).Using<(int, int)>(static (one, other) => one.Item1 == other.Item1 && Math.Abs(one.Item2 - other.Item2) < 5));
        Assert.That(pulls.Select(static pull => pull.Pull), Is.Ordered);
    }

    /// <summary>Otherwise, the opponent would see an archer die from a fire that started with a hit they haven't seen yet.</summary>
    [Test]
    public void TheOpponentSeesHitsInTheRightOrder()
    {
        RoundController.I.SwitchMasterRole(isMaster: true);
        var archer = OnlineDuel.GetArcher(OnlineDuel.Opponent);
        var fire = new FirePostEffect(new(2, KeepType.Givable, false, EffectSourceType.Arrow_Fire, 2), 2);
        archer.Body.Stuff.GetPartReceiver(0)!.TakeHit(new(1), hit, null, fire);
        archer.Body.Stuff.GetPartReceiver(0)!.TakeHit(new(1), hit, null, null);
        archer.Body.Shield!.DamageReceiver.TakeDamage(new(1), hit, null, null);
        archer.Body.Stuff.GetPartReceiver(0)!.TakeHit(new(1), hit, null, null);
        PostTurnStep.Master.Run();
        duel.Stage.Frames(2);

        duel.ReceiveMessages();
        MsgCodeName[] expected =
        [
            MsgCodeName.OnDmgDoneToArcher, MsgCodeName.OnPostEffectAdded, MsgCodeName.OnDmgDoneToArcher, MsgCodeName.OnDmgDoneToShield,
            MsgCodeName.OnDmgDoneToArcher, MsgCodeName.OnPostTurnStep,
        ];
        Assert.That(duel.ReceivedMessages.Select(static message => message.Name).Where(expected.Contains), Is.EqualTo(expected));
    }

    [Test]
    public void TheOpponentCanOnlySendTheirOwnEmojiAndNotTooOften()
    {
        var ownEmoji = MultiplayerStuff.I.GetOpponentData().Customization.emoji![0];
        var otherEmoji = Enum.GetValues<EmojiType>().First(emoji => emoji != 0 && !MultiplayerStuff.I.GetOpponentData().Customization.emoji!.Contains(emoji));
        List<int> receivedEmoji = [];
        ChatController.I.MessageReceived += message => receivedEmoji.Add(message.Value);
        duel.SendMessage(MsgCodeName.Chat, new ChatMessage(ChatMsgType.Emoji, (int)otherEmoji));
        Assert.That(receivedEmoji, Is.Empty);
        for (int i = 0; i < 50; i++) duel.SendMessage(MsgCodeName.Chat, new ChatMessage(ChatMsgType.Emoji, (int)ownEmoji));
        Assert.That(receivedEmoji, Has.Count.EqualTo(SettingsProvider.GetChatSettings().MaxSpamMessages));
    }

    [Test]
    public void EachTypeOfComplaintCountsOnce()
    {
        foreach (int kind in new[] { 0, 1, 0, 0, 7, -1 }) duel.SendMessage(MsgCodeName.Complaints, kind);
        Assert.That(ProfileManager.Profile.Complaints, Is.EqualTo(new[] { 1, 1 }));
    }
}
