using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Tests.Battle;

public sealed class CameraTest
{
    /// <summary>Height above an archer's feet at which an arrow just clears the shield, in world units.</summary>
    private const float HeightAboveShield = 1.85f;

    private static readonly (int, int)[] screenSizes = [(1280, 720), (2560, 1080), (1600, 1200)];

    private PlayedDuel duel = null!;

    private static RoundCamera Rig => RoundCamera.I;

    private static Area VisibleArea => Rig.MainCam.GetVisibleArea();

    /// <summary>Position of the main camera, excluding camera shake.</summary>
    private static Vector3 CameraPosition => Rig.Shake.Transform.Parent!.Position;

    [SetUp]
    public void SetUp() => duel = new PlayedDuel();

    [TearDown]
    public void TearDown() => duel.Dispose();

    /// <summary>Covers low, high and short shots, with and against the wind, at different frame rates.</summary>
    [TestCase(0.6f, 1, 0, 60)]
    [TestCase(0.62f, 1, 3, 30)]
    [TestCase(0.75f, 1, 0, 144)]
    [TestCase(0.9f, 1, 5, 60)]
    [TestCase(0.97f, 1, -5, 60)]
    [TestCase(0.52f, 0.4f, 0, 60)]
    public void TheCameraFollowsAnArrowSmoothly(float aim, float pull, int wind, int framesPerSecond)
    {
        PlayTerms.ForceWind(MathF.Abs(wind), MathF.Sign(wind));
        var archer = duel.Shooter;
        archer.BeginAim();
        archer.PullAim(aim, pull);
        duel.Stage.Run(1);
        var arrow = archer.Body.ArrowFactory.CurrentArrow!;
        archer.Shoot(aim, pull, arrow.Transform.Position);

        double frame = 1.0 / framesPerSecond;
        var (lastPosition, lastVelocity) = (CameraPosition, Vector3.Zero);
        while (arrow.IsAlive() && Rig.PlayRect.ExpandedBy(-1).Contains(arrow.GetPosition2D()))
        {
            duel.Stage.Frame(frame);
            Assert.That(VisibleArea.Contains(arrow.GetPosition2D()), $"{arrow.GetPosition2D()} is not in {VisibleArea}");
            var velocity = (CameraPosition - lastPosition) / (float)frame;
            Assert.That(Vector3.Distance(velocity, lastVelocity), Is.LessThan(250 * frame), "change of the camera's velocity in one frame");
            (lastPosition, lastVelocity) = (CameraPosition, velocity);
        }
    }

    /// <summary>Checks every frame from the shot until the last arrow has landed.</summary>
    [TestCase(0.6f)]
    [TestCase(0.64f)]
    [TestCase(0.86f)]
    public void TheCameraFollowsTheMiddleArrowOfACluster(float aim)
    {
        duel.Dispose();
        duel = new PlayedDuel("Open", ArrowheadType.Cluster);

        PlayTerms.ForceWind(0, 1);
        var archer = duel.Shooter;
        archer.ChangeArrow(ArrowheadType.Cluster);
        Assert.That(duel.Stage.RunUntil(() => archer.Body.IsReady));
        archer.BeginAim();
        archer.PullAim(aim, 1);
        duel.Stage.Run(1);
        archer.Shoot(aim, 1, archer.Body.ArrowFactory.CurrentArrow!.Transform.Position);
        duel.Stage.Frame();

        var (lastPosition, lastVelocity) = (CameraPosition, Vector3.Zero);
        var followed = MissileCounter.I.GetFirstArrow()!;
        bool hasSplit = false;
        while (MissileCounter.I.GetArrows() is [_, ..] arrows)
        {
            if (arrows is [_, var middle, _]) (followed, hasSplit) = (middle, true);
            if (followed.IsAlive() && Rig.PlayRect.ExpandedBy(-1).Contains(followed.GetPosition2D()))
                Assert.That(VisibleArea.Contains(followed.GetPosition2D()), $"{followed.GetPosition2D()} is not in {VisibleArea}");

            duel.Stage.Frame();
            var velocity = (CameraPosition - lastPosition) * 60;
            Assert.That(Vector3.Distance(velocity, lastVelocity), Is.LessThan(250 / 60f), "change of the camera's velocity in one frame");
            (lastPosition, lastVelocity) = (CameraPosition, velocity);
        }
        Assert.That(hasSplit);
    }

