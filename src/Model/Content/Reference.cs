using System.Text.Json.Serialization;

namespace Kelthorn.Content;

/// <summary>A reference to another settings file. The file is read when <see cref="Record"/> is first used.</summary>
[JsonConverter(typeof(ReferenceConverter))]
public sealed class Reference<T> : IReferences where T : SettingsRecord
{
    private T? record;

    public Reference(string path) => Path = path;

    /// <summary>Creates a reference to an existing record that wasn't read from a file.</summary>
    public Reference(T record) => (Path, this.record) = (record.Name, record);

    public string Path { get; }

    IEnumerable<string> IReferences.Paths => [Path];

    public T Record => record ??= SettingsProvider.Need<T>(Path);
}
