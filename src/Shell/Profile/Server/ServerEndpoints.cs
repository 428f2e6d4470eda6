namespace Kelthorn.Profile;

/// <summary>
/// URLs of the flag server and the profile service. The base URLs come from <see cref="ClientSettings"/>. If one is missing, no requests
/// are sent to that server.
/// </summary>
public static class ServerEndpoints
{
    public static string Login => GetFlagServerUrl("login/");

    public static string FlagDownloadRandomModerated => GetFlagServerUrl("flag/download/rand/moderated");

    public static string FlagUpload => GetFlagServerUrl("flag/");

    public static string FlagDataOneRandom => GetFlagServerUrl("flag/data/one/rnd");

    public static string FlagDataAll => GetFlagServerUrl("flag/data/all");

    public static string FlagDataSave => GetFlagServerUrl("flag/data/save");

    public static string Players => $"{ClientSettings.Current.ProfileServiceBase}/v1/players";

    public static string Profiles => $"{ClientSettings.Current.ProfileServiceBase}/v1/profiles";

    public static bool HasFlagServer => ClientSettings.Current.FlagServerBase != "";

    private static string GetFlagServerUrl(string path) => $"{ClientSettings.Current.FlagServerBase}/api/game/sa/{path}";
}