    /// <summary>The camera must reach the archer before the arrow does, for both high and low shots.</summary>
    [TestCase(0.8f)]
    [TestCase(0.5f)]
    public void AnArcherIsFullyVisibleWhenHit(float minAim)
    {
        var (target, health) = (RoundController.I.GetCurrentTargetArcher(), RoundController.I.GetCurrentTargetArcher().Health.Current);
        ShootAt(target.Body.Position + new Vector2(0, HeightAboveShield), minAim);
        Assert.That(duel.Stage.RunUntil(() => target.Health.Current < health, 8));
        AssertFullyVisible(target);
    }

    /// <summary>The arrow falls past the archer, in front of or behind them. Its splash at the bottom must be visible, too.</summary>
    [TestCase(-3)]
    [TestCase(2.5f)]
    public void AnArcherStaysInViewAfterANarrowMiss(float offset)
    {
        var target = RoundController.I.GetCurrentTargetArcher();
        var arrow = ShootAt(target.Body.Position + new Vector2(offset, 0), minAim: 0.8f);
        Assert.That(duel.Stage.RunUntil(() => arrow.GetPosition2D().Y < target.Body.Position.Y, 8));
        float landingX = 0;
        for (int framesLeft = 30; framesLeft > 0; framesLeft -= arrow.IsAlive() ? 0 : 1)
        {
            if (arrow.IsAlive()) landingX = arrow.GetPosition2D().X;
            duel.Stage.Frame();
            AssertFullyVisible(target);
        }
        Assert.That(VisibleArea.Contains(new Vector2(landingX, Rig.PlayRect.Bottom + 0.5f)));
    }

    /// <summary>The archer's hat and the ground below their feet must be visible, too.</summary>
    [TestCaseSource(nameof(screenSizes))]
    public void TheShooterIsFullyVisibleBeforeAndWhileAiming((int Width, int Height) screen)
    {
        duel.Stage.Stage.Screen.Resize(screen.Width, screen.Height);
        duel.Stage.Run(0.5);
        var archer = duel.Shooter;
        var body = Area.Around(archer.Body.Position + new Vector2(0, 1.4f), new(1.6f, 3.2f));
        Assert.That(VisibleArea.Contains(body), $"{body} is not in {VisibleArea}");

        float initialWidth = VisibleArea.Width;
        archer.BeginAim();
        archer.PullAim(0.6f, 1);
        duel.Stage.Run(1.5);
        Assert.That(VisibleArea.Contains(body), $"{body} is not in {VisibleArea}");
        Assert.That(VisibleArea.Width, Is.GreaterThan(initialWidth * 1.5f));
        Assert.That(Rig.Size, Is.EqualTo(Rig.AimSize).Within(1e-3f));
    }

    [Test]
    public void TheViewStaysWithinThePlayArea()
    {
        Rig.Behavior.StopCurrentMode();
        foreach (var corner in new Vector2[] { new(-99, -99), new(99, 99) })
        {
            Rig.SetSizeAndPosition(corner, 4);
            Assert.That(Rig.PlayRect.ExpandedBy(1e-3f).Contains(Rig.ViewBounds));
        }

        Rig.SetPosition(float.NaN, 5);
        Assert.That(Rig.Position.X, Is.GreaterThan(5), "NaN leaves a coordinate unchanged");

        Rig.SetSize(40);
        Rig.SetPosition(0, 0);
        Assert.That(
            (Rig.ViewBounds.Left, Rig.ViewBounds.Bottom),
            Is.EqualTo((Rig.PlayRect.Left, Rig.PlayRect.Bottom)).Within(1e-3f),
            "a view that is too large is aligned with the bottom left corner");
    }

    /// <summary>
    /// A bird that hits the previous shooter must not pull the camera back. The next turn only begins when the camera has arrived.
    /// </summary>
    [Test]
    public void TheCameraAlwaysReachesTheNextShooter()
    {
        var previousShooter = duel.Shooter;
        TurnController.I.NextTurn();
        duel.Stage.Frames(3);
        Rig.Behavior.FocusArcher(previousShooter.Body);
        duel.AwaitShooter(Side.Right);
    }

