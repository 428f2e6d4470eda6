using Kelthorn.Content;

namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Reads config files as plain JSON, before the build encodes them.</summary>
internal sealed class PlainConfigs(string folder) : IConfigSource
{
    private readonly Dictionary<string, object> cache = [];

    public T Get<T>(string path) where T : notnull
    {
        if (!cache.TryGetValue(path, out object? config))
        {
            string file = $"Config/{path}.json";
            cache[path] = config = ContentJson.Read(typeof(T), File.ReadAllBytes(Path.Combine(folder, file)), file, folder);
        }
        return (T)config;
    }

    public string GetText(string path) => File.ReadAllText(Path.Combine(folder, path));
}
