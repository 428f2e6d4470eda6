using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Tests.Battle;

public sealed class ArcherShieldTest
{
    private ArcherStage stage = null!;
    private Archer archer = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new ArcherStage();
        archer = stage.Add(Side.Right, setup => setup with { ShieldSize = ShieldSize.Medium });
        stage.Headless.Run(0.5);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    private static DamageData ArrowHit => new(0, 1, 1, 0, 40, DamageKind.ArrowRegular);

    private float Hit(float amount) => archer.Body.Shield!.DamageReceiver.TakeDamage(new(amount), ArrowHit, null, null);

    [Test]
    public void AShieldAbsorbsDamageUntilItBreaks()
    {
        Assert.That((Hit(20), archer.ShieldHealth.Current, archer.Health.Fraction), Is.EqualTo((20f, 10f, 1f)));
        Assert.That((Hit(40), archer.ShieldSize), Is.EqualTo((40f, ShieldSize.None)));
        Assert.That(Hit(5), Is.Zero, "a broken shield takes no damage");
        stage.Headless.Run(0.5);
        Assert.That(archer.Body.Shield, Is.Null);
        Assert.That(stage.Headless.RunUntil(() => archer.Body.IsReady, timeout: 3));
    }

    [Test]
    public void AShieldCanBeDroppedAndRaisedAgain()
    {
        var shield = archer.Body.Shield!;
        archer.Body.DropShield();
        Assert.That(stage.Headless.RunUntil(() => archer.Body.IsReady, timeout: 4));
        Assert.That((shield.IsRaised, archer.Body.IsBowOnBack, archer.Body.ArrowFactory.CurrentArrow is null), Is.EqualTo((false, false, false)));

        stage.Headless.Run(2);
        Assert.That(shield.Transform.Position.Y, Is.InRange(0.2f, 0.7f), "the shield lies on the ground");
        var shieldPosition = shield.Transform.Position.XY();
        var physics = stage.Headless.Stage.Physics;
        var start = shieldPosition with { X = shieldPosition.X - 5 };
        var end = shieldPosition with { X = shieldPosition.X + 5 };
        bool isShieldHit = physics.LineCast(start, end, GameLayers.HitBoxShieldHatMask, out var hit)
            && hit.Collider!.Object.Layer == GameLayers.Shield;
        Assert.That(isShieldHit, Is.False, "arrows fly past a dropped shield");

        shield.SetActive(true, false, 0);
        stage.Headless.Frames(2);
        Assert.That(Vector2.Distance(shield.Transform.Position.XY(), shieldPosition), Is.LessThan(0.5f), "the shield jumps into the hand");
        stage.Headless.Run(0.5);
        var hand = archer.Body.Stuff.ShieldPoint.Position;
        Assert.That((shield.IsRaised, archer.Body.IsBowOnBack), Is.EqualTo((true, true)));
        Assert.That(Vector3.Distance(shield.Transform.Position, hand), Is.LessThan(0.01f));
    }

    /// <summary>
    /// Plays all variants of the "drop" animation. In the fifth, the archer throws the shield back over their shoulder.
    /// </summary>
    [Test]
    public void EveryThrowHasItsFullForceAtAnyFrameRate([Range(1, 7)] int variant, [Values(20, 60)] int framesPerSecond)
    {
        const float force = 8;

        var shooter = stage.Add(Side.Left, setup => setup with { ShieldSize = ShieldSize.Medium });
        stage.Headless.Run(1);
        var shield = shooter.Body.Shield!;
        var motion = shooter.Body.Figure.Motion;
        motion.MiddleReached += _ => shield.SetActive(active: false, nextFrame: false, force);
        motion.Play("drop", variant);
        while (shield.IsRaised) stage.Headless.Frame(1.0 / framesPerSecond);
        int direction = variant == 5 ? -1 : 1;
        Assert.That(shield.Get<Body>()!.Velocity.X * direction, Is.GreaterThan(0.8f * force));
    }

    [Test]
    public void ADroppedShieldIsNotTurnedRound()
    {
        var shield = archer.Body.Shield!;
        var right = shield.Transform.Right;
        shield.SetActive(active: false, nextFrame: false, force: 0);
        Assert.That(Vector3.Distance(shield.Transform.Right, right), Is.LessThan(0.01f), "arrows stuck in the shield would jump to its other side");
    }

    [Test]
    public void ABrokenShieldFliesApartWithoutTurningRound()
    {
        var right = archer.Body.Shield!.Transform.Right;
        Hit(1000);
        var wreck = stage.Headless.Stage.Find<ShieldWreck>()!;
        Assert.That(Vector3.Distance(wreck.Transform.Right, right), Is.LessThan(0.01f));
        foreach (var piece in wreck.Object.GetAllInChildren<Body>())
        {
            float offset = piece.Get<BoxCollider>()!.Offset.X * right.X;
            Assert.That(MathF.Sign(piece.Velocity.X), Is.EqualTo(MathF.Sign(offset)), "pieces on the left fly to the left");
        }
    }

    [Test]
    public void ADeadArcherStaysDownAndIsNoLongerHit()
    {
        archer.DealDamage(1000, ArrowHit, BodyPart.Head, 0);
        Assert.That(stage.Headless.RunUntil(() => archer.Body.Keeper.IsIdle, timeout: 6));
        stage.Headless.Run(1);
        Assert.That(archer.Body.Shield!.IsRaised, Is.False, "the shield would hover over the body");
        float headHeight = archer.Body.Stuff.Head.Position.Y;
        float x = archer.Body.Position.X;
        for (float y = 0.05f; y < 3; y += 0.1f)
        {
            bool isHit = stage.Headless.Stage.Physics.LineCast(new(x - 5, y), new(x + 5, y), GameLayers.HitBoxShieldHatMask, out var hit);
            Assert.That(isHit, Is.False, $"an arrow would hit {hit.Collider?.Object.Path}");
        }
        Hit(5);                                             // explosions can still damage the shield
        stage.Headless.Run(1.5);
        Assert.That(archer.Body.Stuff.Head.Position.Y, Is.EqualTo(headHeight).Within(0.1f));
    }

    /// <summary>An arrow at belly height must hit the shield. At head height, it must hit the archer.</summary>
    [Test]
    public void AShieldCoversTheBodyButNotTheHead()
    {
        int mask = GameLayers.HitBoxGeometryObstacleBirdShieldMask;
        float x = archer.Body.Position.X;
        foreach (var (height, layer) in new[] { (1f, GameLayers.Shield), (1.75f, GameLayers.HitBox) })
        {
            Assert.That(stage.Headless.Stage.Physics.LineCast(new(x - 5, height), new(x + 5, height), mask, out var hit));
            Assert.That(hit.Collider!.Object.Layer, Is.EqualTo(layer), $"at a height of {height}");
        }
    }
}
