using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Kelthorn.Content;

/// <summary>
/// Reads the game's own data strictly: a key that is unknown, doubled or missing and a null that its record doesn't take are faults, reported with their line.
/// </summary>
public static class ContentJson
{
    /// <summary>Each record has its own: the serializer finds out about types under one lock for all who share them, and start-up reads many records side by side.</summary>
    private static readonly ConcurrentDictionary<Type, JsonSerializerOptions> options = new();

    /// <param name="type">The record that the file holds.</param>
    /// <param name="json">Its text.</param>
    /// <param name="file">Its place below the content folder, for the report.</param>
    /// <param name="folder">That folder.</param>
    /// <exception cref="ContentException">The text is no such record.</exception>
    public static object Read(Type type, ReadOnlySpan<byte> json, string file, string folder = "content")
    {
        try
        {
            return JsonSerializer.Deserialize(json, type, options.GetOrAdd(type, static _ => CreateOptions())) ?? throw new JsonException("holds nothing");
        }
        catch (JsonException error)
        {
            // Behind " Path: " the message repeats what is told here.
            string problem = error.Message.Contains("could not be converted") ? $"can't be {ValueAt(error, json)}" : error.Message.Split(" Path: ")[0];
            throw new ContentException(file, error.LineNumber + 1 ?? 0, error.Path is null or "$" ? problem : $"{error.Path}: {problem}", error, folder);
        }
    }

    /// <summary>The value at whose end the reader gave up: such as a name that its type doesn't have.</summary>
    private static string ValueAt(JsonException error, ReadOnlySpan<byte> json)
    {
        string line = Encoding.UTF8.GetString(json).Split('\n')[(int)(error.LineNumber ?? 0)];
        return line[..Math.Min(line.Length, (int)(error.BytePositionInLine ?? 0))].Split([": ", ", ", "["], StringSplitOptions.None)[^1];
    }

    private static JsonSerializerOptions CreateOptions() => new(JsonSerializerOptions.Strict)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        TypeInfoResolver = JsonTypeInfoResolver.Combine(ContentRecords.Default, new DefaultJsonTypeInfoResolver()),
        Converters = { new JsonStringEnumConverter(), new ColorConverter(), new CurveConverter() },
    };
}
