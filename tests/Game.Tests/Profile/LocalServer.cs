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
        using var free = new TcpListener(IPAddress.Loopback, 0);
        free.Start();
        Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}";
        free.Stop();

        listener.Prefixes.Add($"{Address}/");
        listener.Start();
        _ = Serve();
    }

    public string Address { get; }

    /// <summary>Prepared response bodies, keyed by path. Requests for any other path fail with status 404.</summary>
    public Dictionary<string, byte[]> Answers { get; } = [];

    public List<Request> Requests { get; } = [];

    /// <summary>Sets the response to all requests for a path.</summary>
    public void Answer(string path, string body) => Answers[path] = Encoding.UTF8.GetBytes(body);

    public void Dispose() => listener.Close();

    private async Task Serve()
    {
        while (listener.IsListening)
        {
            HttpListenerContext asked;
            try { asked = await listener.GetContextAsync(); }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { return; }

            using var body = new StreamReader(asked.Request.InputStream, Encoding.Latin1);
            var request = asked.Request;
            Requests.Add(new(request.HttpMethod, request.RawUrl!, request.ContentType, request.Headers["Authorization"], await body.ReadToEndAsync()));

            bool isKnown = Answers.TryGetValue(request.Url!.AbsolutePath, out byte[]? answer);
            asked.Response.StatusCode = isKnown ? 200 : 404;
            await asked.Response.OutputStream.WriteAsync(answer ?? []);
            asked.Response.Close();
        }
    }

    internal sealed record Request(string Method, string Url, string? ContentType, string? Authorization, string Body);
}
