using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Kelthorn.Tests.Profile;

/// <summary>A web server on this machine that sends prepared responses and records all requests.</summary>
internal sealed class LocalServer : IDisposable
{
    private readonly HttpListener listener = new();

    public LocalServer()
    {
        // Let the system choose a free port.
        using var portFinder = new TcpListener(IPAddress.Loopback, 0);
        portFinder.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)portFinder.LocalEndpoint).Port}";
        portFinder.Stop();

        listener.Prefixes.Add($"{Address}/");
        listener.Start();
        _ = Serve();
    }

    public string Address { get; }

    /// <summary>Prepared response bodies, keyed by path. Requests for any other path fail with status 404.</summary>
    public Dictionary<string, byte[]> Responses { get; } = [];

    public List<Request> Requests { get; } = [];

    /// <summary>Sets the response to all requests for a path.</summary>
    public void SetResponse(string path, string body) => Responses[path] = Encoding.UTF8.GetBytes(body);

    public void Dispose() => listener.Close();

    private async Task Serve()
    {
        while (listener.IsListening)
        {
            HttpListenerContext context;
            try { context = await listener.GetContextAsync(); }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { return; }

            using var body = new StreamReader(context.Request.InputStream, Encoding.Latin1);
            var request = context.Request;
            Requests.Add(new(request.HttpMethod, request.RawUrl!, request.ContentType, request.Headers["Authorization"], await body.ReadToEndAsync()));

            bool isKnown = Responses.TryGetValue(request.Url!.AbsolutePath, out byte[]? responseBody);
            context.Response.StatusCode = isKnown ? 200 : 404;
            await context.Response.OutputStream.WriteAsync(responseBody ?? []);
            context.Response.Close();
        }
    }

    internal sealed record Request(string Method, string Url, string? ContentType, string? Authorization, string Body);
}
