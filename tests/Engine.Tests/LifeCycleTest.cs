using System.Collections;
using System.Numerics;

namespace Kelthorn.Engine.Tests;

/// <summary>Tests the component lifecycle rules listed in the remarks on <see cref="Component"/>.</summary>
public sealed class LifeCycleTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private sealed class CallbackRecorder(List<string> events, string name) : Component
    {
        public Func<string>? GetDetails { get; init; }
        protected internal override void OnCreated() => events.Add($"{name} created{GetDetails?.Invoke()}");
        protected internal override void OnEnabled() => events.Add($"{name} enabled");
        protected internal override void OnStarted() => events.Add($"{name} started");
        protected internal override void OnFrame() => events.Add($"{name} frame");
        protected internal override void OnDisabled() => events.Add($"{name} disabled");
        protected internal override void OnDestroyed() => events.Add($"{name} destroyed");
    }

    [Test]
    public void AllObjectsOfATemplateExistBeforeTheFirstCallback()
    {
        List<string> events = [];
        Templates.Build(() =>
        {
            var a = new SceneObject("a");
            var recorder = new CallbackRecorder(events, "a")
            {
                GetDetails = () => $", sees {a.GetInChildren<CallbackRecorder>(includeInactive: true)?.Name} and {a.Transform.Children.Count} child",
            };
            a.Add(recorder);
            new SceneObject("b", a.Transform).Add(new CallbackRecorder(events, "b"));
            return a;
        });

        stage.Frame();
        Assert.That(events, Is.EqualTo(new[]
        {
            "a created, sees a and 1 child", "b created", "a enabled", "b enabled", "a started", "b started", "a frame", "b frame",
        }));
    }

    [Test]
    public void InactiveObjectsReceiveNoCallbacksUntilTheyAreActivated()
    {
        List<string> events = [];
        var parent = new SceneObject("parent");
        parent.SetActive(false);
        new SceneObject("child", parent.Transform).Add(new CallbackRecorder(events, "child"));
        stage.Frame();
        Assert.That(events, Is.Empty);

        parent.SetActive(true);
        stage.Frame();
        parent.SetActive(false);
        stage.Frame();
        Assert.That(events, Is.EqualTo(new[] { "child created", "child enabled", "child started", "child frame", "child disabled" }));
    }

    [Test]
    public void DestroyedObjectsAreRemovedAtTheEndOfTheFrame()
    {
        List<string> events = [];
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent.Transform).Add(new CallbackRecorder(events, "child"));
        parent.Destroy();
        Assert.That(child.IsAlive());
        stage.Frame();
        Assert.That(child.IsAlive(), Is.False);
        Assert.That(parent.IsAlive(), Is.False);
        Assert.That(events[^2..], Is.EqualTo(new[] { "child disabled", "child destroyed" }));
    }

    [Test]
    public void AnErrorInOneCallbackDoesNotAffectOthers()
    {
        stage.AllowsErrors = true;
        int calls = 0;
        stage.Add(new Caller(() => throw new InvalidOperationException("oh")));
        stage.Add(new Caller(() => calls++));
        stage.Frames(2);
        Assert.That(calls, Is.EqualTo(2));
        Assert.That(stage.Errors, Has.Count.EqualTo(2).And.All.Contains("Caller (Caller): oh"));
    }

    private sealed class Caller(Action call) : Component
    {
        protected internal override void OnFrame() => call();
    }

    [Test]
    public void ASceneChangeDestroysAllButPersistentObjects()
    {
        List<string> events = [];
        stage.Stage.Scenes.Register("One", () => new SceneObject("one").Add(new CallbackRecorder(events, "one")));
        stage.Stage.Scenes.Register("Two", () => new SceneObject("two").Add(new CallbackRecorder(events, "two")));
        stage.Stage.Scenes.SceneLoaded += scene => events.Add($"loaded {scene.Name}");
        var persistentObject = new SceneObject("kept");
        persistentObject.MakePersistent();

        stage.Stage.Scenes.Load("One");
        stage.Frames(2);
        stage.Stage.Scenes.Load("Two");
        Assert.That(stage.Stage.Scenes.Active.Name, Is.EqualTo("One"));
        stage.Frame();

        Assert.That(persistentObject.IsAlive());
        Assert.That(events, Is.EqualTo(new[]
        {
            "one created", "one enabled", "loaded One", "one started", "one frame", "one frame",
            "one disabled", "one destroyed", "two created", "two enabled", "loaded Two",
        }));
    }

    [Test]
    public void PersistentObjectsAreDestroyedLast()
    {
        List<string> events = [];
        var persistentObject = new SceneObject("kept");
        persistentObject.Add(new CallbackRecorder(events, "kept"));
        persistentObject.MakePersistent();
        new SceneObject("other").Add(new CallbackRecorder(events, "other"));
        stage.Dispose();
        Assert.That(events[^4..], Is.EqualTo(new[] { "other disabled", "other destroyed", "kept disabled", "kept destroyed" }));
    }

    [Test]
    public void RoutinesWaitForFramesAndTime()
    {
        List<string> events = [];
        var host = stage.Add<Host>();
        host.StartRoutine(Steps());
        Assert.That(events, Is.EqualTo(new[] { "first" }), "the first step runs immediately");

        stage.Frame();
        Assert.That(events[^1], Is.EqualTo("next frame"));
        stage.Run(0.4);
        Assert.That(events[^1], Is.EqualTo("next frame"));
        stage.Run(0.2);
        Assert.That(events[^2..], Is.EqualTo(new[] { "half a second", "inner" }));

        Time.Scale = 0;
        stage.Run(1);
        Assert.That(events[^1], Is.EqualTo("real time"), "while game time stands still, only waits in real time continue");
        Time.Scale = 1;
        stage.Run(1.1);
        Assert.That(events[^1], Is.EqualTo("end"));

        IEnumerator Steps()
        {
            events.Add("first");
            yield return null;
            events.Add("next frame");
            yield return Wait.Seconds(0.5f);
            events.Add("half a second");
            yield return Inner();
            events.Add("real time");
            yield return Wait.Seconds(1);
            events.Add("end");
        }

        IEnumerator Inner()
        {
            events.Add("inner");
            yield return Wait.RealSeconds(0.5f);
        }
    }

    [Test]
    public void DeactivatingAnObjectStopsItsRoutines()
    {
        int steps = 0;
        var host = stage.Add<Host>();
        var routine = host.StartRoutine(Count());
        stage.Frames(2);

        host.Object.SetActive(false);
        stage.Frames(2);
        host.Object.SetActive(true);
        stage.Frames(2);

        Assert.That(steps, Is.EqualTo(3));
        Assert.That(routine.IsRunning, Is.False);

        IEnumerator Count()
        {
            while (true) { steps++; yield return null; }
        }
    }

    [Test]
    public void ARoutineThatStopsItselfEndsOnce()
    {
        List<string> events = [];
        var host = stage.Add<Host>();
        host.StartRoutine(Steps());
        Assert.That(events, Is.EqualTo(new[] { "step", "end" }));

        IEnumerator Steps()
        {
            try
            {
                host.StopAllRoutines();
                events.Add("step");
                yield return null;
            }
            finally { events.Add("end"); }
        }
    }

    [TestCase(false)]
    [TestCase(true)]
    public void ANestedRoutineThatStopsItselfEndsBeforeTheOuterOne(bool fails)
    {
        List<string> events = [];
        var host = stage.Add<Host>();
        stage.AllowsErrors = fails;
        host.StartRoutine(Outer());
        Assert.That(events, Is.EqualTo(new[] { "step", "inner end", "outer end" }));

        IEnumerator Outer()
        {
            try { yield return Inner(); }
            finally { events.Add("outer end"); }
        }

        IEnumerator Inner()
        {
            try
            {
                host.StopAllRoutines();
                events.Add("step");
                if (fails) throw new InvalidOperationException();
                yield return null;
            }
            finally { events.Add("inner end"); }
        }
    }

    private sealed class Host : Component;

    [Test]
    public void FixedStepsKeepPaceWithGameTime()
    {
        int steps = 0;
        stage.Add(new FixedStepCaller(() => { steps++; Assert.That(Time.Delta, Is.EqualTo(0.02f)); }));
        stage.Run(2);
        Assert.That(steps, Is.EqualTo(100).Within(1));
        Time.Scale = 0;
        stage.Run(1);
        Assert.That(steps, Is.EqualTo(100).Within(1));
    }

    private sealed class FixedStepCaller(Action call) : Component
    {
        protected internal override void OnFixedStep() => call();
    }

    [Test]
    public void ObjectsThatMoveInFixedStepsAppearToMoveSmoothly()
    {
        var arrow = stage.Add<FixedStepInterpolation>().Transform;
        double expected = 0;
        bool isFlying = true;
        stage.Add(new FixedStepCaller(() =>
        {
            Assert.That(arrow.Position.X, Is.EqualTo(expected).Within(1e-4), "during a fixed step, the object has its exact position");
            if (isFlying) arrow.Position += new Vector3(0.02f, 0, 0);
            expected = arrow.Position.X;
        }));
        stage.Run(0.5);

        for (int i = 0; i < 30; i++)
        {
            float previousX = arrow.Position.X;
            stage.Frame();
            Assert.That(arrow.Position.X - previousX, Is.EqualTo(1 / 60f).Within(1e-4));
        }

        isFlying = false;
        arrow.Position = new(7, 0, 0);
        expected = 7;
        for (int i = 0; i < 5; i++)
        {
            stage.Frame();
            Assert.That(arrow.Position.X, Is.EqualTo(7));
        }
    }

    [Test]
    public void AnObjectCreatedInAFixedStepAppearsAtItsPosition()
    {
        Transform? bird = null;
        stage.Add(new FixedStepCaller(() =>
        {
            if (bird is not null) return;
            bird = new SceneObject("bird").Add(new FixedStepInterpolation()).Transform;
            bird.Position = new(7, 0, 0);
        }));

        for (int i = 0; i < 5; i++)
        {
            stage.Frame();
            if (bird is not null) Assert.That(bird.Position.X, Is.EqualTo(7));
        }
        Assert.That(bird, Is.Not.Null);
    }

    /// <summary>This happens to a fly, for example, when an arrow skewers it and carries it along.</summary>
    [Test]
    public void ObjectsStayInPlaceWhenTheyGetANewParentInAFixedStep()
    {
        var spot = new SceneObject("spot") { Position = new(5, 0, 0) };
        var fly = new SceneObject("fly", spot.Transform).Add(new FixedStepInterpolation()).Transform;
        fly.LocalPosition = new(2, 0, 0);
        stage.Frames(3);
        stage.Add(new FixedStepCaller(() => fly.SetParent(null)));

        for (int i = 0; i < 5; i++)
        {
            stage.Frame();
            Assert.That(fly.Position.X, Is.EqualTo(7));
        }
        Assert.That(fly.Parent, Is.Null);
    }
}
