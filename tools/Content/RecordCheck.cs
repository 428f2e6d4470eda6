using System.Collections;
using System.ComponentModel.DataAnnotations;
using System.Reflection;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Tools.Content;

/// <summary>
/// Checks that the game can read all settings and configs, that their values are valid, and that everything they refer to exists.
/// </summary>
public sealed class RecordCheck(string content) : ICheck
{
    private readonly ContentNames names = new(content);

    public string Name => "settings and configs";

    public IEnumerable<Problem> Problems()
    {
        var files = new[] { "Settings", "Config" }
            .SelectMany(folder => Directory.GetFiles(Path.Combine(content, folder), "*.json", SearchOption.AllDirectories))
            .Select(file => Path.GetRelativePath(content, file).Replace('\\', '/'))
            .Order(StringComparer.Ordinal);

        var originalSource = SettingsProvider.Source;
        // Some validation rules read other settings.
        SettingsProvider.Source = new ResourcesSettingsProvider(content);
        try
        {
            return [.. files.SelectMany(Problems)];
        }
        finally
        {
            SettingsProvider.Source = originalSource;
        }
    }

    private IEnumerable<Problem> Problems(string file)
    {
        if (ContentFiles.TypeOf(file[..^".json".Length]) is not { } type)
            return [new($"content/{file}", "no record reads this file: see ContentFiles")];

        byte[] json = File.ReadAllBytes(Path.Combine(content, file));
        try
        {
            object record = ContentJson.Read(type, json, file);
            var lines = new JsonLines(json);
            return FindErrors(record, "$").Select(fault => new Problem($"content/{file}:{lines[fault.Path]}", $"{fault.Path} {fault.Text}"));
        }
        catch (ContentException error)
        {
            return [new($"content/{file}:{error.Line}", error.Problem)];
        }
    }

    private IEnumerable<(string Path, string Text)> FindErrors(object? value, string path) => value switch
    {
        null => [(path, "is null")],
        Enum number => Enum.IsDefined(number.GetType(), number) ? [] : [(path, $"has no name for {number}")],
        string or Engine.Curve => [],
        IDictionary map => map.Keys.Cast<object>().SelectMany(key => FindErrors(map[key], $"{path}.{key}")),
        IReferences references => FindBrokenReferences(references, path),
        IEnumerable list => list.Cast<object?>().SelectMany((member, i) => FindErrors(member, $"{path}[{i}]")),
        _ when value.GetType().Assembly == typeof(ContentFiles).Assembly => FindRecordErrors(value, path),
        _ => [],
    };

    private IEnumerable<(string Path, string Text)> FindBrokenReferences(IReferences references, string path)
    {
        bool isList = references is IEnumerable;
        return references.Paths
            .Select((target, i) => (Target: target, Path: isList ? $"{path}[{i}]" : path))
            .Where(reference => !File.Exists(Path.Combine(content, $"Settings/{reference.Target}.json")))
            .Select(static reference => (reference.Path, $"refers to {reference.Target}, which doesn't exist"));
    }

    private IEnumerable<(string Path, string Text)> FindRecordErrors(object record, string path)
    {
        var brokenRules = record is IValidatable it ? it.Validate().ToLookup(p => p.Property, p => p.Problem) : null;
        var properties = record.GetType().GetProperties(BindingFlags.Instance | BindingFlags.Public)
            .Where(static property => property.GetIndexParameters().Length == 0 && !property.IsDefined(typeof(JsonIgnoreAttribute)));

        foreach (var property in properties)
        {
            string propertyPath = $"{path}.{property.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? property.Name}";
            object? value = property.GetValue(record);
            if (value is null && new NullabilityInfoContext().Create(property).ReadState == NullabilityState.Nullable)
                continue;

            foreach (string text in brokenRules?[property.Name] ?? []) yield return (propertyPath, text);
            foreach (var range in property.GetCustomAttributes<ValidationAttribute>().Where(range => !range.IsValid(value)))
                yield return (propertyPath, range.FormatErrorMessage("value"));

            if (property.GetCustomAttribute<ContentNameAttribute>() is { } kind)
            {
                foreach (var (name, namePath) in GetNames(value, propertyPath).Where(named => !names.Exists(kind, named.Name)))
                    yield return (namePath, $"there is no {kind.Kind} {name}");
            }

            foreach (var fault in FindErrors(value, propertyPath)) yield return fault;
        }
    }

    /// <summary>
    /// Returns all names in a setting, together with their JSON paths. The setting can be a single name, a list or a dictionary. Skips
    /// empty names.
    /// </summary>
    private static IEnumerable<(string Name, string Path)> GetNames(object? value, string path) => value switch
    {
        "" => [],
        string name => [(name, path)],
        IDictionary map => map.Keys.Cast<object>().SelectMany(key => GetNames(map[key], $"{path}.{key}")),
        IEnumerable list => list.Cast<object?>().SelectMany((member, i) => GetNames(member, $"{path}[{i}]")),
        _ => [],
    };
}
