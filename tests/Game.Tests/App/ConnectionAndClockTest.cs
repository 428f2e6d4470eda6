/*
 * Tests how the game finds out whether it is online and what time it is, using a fake web in place
 * of real sites. SetUp builds a new headless stage and routes the probes to the fake, and each
 * test then sets the list of sites before it initializes a manager. Time passes only as the stage
 * runs, so timeouts and delays are checked by running just short of them and then past them. The
 * list of sites and the popup event are static, so TearDown has to reset them.
 */
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Tests;

/// <summary>Tests the connection check and the trusted clock, which gets the time from a website.</summary>
public class ConnectionAndClockTest
{
    private HeadlessStage stage = null!;
    private FakeWeb web = null!;
    private int popupCount;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        web = new FakeWeb();
        SiteProbe.Client = new HttpMessageInvoker(web);
        // NUnit by default runs all tests of a class on one instance, so the count would carry
        // over.
        popupCount = 0;
        OverlayPopupController.PopupShown += OnPopupShown;
        stage.Add<Localization>();
        GameTemplates.Register();
        UIManager.Create();
    }

    [TearDown]
    public void TearDown()
    {
        OverlayPopupController.PopupShown -= OnPopupShown;
        // An empty list makes the managers finish at once, which the tests that set no sites
        // depend on.
        NetwrokStateManager.ProbeSites = [];
        stage.Dispose();
    }

    [Test]
    public void TheGameIsConnectedAtOnceIfThereAreNoSites()
    {
        var network = stage.Add<NetwrokStateManager>();
        network.Initialize();
        Assert.That(network.IsInitialized && network.IsConnected && !network.IsWaitingForConnection);
        var time = stage.Add<TimeManager>();
        time.Initialize();
        Assert.That(time.IsInitialized);
        Assert.That(TimeManager.UtcNow, Is.EqualTo(DateTime.UtcNow).Within(TimeSpan.FromSeconds(5)));
        Assert.That(web.RequestedHosts, Is.Empty);
    }

    [Test]
    public void SitesAreTriedInOrderUntilOneResponds()
    {
        NetwrokStateManager.ProbeSites = ["http://fails/", "http://silent/", "http://good/", "http://spare/"];
        var network = stage.Add<NetwrokStateManager>();
        network.Initialize();

        // The silent site holds up the check until its timeout. One second before that the game
        // still waits, and one second after it the third site has answered and the fourth was
        // never asked.
        stage.Run(NetwrokStateManager.ProbeTimeout - 1);
        Assert.That(network.IsWaitingForConnection);
        stage.Run(2);
        Assert.That(network.IsConnected && network.IsInitialized);
        Assert.That(web.RequestedHosts, Is.EqualTo(["fails", "silent", "good"]));
    }

    [Test]
    public void TheNoInternetPopupAppearsOnce()
    {
        NetwrokStateManager.ProbeSites = ["http://fails/", "http://refuses/"];
        var network = stage.Add<NetwrokStateManager>();
        network.Initialize();
        stage.Run(1);
        Assert.That((popupCount, network.IsConnected, network.IsWaitingForConnection), Is.EqualTo((1, false, true)));

        NetwrokStateManager.ProbeSites = ["http://good/"];
        network.RetryCheck();
        // The retry does not take effect at once: it is still open after 0.5 s and done after 1.5
        // s. The popup count stays at 1 throughout.
        stage.Run(0.5);
        Assert.That(network.IsConnected, Is.False);
        stage.Run(1);
        Assert.That((popupCount, network.IsConnected), Is.EqualTo((1, true)));
    }

    [Test]
    public void TheTrustedClockKeepsRunningWhileGameTimeStandsStill()
    {
        NetwrokStateManager.ProbeSites = ["http://undated/", "http://good/"];
        var time = stage.Add<TimeManager>();
        time.Initialize();
        Assert.That(TimeManager.TimeSinceLaunch, Is.EqualTo(TimeSpan.Zero));
        stage.Run(0.1);
        Assert.That(TimeManager.UtcNow, Is.EqualTo(FakeWeb.FirstDate).Within(TimeSpan.FromSeconds(0.2)));

        Time.Scale = 0;
        stage.Run(60);
        Assert.That(TimeManager.UtcNow, Is.EqualTo(FakeWeb.FirstDate.AddSeconds(60)).Within(TimeSpan.FromSeconds(0.2)));

        // Nine hours differ clearly from the hour of the pause, so the clock can only match this
        // date if it was requested again.
        web.Date = FakeWeb.FirstDate.AddHours(9);
        stage.Stage.NotifyInterruption(seconds: 3600);
        stage.Run(0.1);
        Assert.That(TimeManager.UtcNow, Is.EqualTo(web.Date).Within(TimeSpan.FromSeconds(0.2)), "requested again after a pause");
    }

    [Test]
    public void CountdownsUseThePlayersLanguage()
    {
        var time = stage.Add<TimeManager>();
        time.Initialize();
        Assert.That(time.FormatDaysToSeconds(TimeSpan.FromSeconds(90)), Is.EqualTo("0d 0h 1m 30s"));
        Localization.I.SetLanguage(LangType.Ru);
        Assert.That(time.FormatDaysToMinutes(new TimeSpan(1, 2, 3, 4)), Is.EqualTo("1д 2ч 3м"));
    }

    [TestCase(-1)]
    [TestCase(3000, Description = "The last login is in the future because the device's clock was wrong.")]
    public void ADayOfPlayIsCountedOnce(int lastLoginOffset)
    {
        using var game = StartGame();
        // At noon, the few seconds that the test runs cannot cross midnight and add a second day.
        StartedGame.SetClockToNoon();
        var timeProfile = ProfileManager.Profile.TimeProfile;
        int days = timeProfile.daysPlayed;
        timeProfile.lastLogin = TimeManager.UtcNow.AddDays(lastLoginOffset);

        // The first reload counts the new day, and the second has to leave the count alone.
        for (int i = 0; i < 2; i++)
        {
            SceneLoader.ReloadStart();
            game.Stage.Run(3);
        }
        Assert.That(timeProfile.daysPlayed, Is.EqualTo(days + 1));
    }

    private StartedGame StartGame()
    {
        // TearDown disposes this same stage once more, so Dispose has to tolerate a second call.
        stage.Dispose();
        return new StartedGame();
    }

    private void OnPopupShown(OverlayPopupType type) => popupCount += type == OverlayPopupType.NoInternet ? 1 : 0;
}
