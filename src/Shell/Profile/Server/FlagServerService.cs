using System.Net;
using System.Text.Json.Serialization;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Players' flags on the flag server. Without a login only pictures can be had; all else is refused and calls nobody back.</summary>
public static class FlagServerService
{
    /// <summary>Goes with every query for flags; moderators have it.</summary>
    public static string? Secret { get => field ?? (ClientSettings.Current.ModerationSecret is { Length: > 0 } secret ? secret : null); set; }

    /// <summary>A picture that is fit for all.</summary>
    public static void DownloadRandomModeratedFlag(Action<FlagServerDto?> onSuccess, Action<string> onError) => ServerCommunication.I.Send(
        new(ServerEndpoints.FlagDownloadRandomModerated) { RequestMethod = HttpMethod.POST, ResponseDataType = ServerContentType.IMAGE }, onSuccess, onError);

    /// <param name="image">See <see cref="Customization.FlagPicture"/>.</param>
    /// <param name="playerUuid">Whose flag it is.</param>
    public static void SendFlag(byte[]? image, string? playerUuid)
    {
        if (!CheckAuthorized()) return;
        if (image is null)
        {
            GameLogger.LogWarning("Sending flag data to server was canceled. Flag data was null", LogChannel.Server);
            return;
        }
        var form = new WebForm();
        form.AddFile("file", image);
        form.AddField("playerUuid", playerUuid ?? "EmptyPlayer");
        Save(new(ServerEndpoints.FlagUpload) { RequestMethod = HttpMethod.POST, ResponseDataType = ServerContentType.NONE, AuthorizationInclude = true, FormData = form });
    }

    /// <summary>A flag of players between two levels; of anybody if one of them is -1.</summary>
    public static void LoadRandomFlagData(int minLevel, int maxLevel, Action<FlagDataServerDto?>? onSuccess, Action<string>? onError)
    {
        if (!CheckAuthorized()) return;
        string query = minLevel == -1 || maxLevel == -1 ? "" : $"?parameters={WebUtility.UrlEncode(ServerJson.Write(new LevelRange(minLevel, maxLevel)))}";
        ServerCommunication.I.Send(new(ServerEndpoints.FlagDataOneRandom + query), onSuccess, onError);
    }

    /// <summary>A page of flags.</summary>
    public static void LoadAllFlagsData(int startItem, int countItems, SortOrder order, string orderBy, IReadOnlyList<FieldFilterConditions> conditions,
        Action<AllFlagsDataServerDto?>? onSuccess, Action<string>? onError)
    {
        if (!CheckAuthorized()) return;
        string query = ServerJson.Write(new FlagQuery(startItem, countItems, Secret, order, orderBy, conditions));
        ServerCommunication.I.Send(new(ServerEndpoints.FlagDataAll) { RequestMethod = HttpMethod.POST, RawData = $"parameters={query}" }, onSuccess, onError);
    }

    public static void SaveFlagData(FlagData? flag, Action<BaseServerDto?>? onSuccess = null, Action<string>? onError = null)
    {
        if (!CheckAuthorized()) return;
        if (flag is null)
        {
            GameLogger.LogWarning("Sending flag data to server was canceled. FlagData was null", LogChannel.Server);
            return;
        }
        Save(new(ServerEndpoints.FlagDataSave) { RequestMethod = HttpMethod.POST, ResponseDataType = ServerContentType.NONE, RawData = $"flagData={ServerJson.Write(flag)}" }, onSuccess, onError);
    }

    private static void Save(ServerRequestParameters request, Action<BaseServerDto?>? onSuccess = null, Action<string>? onError = null) => ServerCommunication.I.Send<BaseServerDto>(
        request,
        answer =>
        {
            GameLogger.Log("Flag saved on the sever", LogChannel.Server);
            onSuccess?.Invoke(answer);
        },
        error =>
        {
            GameLogger.LogError($"Failed to send the picture to the server. {error}", LogChannel.Server);
            onError?.Invoke(error);
        });

    private static bool CheckAuthorized()
    {
        if (!ClientAuthenticationService.IsAuthorized) GameLogger.LogWarning("The client is not authorized.", LogChannel.Server);
        return ClientAuthenticationService.IsAuthorized;
    }

    private sealed record LevelRange(int minLevel, int maxLevel);

    private sealed record FlagQuery(int startItem, int countItems, [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? secret,
        SortOrder order, string orderBy, IReadOnlyList<FieldFilterConditions> conditions);
}
