using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;

namespace Kelthorn.Tests.Battle;

public sealed class ArcherTest
{
    private ArcherStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new ArcherStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private static DamageData CreateHit(DamageKind kind = DamageKind.ArrowRegular) => new(0, 1, 1, 0, 40, kind);

    private static PartDamageReceiver FindHitBox(Archer archer, BodyPart type) => archer.Body.Stuff.PartReceivers.First(part => part.Type == type);

    /// <summary>
    /// Damage depends on the body part and is rounded to whole points. Fish dropped by a pelican take a fraction of the archer's maximum
    /// health instead.
    /// </summary>
    [TestCase(BodyPart.Head, DamageKind.ArrowRegular, 10.9f, 16)]
    [TestCase(BodyPart.Leg, DamageKind.ArrowRegular, 10, 7)]
    [TestCase(BodyPart.Head, DamageKind.ArrowShard, 10, 10)]
    [TestCase(BodyPart.Spine2, DamageKind.Fish, 0.25f, 40)]
    [TestCase(BodyPart.Head, DamageKind.ArrowRegular, -5, 0)]
    public void HitsCostHealth(BodyPart part, DamageKind kind, float amount, float expected)
    {
        var archer = stage.Add(Side.Left, setup => setup with { Health = 150 });
        float dealt = FindHitBox(archer, part).TakeHit(new(amount), CreateHit(kind), null, null);
        Assert.That((dealt, archer.Health.Current, archer.IsDead), Is.EqualTo((expected, 150 - expected, false)));
    }

    [Test]
    public void AnArcherDiesOnceWhenTheirHealthRunsOut()
    {
        var archer = stage.Add(Side.Right);
        archer.DealDamage(99, CreateHit(), BodyPart.None, -1);
        Assert.That(archer.IsDead, Is.False);
        archer.DealDamage(40, CreateHit(), BodyPart.None, -1);
        Assert.That((archer.IsDead, archer.Health.Current, stage.Round.IsEnded, stage.Round.WinnerSide), Is.EqualTo((true, 0f, true, Side.Left)));

        stage.Headless.Run(4);
        var lying = archer.Body.Figure.Joints;
        archer.DealDamage(5, CreateHit(), BodyPart.None, -1);
        stage.Headless.Run(1);
        Assert.That(Vector2.Distance(archer.Body.Figure.Joints.Head, lying.Head), Is.LessThan(1), "a dead archer doesn't react to hits");
        Assert.That(archer.Body.IsReady, Is.False);
    }

    [Test]
    public void AnArcherKilledOnTheGroundStaysThere()
    {
        var archer = stage.Add(Side.Left);
        archer.DealDamage(10, new(0, 1, -1, 0, 300, DamageKind.Explosion), BodyPart.None, -1);
        stage.Headless.Run(3.6);
        archer.DealDamage(200, CreateHit(), BodyPart.None, -1);
        Assert.That(stage.Headless.RunUntil(() => archer.Body.Keeper.IsIdle, timeout: 5));
        Assert.That(archer.Body.Figure.Joints.Head.Y, Is.LessThan(120));
    }

    [Test]
    public void TheStarsOverADazedArcherDisappearWhenTheArcherDies()
    {
        var archer = stage.Add(Side.Left);
        var head = FindHitBox(archer, BodyPart.Head);
        for (int i = 0; i < 2; i++)
        {
            archer.DealDamage(5, CreateHit(DamageKind.Heavy), BodyPart.Head, head.PartNum);
            stage.Headless.Run(0.5);
        }
        Assert.That(IsDazed);
        archer.DealDamage(200, CreateHit(), BodyPart.None, -1);
        stage.Headless.Run(1);
        Assert.That(IsDazed, Is.False);

        bool IsDazed() => archer.Body.Figure.Wispling.Ailments.Active.Any(static ailment => ailment.Kind == Look.Ailment.Dazed);
    }

