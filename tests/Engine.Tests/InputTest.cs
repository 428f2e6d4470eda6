using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class InputTest
{
    [Test]
    public void AClickWithinOneFrameIsATouchOfTwoFrames()
    {
        using var stage = new HeadlessStage();
        var at = new Vector2(10, 20);
        stage.Frame(0.016, new InputEvent.MouseButton(0, true, at), new InputEvent.MouseButton(0, false, at));
        Assert.That(stage.Stage.Input.Touches, Is.EqualTo(new[] { new Touch(0, at, TouchPhase.Began, 0) }));
        stage.Frame();
        Assert.That(stage.Stage.Input.Touches.Single().Phase, Is.EqualTo(TouchPhase.Ended));
        stage.Frame();
        Assert.That(stage.Stage.Input.Touches, Is.Empty);
    }
}
