using System.Net;
using System.Text.Json.Serialization;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Uploads and downloads players' flags. Without a login, only <see cref="DownloadRandomModeratedFlag"/> works. The other methods then log
/// a warning and never invoke their callbacks.
/// </summary>
public static class FlagServerService
{
    /// <summary>Secret that moderators send with <see cref="LoadAllFlagsData"/> to see all flags. Null for ordinary players.</summary>
    public static string? Secret { get => field ?? (ClientSettings.Current.ModerationSecret is { Length: > 0 } secret ? secret : null); set; }

    /// <summary>Downloads the image of a random flag approved by a moderator.</summary>
    public static void DownloadRandomModeratedFlag(Action<FlagServerDto?> onSuccess, Action<string> onError) => ServerCommunication.I.Send(
        new(ServerEndpoints.FlagDownloadRandomModerated) { RequestMethod = HttpMethod.POST, ResponseDataType = ServerContentType.IMAGE },
        onSuccess,
        onError);

    /// <summary>Uploads the image of a player's flag.</summary>
    /// <param name="image">The encoded image, as returned by <see cref="Customization.FlagPicture.Encode"/>.</param>
    /// <param name="playerUuid">Unique ID of the player's profile.</param>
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
        Save(new(ServerEndpoints.FlagUpload)
        {
            RequestMethod = HttpMethod.POST,
            ResponseDataType = ServerContentType.NONE,
            AuthorizationInclude = true,
            FormData = form,
        });
    }

    /// <summary>
    /// Downloads the data of a random flag whose owner is within a level range. Pass -1 for either level to include all flags.
    /// </summary>
    public static void LoadRandomFlagData(int minLevel, int maxLevel, Action<FlagDataServerDto?>? onSuccess, Action<string>? onError)
    {
        if (!CheckAuthorized()) return;
        bool isAnyLevel = minLevel == -1 || maxLevel == -1;
        string query = isAnyLevel ? "" : $"?parameters={WebUtility.UrlEncode(ServerJson.Write(new LevelRange(minLevel, maxLevel)))}";
        ServerCommunication.I.Send(new(ServerEndpoints.FlagDataOneRandom + query), onSuccess, onError);
    }

    /// <summary>Downloads one page of a filtered and sorted flag list.</summary>
    /// <param name="startItem">Index of the first flag on the page.</param>
    /// <param name="countItems">Maximum number of flags on the page.</param>
    /// <param name="order">Sort direction.</param>
    /// <param name="orderBy">Name of the field to sort by.</param>
    /// <param name="conditions">Conditions that the flags must meet.</param>
    /// <param name="onSuccess">Called with the page, or with null if the response was empty.</param>
    /// <param name="onError">Called with an error message.</param>
    public static void LoadAllFlagsData(
        int startItem, int countItems, SortOrder order, string orderBy, IReadOnlyList<FieldFilterConditions> conditions,
        Action<AllFlagsDataServerDto?>? onSuccess, Action<string>? onError)
    {
        if (!CheckAuthorized()) return;
        string query = ServerJson.Write(new FlagQuery(startItem, countItems, Secret, order, orderBy, conditions));
        ServerCommunication.I.Send(
            new(ServerEndpoints.FlagDataAll) { RequestMethod = HttpMethod.POST, RawData = $"parameters={query}" }, onSuccess, onError);
    }

    /// <summary>Uploads a flag's data, such as its sticker layout. The image isn't included.</summary>
    public static void SaveFlagData(FlagData? flag, Action<BaseServerDto?>? onSuccess = null, Action<string>? onError = null)
    {
        if (!CheckAuthorized()) return;
        if (flag is null)
        {
            GameLogger.LogWarning("Sending flag data to server was canceled. FlagData was null", LogChannel.Server);
            return;
        }

        var request = new ServerRequestParameters(ServerEndpoints.FlagDataSave)
        {
            RequestMethod = HttpMethod.POST,
            ResponseDataType = ServerContentType.NONE,
            RawData = $"flagData={ServerJson.Write(flag)}",
        };
        Save(request, onSuccess, onError);
    }

    private static void Save(ServerRequestParameters request, Action<BaseServerDto?>? onSuccess = null, Action<string>? onError = null) =>
        ServerCommunication.I.Send<BaseServerDto>(
            request,
            response =>
            {
                GameLogger.Log("Flag saved on the sever", LogChannel.Server);
                onSuccess?.Invoke(response);
            },
            error =>
            {
                GameLogger.LogError($"Failed to send the picture to the server. {error}", LogChannel.Server);
                onError?.Invoke(error);
            });

    private static bool CheckAuthorized()
    {
        if (!ClientAuthenticationService.IsAuthorized)
            GameLogger.LogWarning("The client is not authorized.", LogChannel.Server);
        return ClientAuthenticationService.IsAuthorized;
    }

    private sealed record LevelRange(int minLevel, int maxLevel);

    private sealed record FlagQuery(
        int startItem, int countItems, [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? secret,
        SortOrder order, string orderBy, IReadOnlyList<FieldFilterConditions> conditions);
}
