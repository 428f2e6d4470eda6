using Kelthorn.App;
using Kelthorn.Battle;

namespace Kelthorn.Tests;

/// <summary>Tests how the game reacts to pauses, for example after the computer has been asleep.</summary>
public class PauseTest
{
    private StartedGame game = null!;

    [SetUp]
    public void SetUp() => game = new StartedGame();

    [TearDown]
    public void TearDown()
    {
        NetwrokStateManager.ProbeSites = [];
        game.Dispose();
    }

    [Test]
    public void SleepPausesTheGameButLosingFocusDoesNot()
    {
        var events = new List<string>();
        AppActiveHandler.I.Paused += () => events.Add("paused");
        AppActiveHandler.I.Resumed += () => events.Add("resumed");
        game.Stage.Stage.NotifyFocusChanged(false);
        game.Stage.Stage.NotifyFocusChanged(true);
        game.Stage.Stage.NotifyInterruption(100);
        Assert.That(events, Is.EqualTo(["paused", "resumed"]));
    }

    [TestCase(true, 21, true)]
    [TestCase(true, 20, false)]
    [TestCase(false, 1000, false)]
    public void ALongPauseRestartsTheGameIfThatIsEnabled(bool active, double seconds, bool isRestarted)
    {
        AddReload(active);
        game.Stage.Stage.NotifyInterruption(seconds);
        Assert.That(SceneLoader.CurrentScene == SceneId.SceneLoader, Is.EqualTo(isRestarted));
        game.Stage.Run(6);
        Assert.That((game.Scene, game.Application.IsFirstPageShown), Is.EqualTo(("Start", true)));
    }

    [Test]
    public void AnIgnoredPauseIsNotMeasuredFromAnEarlierOne()
    {
        var reload = AddReload(active: true);
        game.Stage.Stage.NotifyInterruption(5);
        game.Stage.Run(30);
        reload.IgnoreHotReload = true;
        game.Stage.Stage.NotifyPauseChanged(true);
        reload.IgnoreHotReload = false;
        game.Stage.Stage.NotifyPauseChanged(false);
        Assert.That(SceneLoader.CurrentScene, Is.EqualTo(SceneId.Start));
    }

    [Test]
    public void BattleTimeIsMeasuredWithAndWithoutPauses()
    {
        SiteProbe.Client = new HttpMessageInvoker(new FakeWeb());
        NetwrokStateManager.ProbeSites = ["http://silent/"]; // otherwise the device's clock is used, which doesn't follow simulated time
        using var tracker = new BattleTimeTracker();
        tracker.OnRoundStarted();
        game.Stage.Stage.NotifyInterruption(7);
        tracker.OnRoundStarted();
        game.Stage.Run(10);
        game.Stage.Stage.NotifyInterruption(60);
        game.Stage.Run(5);
        tracker.OnRoundEnded();
        Assert.That((tracker.LastBattleTime / 1000.0, tracker.LastBattleRealTime / 1000.0), Is.EqualTo((15.0, 75.0)).Within(0.1));
    }

    [TestCase("1.2.3_45", "1.2.3")]
    [TestCase("1.2.3", "1.2.3")]
    [TestCase("_1", "_1")]
    public void TheVersionSuffixAfterAnUnderscoreIsRemoved(string full, string expected) => Assert.That(AppState.WithoutSuffix(full), Is.EqualTo(expected));

    private HotReloadOnReturnToApp AddReload(bool active)
    {
        var reload = game.Stage.Add(new HotReloadOnReturnToApp { Active = active });
        reload.Object.MakePersistent();
        game.Stage.Frames(2);
        return reload;
    }
}
