using Kelthorn.Engine;

namespace Kelthorn.Desktop.Tests;

public sealed class WindowLifecycleTest : IApplication
{
    private HeadlessStage stage = null!;
    private WindowLifecycle lifecycle = null!;
    private TaskCompletionSource saveCompletion = null!;
    private int saveCount;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        lifecycle = new WindowLifecycle(stage.Stage, this, start: 100);
        (saveCompletion, saveCount) = (new(), 0);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    public bool IsFirstPageShown => true;

    public void Start() { }

    public void Mix(Span<float> samples) { }

    public Task Save()
    {
        saveCount++;
        return saveCompletion.Task;
    }

    private sealed class PauseRecorder(List<string> events) : Component
    {
        protected override void OnPauseChanged(bool paused) => events.Add($"{(paused ? "paused" : "resumed")} at {Time.UnscaledNow:F0}");
    }

    [Test]
    public void OnlyALongGapBetweenFramesIsAPause()
    {
        List<string> events = [];
        stage.Add(new PauseRecorder(events));
        Assert.That(lifecycle.BeginFrame(104.9), Is.EqualTo(4.9).Within(1e-6), "a long loading time isn't a pause");
        lifecycle.Minimise();
        Assert.That(events, Is.Empty);
        Assert.That(lifecycle.BeginFrame(204.9), Is.LessThan(0.1), "the game doesn't catch up on the missed time");
        Assert.That(events, Is.EqualTo(new[] { "paused at 0", "resumed at 100" }));
    }

    [Test]
    public void ClosingRepeatedlySavesOnceAndWaitsForIt()
    {
        lifecycle.Close();
        lifecycle.BeginFrame(101);
        lifecycle.Close();
        stage.Stage.Platform.Quit();
        lifecycle.BeginFrame(102);
        Assert.That((lifecycle.IsOver, saveCount), Is.EqualTo((false, 1)));
        saveCompletion.SetResult();
        lifecycle.BeginFrame(103);
        Assert.That(lifecycle.IsOver);
    }

    [Test]
    public void ClosingRightAfterAPauseStillWaitsForTheSave()
    {
        lifecycle.Close();
        lifecycle.BeginFrame(200);
        Assert.That(lifecycle.IsOver, Is.False);
    }

    [Test]
    public void SigningOutWaitsForTheSave()
    {
        Task.Delay(200).ContinueWith(_ => saveCompletion.SetResult());
        lifecycle.CloseAndWait();
        Assert.That((saveCompletion.Task.IsCompleted, saveCount), Is.EqualTo((true, 1)));
    }

    [Test]
    public void AFailedOrHangingSaveIsReportedAndTheGameStillCloses([Values] bool hangs)
    {
        lifecycle.Close();
        if (!hangs) saveCompletion.SetException(new IOException("Disk full"));
        for (double now = 101; now < 112 && !lifecycle.IsOver; now++) lifecycle.BeginFrame(now);
        Assert.That(lifecycle.IsOver);
        Assert.That(stage.Errors, Has.Count.EqualTo(1));
    }
}
