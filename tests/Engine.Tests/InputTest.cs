using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class InputTest
{
    [Test]
    public void AClickWithinOneFrameIsSpreadOverTwoFrames()
    {
        using var stage = new HeadlessStage();
        var position = new Vector2(10, 20);
        stage.Frame(0.016, new InputEvent.MouseButton(0, true, position), new InputEvent.MouseButton(0, false, position));
        Assert.That(stage.Stage.Input.Touches, Is.EqualTo(new[] { new Touch(0, position, TouchPhase.Began, 0) }));
        stage.Frame();
        Assert.That(stage.Stage.Input.Touches.Single().Phase, Is.EqualTo(TouchPhase.Ended));
        stage.Frame();
        Assert.That(stage.Stage.Input.Touches, Is.Empty);
    }

    /// <summary>The mouse often keeps moving after the button is released, and the player may press the button again immediately.</summary>
    [Test]
    public void InputAfterAReleaseAppliesInTheNextFrame([Values] bool pressesAgain)
    {
        using var stage = new HeadlessStage();
        Vector2 from = new(10, 20), to = new(30, 40), nextPosition = new(50, 60);
        stage.Frame(0.016, new InputEvent.MouseButton(0, true, from));
        stage.Frame();
        InputEvent lastEvent = pressesAgain ? new InputEvent.MouseButton(0, true, nextPosition) : new InputEvent.PointerMoved(nextPosition);
        stage.Frame(0.016, new InputEvent.PointerMoved(to), new InputEvent.MouseButton(0, false, to), lastEvent);
        Assert.That(stage.Stage.Input.Touches.Single(), Is.EqualTo(new Touch(0, to, TouchPhase.Ended, 0.016f)));
        stage.Frame();
        Assert.That(stage.Stage.Input.Touches, Is.EqualTo(pressesAgain ? [new Touch(0, nextPosition, TouchPhase.Began, 0)] : Array.Empty<Touch>()));
    }

    /// <summary>At a low frame rate, a whole drag can happen within one frame.</summary>
    [Test]
    public void AQuickDragKeepsItsStartAndEnd()
    {
        using var stage = new HeadlessStage();
        Vector2 from = new(10, 20), to = new(30, 40);
        List<(Vector2, TouchPhase)> touchStates = [];
        stage.Frame(
            0.1f,
            new InputEvent.MouseButton(0, true, from),
            new InputEvent.PointerMoved(new(20, 30)),
            new InputEvent.PointerMoved(to),
            new InputEvent.MouseButton(0, false, to));
        for (; stage.Stage.Input.Touches.Count > 0; stage.Frame()) touchStates.Add((stage.Stage.Input.Touches[0].Position, stage.Stage.Input.Touches[0].Phase));
        Assert.That(touchStates, Is.EqualTo(new[] { (from, TouchPhase.Began), (to, TouchPhase.Moved), (to, TouchPhase.Ended) }));
    }

    /// <summary>At a low frame rate, the next tap often begins in the frame in which the previous finger is lifted.</summary>
    [Test]
    public void WithoutMultiTouchATapAfterAnotherStillCounts()
    {
        using var stage = new HeadlessStage();
        stage.Stage.Input.MultiTouch = false;
        stage.Frame(0.1, new InputEvent.Finger(1, TouchPhase.Began, default));
        stage.Frame(0.1, new InputEvent.Finger(1, TouchPhase.Ended, default), new InputEvent.Finger(2, TouchPhase.Began, default));
        stage.Frame();
        Assert.That(stage.Stage.Input.Touches.Select(static touch => touch.Id), Is.EqualTo(new[] { 2 }));
    }

    /// <summary>Some gamepad utilities make the system list a gamepad twice, so each press is reported twice.</summary>
    [Test]
    public void ADuplicateGamepadDoesNotBecomeTheActiveOne()
    {
        using var stage = new HeadlessStage();
        var input = stage.Stage.Input;
        stage.Frame(0.016, new InputEvent.PadButton(1, 0, true));
        stage.Frame(0.016, new InputEvent.PadButton(2, 0, true));
        Assert.That(input.ActivePad, Is.EqualTo(1));

        stage.Frame(0.2, new InputEvent.PadButton(1, 0, false), new InputEvent.PadButton(2, 0, false));
        stage.Frame(0.016, new InputEvent.PadButton(2, 0, true));
        Assert.That(input.ActivePad, Is.EqualTo(2), "the player has really switched to the second gamepad");
    }
}
