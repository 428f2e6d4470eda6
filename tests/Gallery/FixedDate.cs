using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Gallery;

/// <summary>
/// Answers every web request with the same date. The game gets the current time from websites, so calendar pages look the same in every
/// screenshot.
/// </summary>
internal sealed class FixedDate(DateTime date) : HttpMessageHandler
{
    /// <summary>Game time to wait for the clock to update, in seconds.</summary>
    private const double UpdateSeconds = 2.5;

    /// <summary>Sets the game's clock to a local date and time.</summary>
    public static void Set(HeadlessStage stage, DateTime date)
    {
        SiteProbe.Client = new HttpMessageInvoker(new FixedDate(date));
        SiteProbe.Sites = ["http://clock/"];
        stage.Stage.NotifyInterruption(seconds: 0); // makes the game check the time again
        stage.Run(UpdateSeconds);
    }

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
    {
        var response = new HttpResponseMessage { Content = new StringContent("") };
        response.Headers.Date = date.ToUniversalTime();
        return Task.FromResult(response);
    }
}
