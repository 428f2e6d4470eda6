using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Gallery;

/// <summary>Every site that the game asks for the time says the same: pictures of pages with a calendar are alike each day.</summary>
internal sealed class FixedDate(DateTime date) : HttpMessageHandler
{
    private const double UntilSet = 2.5;

    /// <summary>The clock is set anew after each pause of the game.</summary>
    public static void Set(HeadlessStage stage, DateTime date)
    {
        SiteProbe.Web = new HttpMessageInvoker(new FixedDate(date));
        SiteProbe.Sites = ["http://clock/"];
        stage.Stage.NotifyInterruption(seconds: 0);
        stage.Run(UntilSet);
    }

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
    {
        var answer = new HttpResponseMessage { Content = new StringContent("") };
        answer.Headers.Date = date.ToUniversalTime();
        return Task.FromResult(answer);
    }
}
