using System.Text.Encodings.Web;
using System.Text.Json;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Settings for optional servers, folders and accounts. The game can be played without any of them. The defaults are in content/Settings,
/// and the file client.json in the data folder can override them.
/// </summary>
public sealed record ClientSettings : SettingsRecord, IValidatable
{
    private const string LocalFileName = "client.json";

    /// <summary>How long to keep trying to access <see cref="LocalFileName"/> while another program has it locked.</summary>
    private static readonly TimeSpan fileTimeout = TimeSpan.FromSeconds(1);

    private static readonly JsonSerializerOptions indentedJson = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Cached settings, and the platform that they were read for.</summary>
    private static (Platform Machine, ClientSettings Settings)? cached;

    /// <summary>URLs of websites used to check the internet connection and to get the current time.</summary>
    public IReadOnlyList<string> ProbeSites { get => field ?? []; init; }

    /// <summary>File path or URL of the remote settings, which <see cref="RemoteConfigManager"/> reads.</summary>
    public string RemoteConfig { get => field ?? ""; init; }

    /// <summary>Base URL of the flag server, without a trailing slash.</summary>
    public string FlagServerBase { get => field ?? ""; init; }

    /// <summary>Base URL of the profile server, without a trailing slash.</summary>
    public string ProfileServiceBase { get => field ?? ""; init; }

    /// <summary>
    /// URL of the server for online play. If empty, the game looks for opponents on this machine and on the local network.
    /// </summary>
    public string Online { get => field ?? ""; init; }

    /// <summary>
    /// HTTPS URL of a file with information about the latest release of the game. <c>ReleaseFile</c> describes its format.
    /// </summary>
    public string Releases { get => field ?? ""; init; }

    /// <summary>The game's developer key for the attribution service, see <see cref="Services.IAttributionClient"/>.</summary>
    public string AttributionKey { get => field ?? ""; init; }

    /// <summary>
    /// The game's ID in the store that sells it. Passed to the attribution service, see <see cref="Services.IAttributionClient"/>.
    /// </summary>
    public string StoreId { get => field ?? ""; init; }

    // Only allowed in client.json

    /// <summary>Folder for a copy of the profile, which a cloud drive can synchronise between the player's machines.</summary>
    public string CloudFolder { get => field ?? ""; init; }

    /// <summary>
    /// Value of the HTTP Authorization header for requests to the game's servers: "Basic ", followed by "user:password" in Base64.
    /// </summary>
    public string BasicCredential { get => field ?? ""; init; }

    /// <summary>Secret that lets moderators see all flags.</summary>
    public string ModerationSecret { get => field ?? ""; init; }

    /// <summary>
    /// Set this to "Sandbox" to simulate a store that takes real money. Otherwise, the game uses its own store, which only takes gems.
    /// </summary>
    public string Store { get => field ?? ""; init; }

    /// <summary>Set this to "Stub" and start the game with --dev to show simulated adverts. Otherwise, there are no adverts.</summary>
    public string Adverts { get => field ?? ""; init; }

    /// <summary>Mail account through which players send their logs to support. Without one, they can't send any.</summary>
    public LogMailSettings? LogMail { get; init; }

    /// <summary>The settings in effect on this machine, including those from client.json.</summary>
    public static ClientSettings Current
    {
        get
        {
            var machine = Stage.Current.Platform;
            if (cached?.Machine != machine) cached = (machine, Read(Path.Combine(machine.DataFolder, LocalFileName)));
            return cached.Value.Settings;
        }
    }

    private IEnumerable<(string Property, string Address)> Servers =>
        [(nameof(FlagServerBase), FlagServerBase), (nameof(ProfileServiceBase), ProfileServiceBase), (nameof(Online), Online)];

    /// <summary>Returns the host names of all servers that receive data about the player.</summary>
    public IReadOnlyList<string> FindPlayerServers() =>
        [.. Servers.Where(static server => server.Address != "").Select(static server => new Uri(server.Address).Host).Distinct()];

    /// <summary>Disables all servers that receive data about the player, until the game is closed.</summary>
    public static void DisablePlayerServers() =>
        cached = (Stage.Current.Platform, Current with { FlagServerBase = "", ProfileServiceBase = "", Online = "" });

    /// <summary>
    /// Sets the folder for the cloud copy of the profile, and saves it in client.json. The other settings in the file don't change.
    /// </summary>
    /// <param name="folder">Path of the folder, or an empty string for none.</param>
    public static void ChooseCloudFolder(string folder)
    {
        var chosen = Current with { CloudFolder = folder };
        var machine = Stage.Current.Platform;
        string file = Path.Combine(machine.DataFolder, LocalFileName);

        try
        {
            var values = SafeFile.Read(file, fileTimeout) is { } present ? FlatJson.Read(present) : [];
            values[nameof(CloudFolder)] = folder;
            SafeFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(values, indentedJson), SafeFile.Now);
        }
        catch (Exception error) when (SafeFile.IsFileError(error) || error is JsonException)
        {
            GameLogger.LogError($"The folder couldn't be saved and is only used until the game is closed: {error.Message}", LogChannel.Service);
        }
        cached = (machine, chosen);
    }

    /// <summary>Returns only the type name, because some of the settings are secret.</summary>
    public override string ToString() => nameof(ClientSettings);

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (var (property, address) in Servers)
        {
            if (address.EndsWith('/') || !IsAddress(address))
                yield return (property, "isn't an address, or ends with a slash");
        }
        if (Releases != "" && !Releases.StartsWith("https://", StringComparison.Ordinal))
            yield return (nameof(Releases), "isn't an https address");

        const string misplaced = $"belongs in {LocalFileName} in the data folder, not in the game";
        var localValues = new[]
        {
            (nameof(CloudFolder), CloudFolder),
            (nameof(BasicCredential), BasicCredential),
            (nameof(ModerationSecret), ModerationSecret),
            (nameof(Store), Store),
            (nameof(Adverts), Adverts),
        };
        foreach (var (property, value) in localValues)
        {
            if (value != "") yield return (property, misplaced);
        }
        if (LogMail is not null) yield return (nameof(LogMail), misplaced);
    }

    private static bool IsAddress(string text) =>
        text == "" || (Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https");

    /// <summary>
    /// Reads the defaults and overrides them with the settings in client.json. If that file is invalid, only the defaults apply, and the
    /// file is renamed so that the player notices the problem.
    /// </summary>
    private static ClientSettings Read(string localFile)
    {
        var defaults = SettingsProvider.GetClientSettings();
        try
        {
            if (SafeFile.Read(localFile, fileTimeout) is not { } file) return defaults;
            try
            {
                var values = JsonSerializer.SerializeToNode(defaults)!.AsObject();
                foreach (var (name, value) in FlatJson.Read(file)) values[name] = value?.DeepClone();
                var settings = (ClientSettings)ContentJson.Read(typeof(ClientSettings), JsonSerializer.SerializeToUtf8Bytes(values), LocalFileName);

                foreach (var (property, address) in settings.Servers)
                {
                    if (!IsAddress(address))
                        throw new ContentException(LocalFileName, 0, $"{property}: an address must start with http:// or https://");
                }
                return settings;
            }
            catch (Exception error) when (error is JsonException or ContentException)
            {
                string renamedFile = SafeFile.SetAside(localFile, "unreadable");
                GameLogger.LogError($"{localFile} can't be used. It was renamed to {renamedFile}: {error.Message}", LogChannel.Service);
            }
        }
        catch (Exception error) when (SafeFile.IsFileError(error)) { GameLogger.LogError(error.Message, LogChannel.Service); }
        return defaults;
    }
}
