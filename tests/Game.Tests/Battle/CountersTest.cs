using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Tests.Battle;

public sealed class CountersTest
{
    private readonly List<string> errors = [];
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        errors.Clear();
        GameLogger.LogMessageReceived += RecordError;
    }

    [TearDown]
    public void TearDown()
    {
        GameLogger.LogMessageReceived -= RecordError;
        stage.Dispose();
    }

    private void RecordError(string _, string message, LogLevel level)
    {
        if (level == LogLevel.Error) errors.Add(message);
    }

    [Test]
    public void ADestroyedActorIsRemovedAndReported()
    {
        var actor = stage.Add<TestActor>();
        ActorsCounter.I.Add(actor);
        stage.Frame();
        Assert.That((ActorsCounter.I.Count, errors.Count), Is.EqualTo((1, 0)));
        actor.Object.Destroy();
        stage.Frames(2);
        Assert.That(ActorsCounter.I.Count, Is.Zero);
        Assert.That(errors.Single(), Does.Contain(nameof(TestActor)));
    }

    [Test]
    public void AnActorCanBeRemovedWithADelay()
    {
        var arrow = stage.Add<TestActor>();
        ActorsCounter.I.Add(arrow);
        ActorsCounter.I.Remove(arrow, delay: 0.5f);
        arrow.Object.Destroy();
        stage.Run(0.4);
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(1));
        stage.Run(0.2);
        Assert.That((ActorsCounter.I.Count, errors.Count), Is.EqualTo((0, 0)));
        ActorsCounter.I.Remove(arrow);
        Assert.That((ActorsCounter.I.Count, errors.Count), Is.EqualTo((0, 1)));
    }

    [Test]
    public void DestroyedObjectsGraduallyLoseTheirWeight()
    {
        var tracker = MovingObjectsAgregator.I;
        SceneObject left = new("left"), right = new("right");
        right.Position = new(10, 0, 0);
        tracker.AddObject(left.Transform);
        tracker.AddArrow(right.Transform);
        stage.Run(0.6);
        Assert.That(tracker.GetFramingInfo(), Is.EqualTo(new FramingInfo(new(5, 0, 0), new(5, 0, 0), 5, 2)));

        right.Destroy();
        stage.Run(0.6);
        Assert.That((tracker.GetNumOfObjects(), tracker.GetCenter(withoutMain: false).X), Is.EqualTo((2, 5f)));

        stage.Run(0.625);
        Assert.That(tracker.GetCenter(withoutMain: false).X, Is.EqualTo(10 / 3f).Within(0.15f));
        stage.Run(0.8);
        Assert.That(tracker.GetNumOfObjects(), Is.EqualTo(1));

        tracker.MarkDead(left.Transform);
        stage.Run(2);
        Assert.That(tracker.GetNumOfObjects(), Is.EqualTo(1), "the last object stays in view");
    }

    [Test]
    public void StepsBetweenTurnsRunInOrder()
    {
        List<string> calls = [];
        PostTurnStep.I.Run();
        Assert.That(PostTurnStep.I.IsRunning, Is.False, "without steps there is nothing to wait for");

        PostTurnStep.I.Add(new Step("once", calls, isOneShot: true));
        PostTurnStep.I.Add(new Step("always", calls, isOneShot: false));
        for (int turn = 0; turn < 2; turn++)
        {
            PostTurnStep.I.Run();
            Assert.That(stage.RunUntil(() => !PostTurnStep.I.IsRunning, timeout: 1));
        }
        Assert.That(calls, Is.EqualTo(new[] { "once", "once ends", "always", "always" }));
    }

    private sealed class TestActor : Component;

    /// <summary>A step between turns that lasts three frames and records its calls.</summary>
    private sealed class Step(string name, List<string> calls, bool isOneShot) : IPostTurnStep
    {
        private long end;

        public bool IsOneShot => isOneShot;

        public bool IsActing => Time.Frame < end;

        public void Begin()
        {
            calls.Add(name);
            end = Time.Frame + 3;
        }

        public void Dispose() => calls.Add(name + " ends");
    }
}
