using System.Collections.Concurrent;
using System.Text;

namespace Kelthorn.Content;

/// <summary>Configs and plain texts from the files that come with the game. The build encodes the configs, see tools/Encoder.</summary>
/// <param name="folder">The content folder.</param>
public sealed class ResourcesConfigProvider(string folder) : IConfigSource
{
    /// <summary>Bytes of the key at the end of each config.</summary>
    public const int KeyLength = 10;

    // Strength and health are worked out from a dozen level records at every change.
    private readonly ConcurrentDictionary<string, Lazy<object>> read = new();

    public T Get<T>(string path) where T : notnull => (T)read.GetOrAdd(path, p => new(() => Read($"Config/{p}"))).Value;

    public string GetText(string path) => Encoding.UTF8.GetString(Bytes(path));

    private object Read(string path)
    {
        var type = ContentFiles.TypeOf(path) ?? throw new ContentException(path, 0, "is no config of the game");
        string json = RandomKeyCipher.Decode(Bytes($"{path}.bytes"), KeyLength);
        return ContentJson.Read(type, Encoding.Latin1.GetBytes(json), path, folder);
    }

    private byte[] Bytes(string file) =>
        File.Exists(Path.Combine(folder, file)) ? File.ReadAllBytes(Path.Combine(folder, file)) : throw new ContentException(file, 0, "is missing", folder: folder);
}
