using Kelthorn.Engine;

namespace Kelthorn.Desktop.Tests;

public sealed class LifetimeTest : IApplication
{
    private HeadlessStage stage = null!;
    private WindowLifecycle lifetime = null!;
    private TaskCompletionSource saving = null!;
    private int saves;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        lifetime = new WindowLifecycle(stage.Stage, this, start: 100);
        (saving, saves) = (new(), 0);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    public bool IsFirstPageShown => true;

    public void Start() { }

    public void Mix(Span<float> samples) { }

    public Task Save()
    {
        saves++;
        return saving.Task;
    }

    private sealed class Witness(List<string> heard) : Component
    {
        protected override void OnPauseChanged(bool paused) => heard.Add($"{(paused ? "paused" : "resumed")} at {Time.UnscaledNow:F0}");
    }

    [Test]
    public void OnlyFramesThatStoodStillAreAPause()
    {
        List<string> heard = [];
        stage.Add(new Witness(heard));
        Assert.That(lifetime.Pass(104.9), Is.EqualTo(4.9).Within(1e-6), "a long loading time isn't a pause");
        lifetime.Minimise();
        Assert.That(heard, Is.Empty);
        Assert.That(lifetime.Pass(204.9), Is.LessThan(0.1), "the game doesn't catch up on the missed time");
        Assert.That(heard, Is.EqualTo(new[] { "paused at 0", "resumed at 100" }));
    }

    [Test]
    public void ClosingWaitsForTheSaveHoweverOftenItIsAskedFor()
    {
        lifetime.Close();
        lifetime.Pass(101);
        lifetime.Close();
        stage.Stage.Platform.Quit();
        lifetime.Pass(102);
        Assert.That((lifetime.IsOver, saves), Is.EqualTo((false, 1)));
        saving.SetResult();
        lifetime.Pass(103);
        Assert.That(lifetime.IsOver);
    }

    [Test]
    public void SigningOutReturnsOnlyWhenAllIsSaved()
    {
        Task.Delay(200).ContinueWith(_ => saving.SetResult());
        lifetime.CloseAtOnce();
        Assert.That((saving.Task.IsCompleted, saves), Is.EqualTo((true, 1)));
    }

    [Test]
    public void ASaveThatFailsOrHangsIsReportedAndHoldsNobodyUp([Values] bool hangs)
    {
        lifetime.Close();
        if (!hangs) saving.SetException(new IOException("Disk full"));
        for (double now = 101; now < 112 && !lifetime.IsOver; now++) lifetime.Pass(now);
        Assert.That(lifetime.IsOver);
        Assert.That(stage.Errors, Has.Count.EqualTo(1));
    }
}
