using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Tests.Battle;

public sealed class ArrowsBarTest
{
    private PlayedDuel duel = null!;
    private Archer left = null!;

    private ArrowsBar Bar => duel.Panel.Object.GetInChildren<ArrowsBar>()!;

    [SetUp]
    public void SetUp()
    {
        duel = new PlayedDuel();
        left = duel.Shooter;
    }

    [TearDown]
    public void TearDown() => duel.Dispose();

    [Test]
    public void TheFirstClickOpensTheBarAndTheNextSelectsAnArrow()
    {
        duel.Click(Bar.SelectedIconPosition);
        Assert.That(Bar.IsOpen);
        duel.Click(Bar.FirstIconPosition);
        Assert.That((left.CurrentArrowhead, Bar.IsOpen), Is.EqualTo((ArrowheadType.Ice, false)));
        duel.AwaitShooter(Side.Left);
        Assert.That(left.Body.ArrowFactory.CurrentArrow!.ArrowType, Is.EqualTo(ArrowheadType.Ice));
    }

    [Test]
    public void ADoubleClickCountsAsOneClick()
    {
        left.ChangeArrow(ArrowheadType.Ice);
        duel.AwaitShooter(Side.Left);
        DoubleClick(Canvas.ToPixels(Bar.SelectedIconPosition));
        Assert.That((left.CurrentArrowhead, Bar.IsOpen), Is.EqualTo((ArrowheadType.Ice, true)));
        DoubleClick(Canvas.CenterOf(duel.Panel.Zoom!.ButtonRect));
        Assert.That(duel.Panel.Zoom.IsZoomed);

        void DoubleClick(Vector2 at)
        {
            for (int i = 0; i < 2; i++) duel.Stage.Click(at, 0.25);
        }
    }

    [Test]
    public void TheBarCannotBeOpenedWhileItSlidesAway()
    {
        duel.Panel.HideArrows();
        duel.Click(Bar.SelectedIconPosition);
        Assert.That(Bar.IsOpen, Is.False);
    }

    [Test]
    public void KeysSelectArrowsOnlyWhileTheBarIsShown()
    {
        Choose();
        Assert.That(left.CurrentArrowhead, Is.EqualTo(ArrowheadType.Ice));
        duel.AwaitShooter(Side.Left);
        duel.Drag(new(-320, -100));
        Choose();
        Assert.That((left.CurrentArrowhead, left.CurrentArrowStack.GetAmount()), Is.EqualTo((ArrowheadType.Ice, 1)), "the archer has already shot");

        void Choose()
        {
            foreach (var key in (ReadOnlySpan<KeyCode>)[KeyCode.Tab, KeyCode.Right, KeyCode.Enter]) duel.Press(key);
        }
    }

    [Test]
    public void APlayerMustReplaceAnArrowTypeThatHasRunOut()
    {
        duel.UseUpIceArrows();
        Assert.That(duel.Stage.RunUntil(() => duel.Shooter == left && Bar is { IsShown: true, IsPinned: true }));

        duel.Stage.Run(1);
        float restingHeight = HeightOfCard();
        duel.PressMouse(PlayedDuel.DragStart);
        duel.MoveMouse(PlayedDuel.DragStart + new Vector2(-320, -100));
        AssertHopsOnce("with the mouse");
        duel.ReleaseMouse(PlayedDuel.DragStart + new Vector2(-320, -100));

        duel.Stage.Frame(events: [new InputEvent.PadAxis(0, 0, 1), new InputEvent.PadAxis(0, 5, 1)]);
        AssertHopsOnce("with a gamepad");

        duel.Stage.Frame(events: new InputEvent.PadAxis(0, 0, 0));
        duel.Stage.Frame(events: new InputEvent.Key(KeyCode.Space, true));
        AssertHopsOnce("with a key");
        duel.Stage.Frame(events: new InputEvent.Key(KeyCode.Space, false));

        duel.Press(KeyCode.E);
        duel.Press(KeyCode.E);
        Assert.That(Bar.IsPinned && Bar.IsOpen, "the bar is still open after the overview");

        duel.Stage.Run(0.5);
        duel.Click(Bar.FirstIconPosition);
        duel.AwaitShooter(Side.Left);
        duel.Drag(new(-320, -100));
        Assert.That(TurnController.I.IsWaitingForActors);

        float HeightOfCard() => Canvas.ToPixels(Bar.FirstIconPosition).Y;

        void AssertHopsOnce(string inputMethod)
        {
            Assert.That(duel.Stage.RunUntil(() => HeightOfCard() > restingHeight + 5, 1), $"the other arrow hops when the player tries to aim {inputMethod}");
            duel.Stage.Run(0.5);
            Assert.That(duel.Stage.RunUntil(() => HeightOfCard() > restingHeight + 5, 1), Is.False, "the other arrow hops only once per attempt");
            Assert.That((left.IsAiming, TurnController.I.IsWaitingForActors), Is.EqualTo((false, false)), inputMethod);
        }
    }

    /// <summary>
    /// The tooltip is requested during the player's turn, but appears on their next one. It appears only once, and closes as soon as they
    /// do something.
    /// </summary>
    [Test]
    public void TheZoomTooltipAppearsOnThePlayersNextTurn()
    {
        duel.Panel.RequestZoomTooltip();
        duel.Stage.Run(1);
        Assert.That(IsTold(), Is.False);

        duel.Drag(new(-320, -100));
        duel.AwaitShooter(Side.Right);
        duel.Drag(new(320, -100));
        duel.AwaitShooter(Side.Left);
        duel.Stage.Run(0.3);
        Assert.That(IsTold());

        duel.Press(KeyCode.E);
        duel.Press(KeyCode.E);
        duel.Stage.Run(1);
        Assert.That(IsTold(), Is.False);

        bool IsTold() => duel.Stage.Stage.FindAll<UITooltip>().Any();
    }

    [Test]
    public void TheZoomKeyHidesAndShowsTheBar()
    {
        duel.Press(KeyCode.E);
        Assert.That(Bar.IsShown, Is.False);
        duel.Press(KeyCode.E);
        Assert.That(Bar.IsShown);
    }

    [Test]
    public void ThePausePopupBlocksKeysAndMouse()
    {
        duel.Press(KeyCode.Escape);
        duel.Press(KeyCode.Tab);
        duel.Drag(new(-320, -100));
        Assert.That((Bar.IsOpen, TurnController.I.IsWaitingForActors), Is.EqualTo((false, false)));
        duel.Stage.Run(0.5);
        duel.Press(KeyCode.Escape);
        duel.Drag(new(-320, -100));
        Assert.That(TurnController.I.IsWaitingForActors);
    }

    [Test]
    public void AGamepadCanPauseAndResumeTheBattle()
    {
        const int start = 6, back = 1;
        duel.Stage.PressPad(start, 1);
        Assert.That(RoundUI.IsCovered);
        duel.Stage.PressPad(back, 1);
        Assert.That((RoundUI.IsCovered, Bar.IsOpen), Is.EqualTo((false, false)));
        duel.Stage.PressPad(back, 1);
        Assert.That(Bar.IsOpen);
    }
}
