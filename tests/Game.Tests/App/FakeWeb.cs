using System.Net;

namespace Kelthorn.Tests;

/// <summary>
/// Answers HTTP requests without a network. Requests to the host "fails" throw an exception, "silent" never responds, "refuses" returns an
/// error status, and "undated" omits the date. All other hosts return <see cref="Date"/>.
/// </summary>
internal sealed class FakeWeb : HttpMessageHandler
{
    public static readonly DateTime FirstDate = new(2031, 5, 6, 7, 8, 9, DateTimeKind.Utc);

    /// <summary>Host names of all requests so far.</summary>
    public List<string> RequestedHosts { get; } = [];

    /// <summary>Date in the response headers.</summary>
    public DateTime Date { get; set; } = FirstDate;

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        string host = request.RequestUri!.Host;
        RequestedHosts.Add(host);
        if (host == "fails") throw new HttpRequestException("No such host.");
        if (host == "silent") await Task.Delay(Timeout.Infinite, cancellationToken);

        var response = new HttpResponseMessage(host == "refuses" ? HttpStatusCode.Forbidden : HttpStatusCode.OK);
        if (host != "undated") response.Headers.Date = Date;
        return response;
    }
}
