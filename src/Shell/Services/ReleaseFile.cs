using System.Text.Json.Nodes;
using Kelthorn.Engine;
using Kelthorn.Profile;

namespace Kelthorn.Services;

/// <summary>Reads { "Newest": "1.2.0", "OldestPlayable": "1.1.0", "Page": "https://..." } from the address in <see cref="ClientSettings.Releases"/>. No program is ever loaded.</summary>
internal sealed class ReleaseFile : IUpdateService
{
    private const int MostBytes = 64 * 1024;

    public Task<AppRelease?> RequestRelease() => ClientSettings.Current.Releases is { Length: > 0 } address ? Task.Run(() => Read(new(address))) : Task.FromResult<AppRelease?>(null);

    internal static AppRelease Parse(byte[] json)
    {
        JsonObject values = FlatJson.Read(json);
        var page = new Uri(Text("Page"));
        return page.Scheme == Uri.UriSchemeHttps ? new(Version.Parse(Text("Newest")), Version.Parse(Text("OldestPlayable")), page) : throw new InvalidDataException($"{page} is no https address.");

        string Text(string name) => (string?)values[name] ?? throw new InvalidDataException($"\"{name}\" is missing.");
    }

    private static async Task<AppRelease?> Read(Uri address)
    {
        if (address.Scheme != Uri.UriSchemeHttps) throw new InvalidDataException($"{address} is no https address.");
        using var web = new HttpClient { MaxResponseContentBufferSize = MostBytes };
        return Parse(await web.GetByteArrayAsync(address).ConfigureAwait(false));
    }
}
