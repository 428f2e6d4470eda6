using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Signs in to the flag server when the game starts. Without a login, the game can only download random flag images.</summary>
public static class ClientAuthenticationService
{
    private const string PlayerUuidKey = "PLAYER_UUID", GoogleIdKey = "GOOGLE_ID";

    public static bool IsAuthorized { get; private set; }

    public static void Authenticate()
    {
        IsAuthorized = false;
        if (!ServerEndpoints.HasFlagServer) return;
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(ClientAuthenticationService), nameof(Authenticate));
        AuthenticationWithGoogleData(ProfileManager.Profile.PlayerUUID, SaveDataTransfer.Exists ? SaveDataTransfer.I.CloudPlayerId : null);
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(ClientAuthenticationService), nameof(Authenticate));
    }

    /// <summary>Sends the login request.</summary>
    /// <param name="playerUuid">Unique ID of the player's profile, or null if it has none.</param>
    /// <param name="googleId">ID of the player's cloud account, or null if no cloud copy of the profile has been read.</param>
    private static void AuthenticationWithGoogleData(string? playerUuid, string? googleId)
    {
        var form = new WebForm();
        if (playerUuid is not null) form.AddField(PlayerUuidKey, playerUuid);
        if (googleId is not null) form.AddField(GoogleIdKey, googleId);
        var login = new ServerRequestParameters(ServerEndpoints.Login)
        {
            RequestMethod = HttpMethod.POST,
            ResponseDataType = ServerContentType.AUTH_TOKEN,
            FormData = form,
        };
        ServerCommunication.I.Send<AuthenticationDto>(login, OnSuccessAuthentication, OnFailedAuthentication);
    }

    private static void OnSuccessAuthentication(AuthenticationDto? _)
    {
        IsAuthorized = true;
        LifecycleLog.Trace(LifecycleStage.Process, nameof(ClientAuthenticationService), nameof(OnSuccessAuthentication));
    }

    private static void OnFailedAuthentication(string error)
    {
        GameLogger.LogWarning($"Failed authentication. Error message: {error}", LogChannel.Server);
        LifecycleLog.Trace(LifecycleStage.Process, nameof(ClientAuthenticationService), nameof(OnFailedAuthentication));
    }
}
