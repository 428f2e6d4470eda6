using System.Collections;
using Kelthorn.App;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Sends requests to the profile service and to the flag server, which stores the players' flag designs. Requests to a server without a
/// configured URL fail immediately.
/// </summary>
public sealed class ServerCommunication : SingleScript<ServerCommunication>, IInitializableSystem, IServerLogger
{
    private const int MaxResponseBytes = 4 * 1024 * 1024;

    private static readonly HttpClient web = new() { MaxResponseContentBufferSize = MaxResponseBytes };

    public string SystemName => "ServerCommunication";

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.ServerCommunicationInitializing);
        this.LogServer($"{SystemName}: Rest client start!");
        ClientAuthenticationService.Authenticate();
        IsInitialized = true;
    }

    /// <summary>Sends a request, and then calls one of the callbacks, depending on whether it succeeded.</summary>
    /// <param name="request">The request to send.</param>
    /// <param name="onSuccess">Called with the content of the response, or with null if it is empty.</param>
    /// <param name="onError">Called with an error message.</param>
    public void Send<T>(ServerRequestParameters request, Action<T?>? onSuccess = null, Action<string>? onError = null)
        where T : AbstractServerDto, new()
    {
        if (request.ToMessage() is { } message)
            StartRoutine(RunRequest(message, request.ResponseDataType, onSuccess, onError));
        else
            onError?.Invoke("No server is configured.");
    }

    protected override void Construct() { }

    protected override void Dispose() => this.LogServer("Rest client shutdown!");

    private static IEnumerator RunRequest<T>(HttpRequestMessage message, ServerContentType contentType, Action<T?>? onSuccess, Action<string>? onError)
        where T : AbstractServerDto, new()
    {
        var responseTask = SendAsync<T>(message, contentType);
        while (!responseTask.IsCompleted) yield return null;
        if (responseTask.IsCompletedSuccessfully)
        {
            onSuccess?.Invoke(responseTask.Result);
            yield break;
        }

        string error = responseTask.Exception?.InnerException?.Message ?? "The request timed out or was cancelled.";
        GameLogger.LogWarning(error, LogChannel.Server);
        onError?.Invoke(error);
    }

    private static async Task<T?> SendAsync<T>(HttpRequestMessage message, ServerContentType contentType) where T : AbstractServerDto, new()
    {
        using (message)
        {
            using var response = await web.SendAsync(message);
            byte[] body = await response.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync();

            if (contentType != ServerContentType.IMAGE) return ServerJson.Read<T>(body);
            var record = new T();
            record.ParseData(body);
            return record;
        }
    }
}
