using System.Collections.Concurrent;
using System.Text;

namespace Kelthorn.Content;

/// <summary>Reads configs and text files from the game's content folder. The build obfuscates the configs with tools/Encoder.</summary>
/// <param name="folder">Path of the content folder.</param>
public sealed class ResourcesConfigProvider(string folder) : IConfigSource
{
    /// <summary>Length of the key at the end of each encoded config, in bytes.</summary>
    public const int KeyLength = 10;

    /// <summary>Cache of configs, keyed by path. Each calculation of a player's strength uses a dozen of them.</summary>
    private readonly ConcurrentDictionary<string, Lazy<object>> cache = new();

    public T Get<T>(string path) where T : notnull => (T)cache.GetOrAdd(path, p => new(() => Read($"Config/{p}"))).Value;

    public string GetText(string path) => Encoding.UTF8.GetString(ReadBytes(path));

    private object Read(string path)
    {
        var type = ContentFiles.TypeOf(path) ?? throw new ContentException(path, 0, "isn't a known config");
        string json = RandomKeyCipher.Decode(ReadBytes($"{path}.bytes"), KeyLength);
        return ContentJson.Read(type, Encoding.Latin1.GetBytes(json), path, folder);
    }

    private byte[] ReadBytes(string file)
    {
        string path = Path.Combine(folder, file);
        return File.Exists(path) ? File.ReadAllBytes(path) : throw new ContentException(file, 0, "is missing", folder: folder);
    }
}
