using System.Collections;
using System.Numerics;

namespace Kelthorn.Engine.Tests;

/// <summary>Tests the rules for components that are listed in the remarks of <see cref="Component"/>.</summary>
public sealed class LifeCycleTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private sealed class Witness(List<string> heard, string name) : Component
    {
        public Func<string>? Look { get; init; }
        protected internal override void OnCreated() => heard.Add($"{name} created{Look?.Invoke()}");
        protected internal override void OnEnabled() => heard.Add($"{name} enabled");
        protected internal override void OnStarted() => heard.Add($"{name} started");
        protected internal override void OnFrame() => heard.Add($"{name} frame");
        protected internal override void OnDisabled() => heard.Add($"{name} disabled");
        protected internal override void OnDestroyed() => heard.Add($"{name} destroyed");
    }

    [Test]
    public void AllObjectsOfATemplateExistBeforeTheFirstIsToldSo()
    {
        List<string> heard = [];
        Templates.Build(() =>
        {
            var a = new SceneObject("a");
            var witness = new Witness(heard, "a")
            {
                Look = () => $", sees {a.GetInChildren<Witness>(inactiveToo: true)?.Name} and {a.Transform.Children.Count} child",
            };
            a.Add(witness);
            new SceneObject("b", a.Transform).Add(new Witness(heard, "b"));
            return a;
        });

        stage.Frame();
        Assert.That(heard, Is.EqualTo(new[]
        {
            "a created, sees a and 1 child", "b created", "a enabled", "b enabled", "a started", "b started", "a frame", "b frame",
        }));
    }

    [Test]
    public void InactiveObjectsHearNothingUntilTheyAreSwitchedOn()
    {
        List<string> heard = [];
        var parent = new SceneObject("parent");
        parent.SetActive(false);
        new SceneObject("child", parent.Transform).Add(new Witness(heard, "child"));
        stage.Frame();
        Assert.That(heard, Is.Empty);

        parent.SetActive(true);
        stage.Frame();
        parent.SetActive(false);
        stage.Frame();
        Assert.That(heard, Is.EqualTo(new[] { "child created", "child enabled", "child started", "child frame", "child disabled" }));
    }

    [Test]
    public void DestroyedObjectsGoAtTheEndOfTheFrameAndTestAsAbsent()
    {
        List<string> heard = [];
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent.Transform).Add(new Witness(heard, "child"));
        parent.Destroy();
        Assert.That(child.IsAlive());
        stage.Frame();
        Assert.That(child.IsAlive(), Is.False);
        Assert.That(parent.IsAlive(), Is.False);
        Assert.That(heard[^2..], Is.EqualTo(new[] { "child disabled", "child destroyed" }));
    }

    [Test]
    public void AnErrorEndsItsOwnCallOnly()
    {
        stage.AllowsFaults = true;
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
    public void ScenesReplaceEachOtherButForKeptObjects()
    {
        List<string> heard = [];
        stage.Stage.Scenes.Register("One", () => new SceneObject("one").Add(new Witness(heard, "one")));
        stage.Stage.Scenes.Register("Two", () => new SceneObject("two").Add(new Witness(heard, "two")));
        stage.Stage.Scenes.SceneLoaded += scene => heard.Add($"loaded {scene.Name}");
        var kept = new SceneObject("kept");
        kept.Keep();

        stage.Stage.Scenes.Load("One");
        stage.Frames(2);
        stage.Stage.Scenes.Load("Two");
        Assert.That(stage.Stage.Scenes.Active.Name, Is.EqualTo("One"));
        stage.Frame();

        Assert.That(kept.IsAlive());
        Assert.That(heard, Is.EqualTo(new[]
        {
            "one created", "one enabled", "loaded One", "one started", "one frame", "one frame",
            "one disabled", "one destroyed", "two created", "two enabled", "loaded Two",
        }));
    }

    [Test]
    public void WhatOutlivesScenesIsThereUntilTheyAreGone()
    {
        List<string> heard = [];
        var kept = new SceneObject("kept");
        kept.Add(new Witness(heard, "kept"));
        kept.Keep();
        new SceneObject("other").Add(new Witness(heard, "other"));
        stage.Dispose();
        Assert.That(heard[^4..], Is.EqualTo(new[] { "other disabled", "other destroyed", "kept disabled", "kept destroyed" }));
    }

    [Test]
    public void RoutinesWaitAsTheyAsk()
    {
        List<string> heard = [];
        var host = stage.Add<Host>();
        host.StartRoutine(Steps());
        Assert.That(heard, Is.EqualTo(new[] { "first" }), "the first step runs immediately");

        stage.Frame();
        Assert.That(heard[^1], Is.EqualTo("next frame"));
        stage.Run(0.4);
        Assert.That(heard[^1], Is.EqualTo("next frame"));
        stage.Run(0.2);
        Assert.That(heard[^2..], Is.EqualTo(new[] { "half a second", "inner" }));

        Time.Scale = 0;
        stage.Run(1);
        Assert.That(heard[^1], Is.EqualTo("real time"), "while game time stands still, only waits in real time continue");
        Time.Scale = 1;
        stage.Run(1.1);
        Assert.That(heard[^1], Is.EqualTo("end"));

        IEnumerator Steps()
        {
            heard.Add("first");
            yield return null;
            heard.Add("next frame");
            yield return Wait.Seconds(0.5f);
            heard.Add("half a second");
            yield return Inner();
            heard.Add("real time");
            yield return Wait.Seconds(1);
            heard.Add("end");
        }

        IEnumerator Inner()
        {
            heard.Add("inner");
            yield return Wait.RealSeconds(0.5f);
        }
    }

    [Test]
    public void RoutinesEndWithTheirObject()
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
        List<string> heard = [];
        var host = stage.Add<Host>();
        host.StartRoutine(Steps());
        Assert.That(heard, Is.EqualTo(new[] { "step", "end" }));

        IEnumerator Steps()
        {
            try
            {
                host.StopAllRoutines();
                heard.Add("step");
                yield return null;
            }
            finally { heard.Add("end"); }
        }
    }

    [TestCase(false)]
    [TestCase(true)]
    public void ARoutineThatStopsItselfInAnInnerStepEndsFromTheInsideOut(bool fails)
    {
        List<string> heard = [];
        var host = stage.Add<Host>();
        stage.AllowsFaults = fails;
        host.StartRoutine(Outer());
        Assert.That(heard, Is.EqualTo(new[] { "step", "inner end", "outer end" }));

        IEnumerator Outer()
        {
            try { yield return Inner(); }
            finally { heard.Add("outer end"); }
        }

        IEnumerator Inner()
        {
            try
            {
                host.StopAllRoutines();
                heard.Add("step");
                if (fails) throw new InvalidOperationException();
                yield return null;
            }
            finally { heard.Add("inner end"); }
        }
    }

    private sealed class Host : Component;

    [Test]
    public void FixedStepsKeepPaceWithGameTime()
    {
        int steps = 0;
        stage.Add(new Stepper(() => { steps++; Assert.That(Time.Delta, Is.EqualTo(0.02f)); }));
        stage.Run(2);
        Assert.That(steps, Is.EqualTo(100).Within(1));
        Time.Scale = 0;
        stage.Run(1);
        Assert.That(steps, Is.EqualTo(100).Within(1));
    }

    private sealed class Stepper(Action call) : Component
    {
        protected internal override void OnFixedStep() => call();
    }

    [Test]
    public void WhatMovesInFixedStepsIsSeenGliding()
    {
        var arrow = stage.Add<FixedStepInterpolation>().Transform;
        double expected = 0;
        bool flies = true;
        stage.Add(new Stepper(() =>
        {
            Assert.That(arrow.Position.X, Is.EqualTo(expected).Within(1e-4), "during a fixed step, the object has its exact position");
            if (flies) arrow.Position += new Vector3(0.02f, 0, 0);
            expected = arrow.Position.X;
        }));
        stage.Run(0.5);

        for (int i = 0; i < 30; i++)
        {
            float before = arrow.Position.X;
            stage.Frame();
            Assert.That(arrow.Position.X - before, Is.EqualTo(1 / 60f).Within(1e-4));
        }

        flies = false;
        arrow.Position = new(7, 0, 0);
        expected = 7;
        for (int i = 0; i < 5; i++)
        {
            stage.Frame();
            Assert.That(arrow.Position.X, Is.EqualTo(7));
        }
    }

    [Test]
    public void AnObjectThatIsCreatedInAFixedStepIsFirstSeenWhereItWasPut()
    {
        Transform? bird = null;
        stage.Add(new Stepper(() =>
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
}