    /// <summary>Otherwise, the players of an online duel would see the archer fall to different sides.</summary>
    [Test]
    public void BreathingDoesNotAffectAFall()
    {
        var archers = new List<Archer>();
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            stage.Headless.Run(1);
            archers.Add(stage.Add(side));
        }
        stage.Headless.Run(1);
        foreach (var archer in archers) archer.DealDamage(10, new(0, 1, -archer.Body.Facing, 0, 250, DamageKind.Explosion), BodyPart.None, -1);
        stage.Headless.Run(2);
        float[] distances = [.. archers.Select(static archer => archer.Body.Figure.Joints.Head.X)];
        Assert.That(distances[0], Is.EqualTo(distances[1]).Within(3));
    }

    /// <summary>Checks the centres of several body parts, for archers on both sides and in different poses.</summary>
    [TestCase(Side.Left, "stand")]
    [TestCase(Side.Right, "stand")]
    [TestCase(Side.Left, "kneel")]
    [TestCase(Side.Right, "sit")]
    public void HitBoxesMatchTheDrawnBody(Side side, string stance)
    {
        var archer = stage.Add(side);
        archer.Body.Figure.Motion.SetStance(stance);
        archer.Body.Figure.Motion.Play("idle");
        stage.Headless.Run(2);

        var joints = archer.Body.Figure.Joints;
        foreach (var (type, position) in new[]
        {
            (BodyPart.Head, joints.Head),
            (BodyPart.Spine2, Vector2.Lerp(joints.Waist, joints.Chest, 0.4f)), (BodyPart.Hip, Vector2.Lerp(joints.LHip, joints.LKnee, 0.6f)),
            (BodyPart.Leg, Vector2.Lerp(joints.RKnee, joints.RAnkle, 0.5f)), (BodyPart.Forearm, Vector2.Lerp(joints.LElbow, joints.LHand, 0.5f)),
        })
        {
            var point = archer.Body.Position + new Vector2(position.X * archer.Body.Facing, position.Y) * JointAnchor.Unit;
            var hit = stage.Headless.Stage.Physics.OverlapCircle(point, 0.01f, 1 << GameLayers.HitBox).Select(box => box.Get<PartDamageReceiver>()!.Type);
            Assert.That(hit, Does.Contain(type), $"{type} at {point}");
        }

        foreach (int layer in new[] { GameLayers.ExplHitBox, GameLayers.BottomHitBox })
            Assert.That(stage.Headless.Stage.Physics.OverlapCircle(archer.Body.Position, 5, 1 << layer), Has.Length.EqualTo(1));
    }

    /// <summary>Bots calculate their shots from the aim points in the settings. The arrow on the bow has to match these points.</summary>
    [Test]
    public void TheArrowOnTheBowMatchesTheAimPoints([Values] bool looksLeft, [Values(0, 0.2f, 0.4f, 0.6f, 0.8f, 1)] float aim)
    {
        var archer = stage.Add(looksLeft ? Side.Right : Side.Left);
        archer.Body.TakeArrow();
        stage.Headless.Run(1.5);
        archer.BeginAim();
        archer.PullAim(aim, 1);
        stage.Headless.Run(1);

        var points = SettingsProvider.GetAimPoints();
        var expected = archer.Body.Position + (looksLeft ? points.GetMirroredPoints() : points.Points)[(int)MathF.Round(aim * (points.Points.Count - 1))];
        var arrow = archer.Body.ArrowFactory.CurrentArrow!.Transform;
        Assert.That(Vector2.Distance(new(arrow.Position.X, arrow.Position.Y), expected), Is.LessThan(0.06f));

        float angle = (aim - 0.5f) * MathF.PI;
        Assert.That(arrow.Right.X * archer.Body.Facing, Is.EqualTo(MathF.Cos(angle)).Within(0.03f));
        Assert.That(arrow.Right.Y, Is.EqualTo(MathF.Sin(angle)).Within(0.03f));
    }

    [Test]
    public void OnlyShotsAfterAimingUseUpArrows()
    {
        var archer = stage.Add(Side.Left, setup => setup with { CurrentArrowhead = ArrowheadType.Fire });
        stage.Add(Side.Right);
        for (int shot = 1; shot <= 3; shot++)
        {
            archer.Body.TakeArrow();
            stage.Headless.Run(2);
            archer.Shoot(0.6f, 1, default);
            if (!archer.HasArrows(ArrowheadType.Fire)) break;
            archer.BeginAim();
            archer.Shoot(0.6f, 1, archer.Body.ArrowPosition);
            stage.Headless.Run(1.5);
            Assert.That((archer.CurrentArrowStack.GetAmount(), archer.CurrentArrowStack.Shots), Is.EqualTo((2 - shot, shot)));
        }

        Assert.That(archer.Body.ArrowFactory.CurrentArrow, Is.Null, "no fire arrow is left");
        archer.ChangeArrow(ArrowheadType.Empty);
        stage.Headless.Run(1.5);
        Assert.That(archer.Body.ArrowFactory.CurrentArrow?.ArrowType, Is.EqualTo(ArrowheadType.Empty));
    }

    /// <summary>
    /// Interrupts the archer in several ways while they are changing arrows. Afterwards, the most recently selected arrow must be on the
    /// bow.
    /// </summary>
    [TestCase(0.1f, 0.1f)]
    [TestCase(0.5f, 0.2f)]
    [TestCase(1.2f, 0.3f)]
    public void TheSelectedArrowAlwaysEndsUpOnTheBow(float changeDelay, float dischargeDelay)
    {
        var archer = stage.Add(Side.Left, setup => setup with { ShieldSize = ShieldSize.Medium });
        archer.Body.DropShield();
        stage.Headless.Run(changeDelay);
        archer.ChangeArrow(ArrowheadType.Fire);
        stage.Headless.Run(dischargeDelay);
        archer.Interact(ElectroAction.Discharge);
        archer.ChangeArrow(ArrowheadType.Empty);
        archer.ChangeArrow(ArrowheadType.Fire);
        Assert.That(stage.Headless.RunUntil(() => archer.Body.IsReady && archer.Body.ArrowFactory.CurrentArrow?.ArrowType == ArrowheadType.Fire, timeout: 8));
        Assert.That((archer.Body.IsBowOnBack, archer.Body.Shield!.IsRaised), Is.EqualTo((false, false)));
    }

    [Test]
    public void TheBowMovesSmoothlyFromTheBackToTheHand()
    {
        var archer = stage.Add(Side.Left, setup => setup with { ShieldSize = ShieldSize.Medium });
        stage.Headless.Run(0.5);
        archer.Body.DropShield();

        var figure = archer.Body.Figure.Wispling;
        float longestStep = 0;
        while (!archer.Body.IsReady)
        {
            float previous = figure.BowOnBack;
            stage.Headless.Frames(1);
            longestStep = MathF.Max(longestStep, previous - figure.BowOnBack);
        }
        Assert.That((longestStep, figure.BowOnBack), Is.EqualTo((0.1f, 0f)).Within(0.05f));
    }

    [Test]
    public void AnArrowKnocksOffTheHatAndGlasses()
    {
        var archer = stage.Add(Side.Left, setup => setup with { Look = new(HatType.HatWizard, GlassesType.GlassesPilot, BeardType.NoBeard) });
        var (hat, glasses) = (archer.Body.Hat!, archer.Body.Glasses!);
        Assert.That(archer.Body.Figure.Wispling.Outfit.Hat, Is.Not.Null);
        hat.OnArrowHit(null!);
        Assert.That((hat.IsDropped, glasses.IsDropped, archer.Body.Figure.Wispling.Outfit.Hat), Is.EqualTo((true, true, (Look.Item?)null)));
        stage.Headless.Run(2);
        archer.Body.ReturnItemsToHead();
        Assert.That((hat.IsDropped, archer.Body.Figure.Wispling.Outfit.Hat?.Name), Is.EqualTo((false, "HatWizard")));
    }
}
