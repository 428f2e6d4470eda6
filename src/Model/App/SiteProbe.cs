using System.Collections;
using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Asks a web site for a sign of life.</summary>
internal static class SiteProbe
{
    /// <summary>Seconds that one site has to answer.</summary>
    public const int Timeout = 10;

    /// <summary>Addresses, in the order in which they are asked.</summary>
    public static IReadOnlyList<string> Sites { get; set; } = [];

    /// <summary>Makes the connections; tests put their own here.</summary>
    public static HttpMessageInvoker Web { get => field ??= new HttpClient(); set; }

    /// <summary>Waits for an answer, but not longer than <see cref="Timeout"/>. Only a good answer is reported.</summary>
    public static IEnumerator Ask(string site, Action<HttpResponseMessage> onAnswer)
    {
        var cancel = new CancellationTokenSource();
        var asking = Get(site, cancel.Token);
        try
        {
            double patience = Time.UnscaledNow + Timeout;
            while (!asking.IsCompleted && Time.UnscaledNow < patience) yield return null;
            if (asking is { IsCompletedSuccessfully: true, Result.IsSuccessStatusCode: true }) onAnswer(asking.Result);
        }
        finally
        {
            cancel.Cancel();
            asking.ContinueWith(static t => { if (t.IsCompletedSuccessfully) t.Result.Dispose(); else _ = t.Exception; }, TaskScheduler.Default);
        }
        yield return null;
    }

    private static async Task<HttpResponseMessage> Get(string site, CancellationToken cancel)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, site);
        return await Web.SendAsync(request, cancel);
    }
}
