using System.Net;

namespace Kelthorn.Tests;

/// <summary>Sites that behave as their names say; all others answer well.</summary>
internal sealed class FakeWeb : HttpMessageHandler
{
    public static readonly DateTime FirstDate = new(2031, 5, 6, 7, 8, 9, DateTimeKind.Utc);

    public List<string> Asked { get; } = [];

    public DateTime Date { get; set; } = FirstDate;

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        string site = request.RequestUri!.Host;
        Asked.Add(site);
        if (site == "fails") throw new HttpRequestException("No such host.");
        if (site == "silent") await Task.Delay(Timeout.Infinite, cancellationToken);
        var answer = new HttpResponseMessage(site == "refuses" ? HttpStatusCode.Forbidden : HttpStatusCode.OK);
        if (site != "undated") answer.Headers.Date = Date;
        return answer;
    }
}
