using System.Collections;
using System.Text.Json.Serialization;

namespace Kelthorn.Content;

/// <summary>A list of references to other settings files. Each file is read when its record is first used.</summary>
[JsonConverter(typeof(ReferenceConverter))]
public sealed class References<T>(params IEnumerable<Reference<T>> all) : IReadOnlyList<T>, IReferences where T : SettingsRecord
{
    public IReadOnlyList<Reference<T>> All { get; } = [.. all];

    public IEnumerable<string> Paths => All.Select(r => r.Path);

    public int Count => All.Count;

    public T this[int index] => All[index].Record;

    public IEnumerator<T> GetEnumerator() => All.Select(r => r.Record).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
