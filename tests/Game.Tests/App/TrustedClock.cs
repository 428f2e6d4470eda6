using Kelthorn.App;

namespace Kelthorn.Tests;

/// <summary>Sets the clock that the game trusts. It asks for it anew after each pause.</summary>
internal sealed class TrustedClock : IDisposable
{
    private readonly StartedGame game;
    private readonly FakeWeb web = new();

    public TrustedClock(StartedGame game, DateTime now)
    {
        this.game = game;
        SiteProbe.Web = new HttpMessageInvoker(web);
        SiteProbe.Sites = ["http://good/"];
        MoveTo(now);
    }

    /// <summary>And lets the game look at what begins anew.</summary>
    public void MoveTo(DateTime time)
    {
        web.Date = time.ToUniversalTime();
        game.Stage.Stage.NotifyInterruption(seconds: 0);
        Assert.That(game.Stage.RunUntil(() => (TimeManager.Now - time).Duration() < TimeSpan.FromSeconds(5), atMost: 5));
        for (int i = 0; i < 22; i++) game.Stage.Frame(0.1);              // a second for the season, and one for its quests
    }

    public void Dispose() => SiteProbe.Sites = [];
}
