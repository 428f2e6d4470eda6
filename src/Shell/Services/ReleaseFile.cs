using System.Text.Json.Nodes;
using Kelthorn.Engine;
using Kelthorn.Profile;

namespace Kelthorn.Services;

/// <summary>
/// Reads information about the latest release from the JSON file at the address in <see cref="ClientSettings.Releases"/>. The game never
/// downloads the release itself.
/// </summary>
/// <remarks>Format: { "Newest": "1.2.0", "OldestPlayable": "1.1.0", "Page": "https://..." }</remarks>
internal sealed class ReleaseFile : IUpdateService
{
    private const int MaxBytes = 64 * 1024;

    public Task<AppRelease?> RequestRelease() =>
        ClientSettings.Current.Releases is { Length: > 0 } address
            ? Task.Run(() => Read(new(address)))
            : Task.FromResult<AppRelease?>(null);

    internal static AppRelease Parse(byte[] json)
    {
        JsonObject values = FlatJson.Read(json);
        var page = new Uri(Text("Page"));
        if (page.Scheme != Uri.UriSchemeHttps) throw new InvalidDataException($"{page} isn't an HTTPS address.");
        return new(Version.Parse(Text("Newest")), Version.Parse(Text("OldestPlayable")), page);

        string Text(string name) => (string?)values[name] ?? throw new InvalidDataException($"\"{name}\" is missing.");
    }

    private static async Task<AppRelease?> Read(Uri address)
    {
        if (address.Scheme != Uri.UriSchemeHttps) throw new InvalidDataException($"{address} isn't an HTTPS address.");
        using var web = new HttpClient { MaxResponseContentBufferSize = MaxBytes };
        return Parse(await web.GetByteArrayAsync(address).ConfigureAwait(false));
    }
}
