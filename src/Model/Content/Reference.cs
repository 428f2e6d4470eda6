using System.Text.Json.Serialization;

namespace Kelthorn.Content;

/// <summary>Another settings file, named by its path. It is read when its record is first needed.</summary>
[JsonConverter(typeof(ReferenceConverter))]
public sealed class Reference<T> : IReferences where T : SettingsRecord
{
    private T? record;

    public Reference(string path) => Path = path;

    /// <summary>To a record that has no file.</summary>
    public Reference(T record) => (Path, this.record) = (record.Name, record);

    public string Path { get; }

    IEnumerable<string> IReferences.Paths => [Path];

    public T Record => record ??= SettingsProvider.Need<T>(Path);
}
