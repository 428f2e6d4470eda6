using System.Collections;
using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Sends requests to websites to check the internet connection and to get the current time.</summary>
internal static class SiteProbe
{
    /// <summary>How long to wait for a website to respond, in seconds.</summary>
    public const int Timeout = 10;

    /// <summary>Addresses of the websites, in the order they are tried.</summary>
    public static IReadOnlyList<string> Sites { get; set; } = [];

    /// <summary>HTTP client that sends the requests. Tests can replace it.</summary>
    public static HttpMessageInvoker Client { get => field ??= new HttpClient(); set; }

    /// <summary>Sends a request to a website and waits until it responds or the <see cref="Timeout"/> has passed.</summary>
    /// <param name="site">Address of the website.</param>
    /// <param name="onResponse">Called with the response if the request succeeds.</param>
    public static IEnumerator SendRequest(string site, Action<HttpResponseMessage> onResponse)
    {
        var cancel = new CancellationTokenSource();
        var request = Get(site, cancel.Token);
        try
        {
            double deadline = Time.UnscaledNow + Timeout;
            while (!request.IsCompleted && Time.UnscaledNow < deadline) yield return null;

            if (request is { IsCompletedSuccessfully: true, Result.IsSuccessStatusCode: true })
                onResponse(request.Result);
        }
        finally
        {
            cancel.Cancel();
            request.ContinueWith(
                static task =>
                {
                    if (task.IsCompletedSuccessfully) task.Result.Dispose();
                    else _ = task.Exception;                // marks the exception as observed
                },
                TaskScheduler.Default);
        }
        yield return null;
    }

    private static async Task<HttpResponseMessage> Get(string site, CancellationToken cancel)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, site);
        return await Client.SendAsync(request, cancel);
    }
}
