using System.Collections;
using Kelthorn.App;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Talks to the profile and flag server. Where none is named in the settings, every request ends in an error at once and nobody is asked.</summary>
public sealed class ServerCommunication : SingleScript<ServerCommunication>, IInitializableSystem, IServerLogger
{
    private const int MostBytes = 4 * 1024 * 1024;

    private static readonly HttpClient web = new() { MaxResponseContentBufferSize = MostBytes };

    public string SystemName => "ServerCommunication";

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.ServerCommunicationInitializing);
        this.LogServer($"{SystemName}: Rest client start!");
        ClientAuthenticationService.Authenticate();
        IsInitialized = true;
    }

    /// <summary>Asks, and calls one of the two when the answer is there.</summary>
    /// <param name="request">What is asked.</param>
    /// <param name="onSuccess">Gets the answer; nothing if it was empty.</param>
    /// <param name="onError">Gets what went wrong.</param>
    public void Send<T>(ServerRequestParameters request, Action<T?>? onSuccess = null, Action<string>? onError = null) where T : AbstractServerDto, new()
    {
        if (request.ToMessage() is { } message) StartRoutine(Exchange(message, request.ResponseDataType, onSuccess, onError));
        else onError?.Invoke("No server is configured.");
    }

    protected override void Construct() { }

    protected override void Dispose() => this.LogServer("Rest client shutdown!");

    private static IEnumerator Exchange<T>(HttpRequestMessage message, ServerContentType kind, Action<T?>? onSuccess, Action<string>? onError) where T : AbstractServerDto, new()
    {
        var asking = Ask<T>(message, kind);
        while (!asking.IsCompleted) yield return null;
        if (asking.IsCompletedSuccessfully)
        {
            onSuccess?.Invoke(asking.Result);
            yield break;
        }
        string error = asking.Exception?.InnerException?.Message ?? "The request was broken off.";
        GameLogger.LogWarning(error, LogChannel.Server);
        onError?.Invoke(error);
    }

    private static async Task<T?> Ask<T>(HttpRequestMessage message, ServerContentType kind) where T : AbstractServerDto, new()
    {
        using (message)
        {
            using var answer = await web.SendAsync(message);
            byte[] body = await answer.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync();
            if (kind != ServerContentType.IMAGE) return ServerJson.Read<T>(body);
            var record = new T();
            record.ParseData(body);
            return record;
        }
    }
}
