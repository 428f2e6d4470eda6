using System.Text.Encodings.Web;
using System.Text.Json;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// What the game uses outside of itself. Nothing here is needed to play: what is empty is not used. The game's own values are in content/Settings; a file
/// client.json in the data folder adds to them or replaces them, value by value.
/// </summary>
public sealed record ClientSettings : SettingsRecord, IValidatable
{
    private const string LocalFile = "client.json";

    private static readonly TimeSpan openingTime = TimeSpan.FromSeconds(1);

    private static readonly JsonSerializerOptions readable = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static (Platform Machine, ClientSettings Settings)? read;

    /// <summary>Web sites that tell whether there is a network, and what time it is.</summary>
    public IReadOnlyList<string> ProbeSites { get => field ?? []; init; }

    /// <summary>The file or web address of values that change without a new version; see <see cref="RemoteConfigManager"/>.</summary>
    public string RemoteConfig { get => field ?? ""; init; }

    /// <summary>The address without a slash at its end, like the next.</summary>
    public string FlagServerBase { get => field ?? ""; init; }

    public string ProfileServiceBase { get => field ?? ""; init; }

    /// <summary>The address of the service by which players meet. Without one the game looks for others on this machine and in the home network.</summary>
    public string Online { get => field ?? ""; init; }

    /// <summary>An https address that tells which versions of the game there are; see <c>ReleaseFile</c>.</summary>
    public string Releases { get => field ?? ""; init; }

    /// <summary>The game's key for an <see cref="Services.IAttributionClient"/>, and the number under which a store sells it.</summary>
    public string AttributionKey { get => field ?? ""; init; }

    public string StoreId { get => field ?? ""; init; }

    // Only for client.json

    /// <summary>A folder that the player's cloud drive keeps in step between his machines.</summary>
    public string CloudFolder { get => field ?? ""; init; }

    /// <summary>"Basic " and the Base64 form of "user:password".</summary>
    public string BasicCredential { get => field ?? ""; init; }

    /// <summary>Lets moderators see all flags.</summary>
    public string ModerationSecret { get => field ?? ""; init; }

    /// <summary>"Sandbox" for a store that plays one for money; else there is only the game's own.</summary>
    public string Store { get => field ?? ""; init; }

    /// <summary>"Stub" for adverts to try out, together with --dev; else there are none.</summary>
    public string Adverts { get => field ?? ""; init; }

    /// <summary>Where players' logs are sent; without it none can be.</summary>
    public LogMailSettings? LogMail { get; init; }

    /// <summary>Those of this machine.</summary>
    public static ClientSettings Current
    {
        get
        {
            var machine = Stage.Current.Platform;
            if (read?.Machine != machine) read = (machine, Read(Path.Combine(machine.DataFolder, LocalFile)));
            return read.Value.Settings;
        }
    }

    private IEnumerable<(string Property, string Address)> Servers =>
        [(nameof(FlagServerBase), FlagServerBase), (nameof(ProfileServiceBase), ProfileServiceBase), (nameof(Online), Online)];

    /// <summary>The servers that get something of the player, by their names.</summary>
    public IReadOnlyList<string> FindPlayerServers() =>
        [.. Servers.Where(static server => server.Address != "").Select(static server => new Uri(server.Address).Host).Distinct()];

    /// <summary>Until the game is closed none of <see cref="FindPlayerServers"/> is asked for anything.</summary>
    public static void DisablePlayerServers() =>
        read = (Stage.Current.Platform, Current with { FlagServerBase = "", ProfileServiceBase = "", Online = "" });

    /// <summary>Keeps another folder for the player's second copy, beside whatever else the file says.</summary>
    /// <param name="folder">Empty for none.</param>
    public static void ChooseCloudFolder(string folder)
    {
        var chosen = Current with { CloudFolder = folder };
        var machine = Stage.Current.Platform;
        string file = Path.Combine(machine.DataFolder, LocalFile);
        try
        {
            var values = SafeFile.Read(file, openingTime) is { } present ? FlatJson.Read(present) : [];
            values[nameof(CloudFolder)] = folder;
            SafeFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(values, readable), SafeFile.Now);
        }
        catch (Exception error) when (SafeFile.IsRefused(error) || error is JsonException)
        {
            GameLogger.LogError($"The folder is only used until the game is closed: {error.Message}", LogChannel.Service);
        }
        read = (machine, chosen);
    }

    /// <summary>Tells no values: some are secret.</summary>
    public override string ToString() => nameof(ClientSettings);

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (var (property, address) in Servers)
            if (address.EndsWith('/') || !IsAddress(address)) yield return (property, "is no address, or ends with a slash");
        if (Releases != "" && !Releases.StartsWith("https://", StringComparison.Ordinal)) yield return (nameof(Releases), "is no https address");
        foreach (var (property, value) in new[] { (nameof(CloudFolder), CloudFolder), (nameof(BasicCredential), BasicCredential), (nameof(ModerationSecret), ModerationSecret), (nameof(Store), Store), (nameof(Adverts), Adverts) })
            if (value != "") yield return (property, $"belongs into {LocalFile} in the data folder, not into the game");
        if (LogMail is not null) yield return (nameof(LogMail), $"belongs into {LocalFile} in the data folder, not into the game");
    }

    private static bool IsAddress(string text) => text == "" || (Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https");

    /// <summary>A file that can't be used is put aside, so that the player finds it marked.</summary>
    private static ClientSettings Read(string localFile)
    {
        var own = SettingsProvider.GetClientSettings();
        try
        {
            if (SafeFile.Read(localFile, openingTime) is not { } file) return own;
            try
            {
                var values = JsonSerializer.SerializeToNode(own)!.AsObject();
                foreach (var (name, value) in FlatJson.Read(file)) values[name] = value?.DeepClone();
                var settings = (ClientSettings)ContentJson.Read(typeof(ClientSettings), JsonSerializer.SerializeToUtf8Bytes(values), LocalFile);
                foreach (var (property, address) in settings.Servers)
                    if (!IsAddress(address)) throw new ContentException(LocalFile, 0, $"{property}: an address begins with http:// or https://");
                return settings;
            }
            catch (Exception error) when (error is JsonException or ContentException)
            {
                GameLogger.LogError($"{localFile} can't be used and is kept as {SafeFile.SetAside(localFile, "unreadable")}: {error.Message}", LogChannel.Service);
            }
        }
        catch (Exception error) when (SafeFile.IsRefused(error)) { GameLogger.LogError(error.Message, LogChannel.Service); }
        return own;
    }
}