    [Test]
    public void ALockedCameraIgnoresRequestsAndCallsWaitingActionsOnce()
    {
        var mode = Rig.Behavior.CurrentMode;
        Assert.That(mode, Is.Not.Null);
        int calls = 0;
        Rig.Behavior.WhenIdle(() => calls++);
        Rig.Behavior.IsLocked = true;
        Rig.Behavior.ZoomOut();
        Rig.Behavior.StopIfUnlocked();
        duel.Stage.Frames(2);
        Assert.That((Rig.Behavior.CurrentMode, calls), Is.EqualTo((mode, 0)));

        Rig.Behavior.StopCurrentMode();
        duel.Stage.Frames(3);
        Assert.That(calls, Is.EqualTo(1));
        Rig.Behavior.WhenIdle(() => calls++);
        Assert.That(calls, Is.EqualTo(2), "called immediately if no camera mode is running");
    }

    [Test]
    public void TheCameraDoesNotShakeDuringAPause()
    {
        Rig.Shake.ShakeContinuously(0.1f);
        duel.Press(KeyCode.Escape);
        var position = Rig.MainCam.Transform.Position;
        duel.Stage.Frame();
        Assert.That((RoundController.I.IsPaused, Rig.MainCam.Transform.Position), Is.EqualTo((true, position)));
    }

    /// <summary>After an electric shock, the view stays zoomed out, because the player will probably aim again.</summary>
    [Test]
    public void AShockDoesNotAffectTheViewInTheNextTurn()
    {
        float initialSize = Rig.Size;
        var shooter = duel.Shooter;
        shooter.BeginAim();
        shooter.Interact(ElectroAction.Discharge);
        duel.Stage.Run(1);
        Assert.That(Rig.Size, Is.GreaterThan(initialSize));

        TurnController.I.OnTurnTimeout(shooter.Location);
        TurnController.I.NextTurn();
        duel.AwaitShooter(Side.Right);
        duel.Drag(new(320, -100));
        duel.AwaitShooter(Side.Left);
        Assert.That(Rig.Size, Is.EqualTo(initialSize));
    }

    private static void AssertFullyVisible(Archer archer)
    {
        var body = Area.Around(archer.Body.Position + new Vector2(0, 1.1f), new(1, 2.2f));
        Assert.That(VisibleArea.Contains(body), $"{body} is not in {VisibleArea}");
    }

    /// <summary>Shoots at a target with a fully drawn bow and no wind.</summary>
    /// <param name="target">Target position, in world units.</param>
    /// <param name="minAim">Minimum aim direction: 0.5 is straight ahead, 1 is straight up.</param>
    private ArrowController ShootAt(Vector2 target, float minAim)
    {
        PlayTerms.ForceWind(0, 1);
        var shooter = duel.Shooter;
        float aim = FindAim(shooter, target, minAim);
        shooter.BeginAim();
        shooter.PullAim(aim, 1);
        duel.Stage.Run(1);
        var arrow = shooter.Body.ArrowFactory.CurrentArrow!;
        shooter.Shoot(aim, 1, arrow.Transform.Position);
        return arrow;
    }

    /// <summary>Returns the aim direction in which a shot at full draw comes closest to a target.</summary>
    /// <param name="shooter">The archer who shoots.</param>
    /// <param name="target">Target position, in world units.</param>
    /// <param name="minAim">Minimum aim direction: 0.5 is straight ahead, 1 is straight up.</param>
    private static float FindAim(Archer shooter, Vector2 target, float minAim)
    {
        var aimPoints = SettingsProvider.GetAimPoints().Points;
        float gravity = MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), shooter.Body.ArrowFactory.CurrentArrow!.GetAero().FlyFactor);
        float Miss(float aim) => Enumerable.Range(0, 500).Min(i => Vector2.Distance(
            target,
            shooter.Body.Position + aimPoints[(int)MathF.Round(aim * (aimPoints.Count - 1))]
                + MathUtils.GetTrajectoryOffset(shooter.Bow.ForceStat, i * 0.01f, (aim - 0.5f) * MathF.PI, gravity, wind: 0)));
        return Enumerable.Range(0, 300).Select(i => minAim + i * 0.0005f).MinBy(Miss);
    }
}
