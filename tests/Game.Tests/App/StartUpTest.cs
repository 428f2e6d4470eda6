using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Tests;

public class StartUpTest
{
    private HeadlessStage stage = null!;
    private readonly List<string> calls = [];
    private readonly List<float> progress = [];

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        calls.Clear();
        progress.Clear();
        stage.Add<SystemInitializationWatcher>();
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    [Test]
    public void TheQueueOnlyWaitsForSystemsThatAreMarkedForIt()
    {
        var quick = CreateSystem("quick", ready: true);
        var slow = CreateSystem("slow");
        var awaited = CreateSystem("awaited");
        var last = CreateSystem("last", ready: true);
        RunQueue((quick, true), (slow, false), (awaited, true), (last, true));

        Assert.That(calls, Is.EqualTo(["quick", "slow", "awaited"]), "these systems start immediately");
        stage.Run(5);
        Assert.That(calls, Has.Count.EqualTo(3));
        awaited.IsInitialized = true;
        stage.Frames(1);
        Assert.That(calls, Is.EqualTo(["quick", "slow", "awaited", "last", "end"]));
        Assert.That(progress, Is.EqualTo([0.2f, 0.4f, 0.6f, 0.8f]).Within(0.001f));
    }

    [Test]
    public void TheWatcherWaitsForAllSystems()
    {
        bool allReady = false;
        var watcher = SystemInitializationWatcher.Instance!;
        watcher.AllSystemsReady += () => allReady = true;
        var slow = CreateSystem("slow");
        RunQueue((slow, false));
        watcher.StartWatch();

        stage.Stage.Scenes.Register("next", () => { });
        stage.Stage.Scenes.Load("next");
        stage.Run(1);
        Assert.That(allReady, Is.False);
        slow.IsInitialized = true;
        stage.Run(0.3);
        Assert.That(allReady);
        Assert.That(SystemInitializationWatcher.Instance, Is.Null);
    }

    private void RunQueue(params (FakeSystem System, bool Wait)[] systems)
    {
        var queue = new InitializationQueue(progress.Add);
        foreach (var (system, wait) in systems) queue.Add(system, wait);
        queue.Add(() => calls.Add("end"));
        queue.Run();
    }

    private FakeSystem CreateSystem(string name, bool ready = false) => new(name, calls) { IsInitialized = ready };

    private sealed class FakeSystem(string name, List<string> calls) : IInitializableSystem
    {
        public string SystemName => name;

        public bool IsInitialized { get; set; }

        public void Initialize() => calls.Add(name);
    }
}
