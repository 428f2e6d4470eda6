using System.Collections;
using System.ComponentModel.DataAnnotations;
using System.Reflection;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Tools.Content;

/// <summary>
/// Every file of settings and configs is read by its record, as the game does it. Then its numbers must lie in their ranges, and all that it names must exist.
/// </summary>
public sealed class RecordCheck(string content) : ICheck
{
    private readonly ContentNames names = new(content);

    public string Name => "settings and configs";

    public IEnumerable<Problem> Problems()
    {
        var files = new[] { "Settings", "Config" }.SelectMany(folder => Directory.GetFiles(Path.Combine(content, folder), "*.json", SearchOption.AllDirectories));
        var usual = SettingsProvider.Source;
        // Some rules look into other files.
        SettingsProvider.Source = new ResourcesSettingsProvider(content);
        try { return [.. files.Select(file => Path.GetRelativePath(content, file).Replace('\\', '/')).Order(StringComparer.Ordinal).SelectMany(Problems)]; }
        finally { SettingsProvider.Source = usual; }
    }

    private IEnumerable<Problem> Problems(string file)
    {
        if (ContentFiles.TypeOf(file[..^".json".Length]) is not { } type) return [new($"content/{file}", "no record reads this file: see ContentFiles")];
        byte[] json = File.ReadAllBytes(Path.Combine(content, file));
        try
        {
            object record = ContentJson.Read(type, json, file);
            var lines = new JsonLines(json);
            return Faults(record, "$").Select(fault => new Problem($"content/{file}:{lines[fault.Path]}", $"{fault.Path} {fault.Text}"));
        }
        catch (ContentException error)
        {
            return [new($"content/{file}:{error.Line}", error.Problem)];
        }
    }

    private IEnumerable<(string Path, string Text)> Faults(object? value, string path) => value switch
    {
        null => [(path, "is null")],
        Enum number => Enum.IsDefined(number.GetType(), number) ? [] : [(path, $"has no name for {number}")],
        string or Engine.Curve => [],
        IDictionary map => map.Keys.Cast<object>().SelectMany(key => Faults(map[key], $"{path}.{key}")),
        IReferences references => references.Paths.Select((to, i) => (To: to, Path: references is IEnumerable ? $"{path}[{i}]" : path))
            .Where(r => !File.Exists(Path.Combine(content, $"Settings/{r.To}.json"))).Select(r => (r.Path, $"refers to {r.To}, which doesn't exist")),
        IEnumerable list => list.Cast<object?>().SelectMany((member, i) => Faults(member, $"{path}[{i}]")),
        _ when value.GetType().Assembly == typeof(ContentFiles).Assembly => FaultsOfRecord(value, path),
        _ => [],
    };

    private IEnumerable<(string Path, string Text)> FaultsOfRecord(object record, string path)
    {
        var broken = record is IValidatable it ? it.Validate().ToLookup(p => p.Property, p => p.Problem) : null;
        foreach (var property in record.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public).Where(p => p.GetIndexParameters().Length == 0 && !p.IsDefined(typeof(JsonIgnoreAttribute))))
        {
            string place = $"{path}.{property.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? property.Name}";
            object? value = property.GetValue(record);
            if (value is null && new NullabilityInfoContext().Create(property).ReadState == NullabilityState.Nullable) continue;

            foreach (string text in broken?[property.Name] ?? []) yield return (place, text);
            foreach (var range in property.GetCustomAttributes<ValidationAttribute>().Where(range => !range.IsValid(value))) yield return (place, range.FormatErrorMessage("value"));
            if (property.GetCustomAttribute<ContentNameAttribute>() is { } kind)
            {
                foreach (var (name, at) in Named(value, place).Where(n => !names.Exists(kind, n.Name))) yield return (at, $"there is no {kind.Kind} {name}");
            }
            foreach (var fault in Faults(value, place)) yield return fault;
        }
    }

    private static IEnumerable<(string Name, string Path)> Named(object? value, string path) => value switch
    {
        "" => [],
        string name => [(name, path)],
        IDictionary map => map.Keys.Cast<object>().SelectMany(key => Named(map[key], $"{path}.{key}")),
        IEnumerable list => list.Cast<object?>().SelectMany((member, i) => Named(member, $"{path}[{i}]")),
        _ => [],
    };
}
