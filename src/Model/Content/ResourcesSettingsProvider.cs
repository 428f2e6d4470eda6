using System.Collections.Concurrent;

namespace Kelthorn.Content;

/// <summary>Reads settings from the game's content folder.</summary>
/// <param name="folder">Path of the content folder.</param>
public sealed class ResourcesSettingsProvider(string folder) : ISettingsSource
{
    private readonly ConcurrentDictionary<string, Lazy<SettingsRecord?>> cache = new();

    /// <summary>
    /// Returns the settings record at the given path in content/Settings, or null if the file doesn't exist or contains another record
    /// type.
    /// </summary>
    /// <exception cref="ContentException">The file is invalid.</exception>
    public T? Get<T>(string path) where T : SettingsRecord => cache.GetOrAdd(path, p => new(() => Read($"Settings/{p}"))).Value as T;

    private SettingsRecord? Read(string path)
    {
        string file = $"{path}.json";
        if (ContentFiles.TypeOf(path) is not { } type || !File.Exists(Path.Combine(folder, file))) return null;

        var record = (SettingsRecord)ContentJson.Read(type, File.ReadAllBytes(Path.Combine(folder, file)), file, folder);
        record.Name = Path.GetFileName(path);
        return record;
    }
}
