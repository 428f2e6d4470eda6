using Kelthorn.App;

namespace Kelthorn.Tests;

/// <summary>Sets the game's trusted clock, which normally gets its time from a website.</summary>
internal sealed class TrustedClock : IDisposable
{
    private readonly StartedGame game;
    private readonly FakeWeb web = new();

    public TrustedClock(StartedGame game, DateTime now)
    {
        this.game = game;
        SiteProbe.Client = new HttpMessageInvoker(web);
        SiteProbe.Sites = ["http://good/"];
        SetTime(now);
    }

    /// <summary>Sets the clock and runs the game until it has checked the battle pass season and the quests.</summary>
    public void SetTime(DateTime time)
    {
        web.Date = time.ToUniversalTime();
        game.Stage.Stage.NotifyInterruption(seconds: 0);
        Assert.That(game.Stage.RunUntil(() => (TimeManager.Now - time).Duration() < TimeSpan.FromSeconds(5), timeout: 5));
        for (int i = 0; i < 22; i++) game.Stage.Frame(0.1);  // up to a second for the season and another for the quests
    }

    public void Dispose() => SiteProbe.Sites = [];
}
