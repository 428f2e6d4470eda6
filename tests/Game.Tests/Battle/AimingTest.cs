using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Tests.Battle;

public sealed class AimingTest
{
    private const int StickX = 0, StickY = 1, Trigger = 5;

    private PlayedDuel duel = null!;

    private static bool HasShot => TurnController.I.IsWaitingForActors;

    [SetUp]
    public void SetUp() => duel = new PlayedDuel();

    [TearDown]
    public void TearDown() => duel.Dispose();

    [Test]
    public void TheBowFollowsTheMouseWithinOneFrame()
    {
        var archer = duel.Shooter;
        duel.PressMouse(PlayedDuel.DragStart);
        float initialPull = archer.Body.Figure.Motion.Pull;
        duel.MoveMouse(PlayedDuel.DragStart - new Vector2(300, 100));
        Assert.That(archer.IsAiming);
        Assert.That(archer.AimPower, Is.EqualTo(316f / 324).Within(0.01f));
        Assert.That(archer.Body.Figure.Motion.Pull, Is.GreaterThan(initialPull));
    }

    [Test]
    public void ReleasingTheMouseShootsAndPassesTheTurn()
    {
        var archer = duel.Shooter;
        duel.Drag(new(-320, -100));
        Assert.That((HasShot, archer.Body.ArrowFactory.CurrentArrow, duel.Panel.AreArrowsShown), Is.EqualTo((true, (ArrowController?)null, false)));
        duel.AwaitShooter(Side.Right);
        duel.Drag(new(320, -100));
        Assert.That(HasShot);
    }

    /// <summary>
    /// The first drag is too short to start aiming. The second doesn't draw the bow far enough. The third reaches the edge of the screen.
    /// </summary>
    [TestCase(-20, 0)]
    [TestCase(-45, -10)]
    [TestCase(-899, 0)]
    public void AShortOrInterruptedDragDoesNotShoot(int x, int y)
    {
        duel.Drag(new(x, y));
        Assert.That((HasShot, duel.Shooter.IsAiming, duel.Panel.AreArrowsShown), Is.EqualTo((false, false, true)));
        duel.Drag(new(-320, -100));
        Assert.That(HasShot, "the next drag shoots");
    }

    [Test]
    public void OnlyTheFirstFingerAimsAndShoots()
    {
        var end = PlayedDuel.DragStart - new Vector2(300, 100);
        MoveFinger(1, TouchPhase.Began, PlayedDuel.DragStart);
        MoveFinger(1, TouchPhase.Moved, end);
        MoveFinger(2, TouchPhase.Began, new(1200, 800));
        MoveFinger(1, TouchPhase.Ended, end);
        Assert.That(HasShot);
        duel.AwaitShooter(Side.Right);
        Assert.That(duel.Shooter.IsAiming, Is.False, "the second finger is still down");

        void MoveFinger(int id, TouchPhase phase, Vector2 position) => duel.Stage.Frame(events: new InputEvent.Finger(id, phase, position));
    }

    [Test]
    public void APopupCancelsTheAim()
    {
        duel.PressMouse(PlayedDuel.DragStart);
        var end = PlayedDuel.DragStart - new Vector2(300, 100);
        duel.MoveMouse(end);
        duel.Press(KeyCode.Escape);
        duel.ReleaseMouse(end);
        Assert.That((HasShot, duel.Shooter.IsAiming), Is.EqualTo((false, false)));
        duel.Drag(new(-320, -100));
        Assert.That(HasShot, Is.False, "the popup is still open");
        duel.Press(KeyCode.Escape);
        duel.Drag(new(-320, -100));
        Assert.That(HasShot);
    }

    [Test]
    public void ResizingTheWindowCancelsTheAim()
    {
        duel.PressMouse(PlayedDuel.DragStart);
        var end = PlayedDuel.DragStart - new Vector2(300, 100);
        duel.MoveMouse(end);
        duel.Stage.Stage.Screen.Resize(1280, 720);
        duel.MoveMouse(end + Vector2.One);
        duel.ReleaseMouse(end);
        Assert.That((HasShot, duel.Shooter.IsAiming), Is.EqualTo((false, false)));
        duel.Drag(new(-320, -100));
        Assert.That(HasShot);
    }

    [Test]
    public void TheZoomKeyShowsTheWholeFieldAndReturnsToTheArcher()
    {
        float initialSize = RoundCamera.I.Size;
        duel.Press(KeyCode.E);
        duel.Stage.Run(0.5);
        Assert.That(RoundCamera.I.Size, Is.GreaterThan(initialSize * 1.5f));
        duel.Press(KeyCode.E);
        duel.Stage.Run(0.7);
        Assert.That((RoundCamera.I.Size, duel.Panel.AreArrowsShown), Is.EqualTo((initialSize, true)));
        duel.Press(KeyCode.E);
        duel.Panel.HideArrows();                            // the player's time is up
        duel.Stage.Frame();
        Assert.That(duel.Panel.Object.GetInChildren<ZoomBtn>(includeInactive: true)!.IsZoomed, Is.False);
    }

    /// <summary>An archer without a shield is ready before the camera has arrived. An arrow shot that early would be lost.</summary>
    [Test]
    public void ADragCanStartBeforeTheArrowIsReady([Values] bool hasShield)
    {
        var next = RoundController.I.GetArcher(Side.Right, 0).Body;
        if (!hasShield)
        {
            next.Shield!.Object.DestroyNow();
            next.PlaceBow(withShield: false);
        }
        duel.Drag(new(-320, -100));
        duel.PressMouse(PlayedDuel.DragStart);
        duel.MoveMouse(PlayedDuel.DragStart + new Vector2(320, -100));
        Assert.That(duel.Stage.RunUntil(() => duel.Shooter is { Side: Side.Right, IsAiming: true }));
        Assert.That((duel.Shooter.AimPower > 0.9f, TurnControllerSlave.I.IsSwitching), Is.EqualTo((true, false)));
    }

    /// <summary>The player is already dragging when their turn begins, but has to choose another arrow type first.</summary>
    [Test]
    public void AnEarlyDragDoesNotAimWithoutAnArrow()
    {
        var left = duel.Shooter;
        left.Body.Shield!.Object.Destroy();                 // an archer without a shield is ready before the HUD shows them
        duel.UseUpIceArrows();

        duel.PressMouse(PlayedDuel.DragStart);
        duel.MoveMouse(PlayedDuel.DragStart - new Vector2(320, 100));
        Assert.That(duel.Stage.RunUntil(() => left.IsAiming || (duel.Shooter == left && duel.Panel.AreArrowsShown)));
        Assert.That(left.IsAiming, Is.False);
    }

    [TestCase(0)]
    [TestCase(1)]
    public void AnyGamepadCanAimAndShoot(int pad)
    {
        duel.Drag(new(-320, -100));
        duel.AwaitShooter(Side.Right);

        duel.Stage.Run(0.5, new InputEvent.PadAxis(pad, StickX, -0.8f), new InputEvent.PadAxis(pad, StickY, -0.3f));
        Assert.That((duel.Shooter.IsAiming, duel.Shooter.AimBlend > 0.55f), Is.EqualTo((true, true)));
        PressShot();
        Assert.That(HasShot, Is.False, "the bow isn't drawn yet");
        duel.Stage.Run(0.2, new InputEvent.PadAxis(pad, Trigger, 1));
        PressShot();
        Assert.That(HasShot);

        void PressShot()
        {
            duel.Stage.Frame(events: new InputEvent.PadButton(pad, 2, true));
            duel.Stage.Frame(events: new InputEvent.PadButton(pad, 2, false));
        }
    }
}
