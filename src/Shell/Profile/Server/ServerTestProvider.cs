/*
 * Builds GET requests directly and form requests through Post, and hands both to Send, which
 * passes them to ServerCommunication. A request runs there as a routine, so these methods return
 * no result and the outcome appears only in the log. Without a valid base URL, the failure is
 * logged immediately.
 */
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Sends test requests to the profile service and logs the results. The game itself doesn't use this service.</summary>
public static class ServerTestProvider
{
    /// <summary>
    /// Escaping keeps the ID within one path segment: "a/b" becomes "a%2Fb". The request method and
    /// response type stay at their defaults, GET and JSON.
    /// </summary>
    public static void GetProfile(string id) =>
        Send("GetProfileById", new($"{ServerEndpoints.Profiles}/{Uri.EscapeDataString(id)}") { AuthorizationInclude = true });

    public static void PostProfile(string id) => Post("PostProfile", ServerEndpoints.Profiles, ("id", id));

    public static void PostProfileDevice(string id, string device) =>
        Post("PostProfileDevice", $"{ServerEndpoints.Profiles}/{Uri.EscapeDataString(id)}/devices", ("device", device));

    public static void GetPlayerData(string id) => Send("GetPlayerData", new($"{ServerEndpoints.Players}/{Uri.EscapeDataString(id)}")
    {
        ResponseDataType = ServerContentType.NONE,
        AuthorizationInclude = true,
    });

    public static void PostPlayerEvent(string id, string name) =>
        Post("PostPlayerEvent", $"{ServerEndpoints.Players}/{Uri.EscapeDataString(id)}/events", ("event", name));

    private static void Post(string operation, string url, (string Name, string Value) field)
    {
        var form = new WebForm();
        form.AddField(field.Name, field.Value);
        Send(operation, new(url)
        {
            RequestMethod = HttpMethod.POST,
            ResponseDataType = ServerContentType.NONE,
            AuthorizationInclude = true,
            FormData = form,
        });
    }

    /// <summary>
    /// Success needs a 2xx status and a body that is empty or readable as BaseServerDto, so a
    /// plain-text reply is logged as failed.
    /// </summary>
    private static void Send(string operation, ServerRequestParameters request) => ServerCommunication.I.Send<BaseServerDto>(request,
        _ => Log($"{operation}:: success"), error => Log($"{operation}:: failed. {error}"));

    private static void Log(string text) => GameLogger.Log($"{nameof(ServerTestProvider)}:: {text}", LogChannel.Server);
}
