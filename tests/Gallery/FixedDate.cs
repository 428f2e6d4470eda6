using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Gallery;

/// <summary>
/// Answers every web request with the same date. The game reads the time from websites, so pages with a calendar look the same every day.
/// </summary>
internal sealed class FixedDate(DateTime date) : HttpMessageHandler
{
    /// <summary>Time that the game gets to update its clock, in seconds.</summary>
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
