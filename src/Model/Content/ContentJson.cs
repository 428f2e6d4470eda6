using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Kelthorn.Content;

/// <summary>
/// Strict JSON parser for content files. Unknown, duplicate and missing keys are errors, and so are unexpected nulls. Errors include the
/// line number.
/// </summary>
public static class ContentJson
{
    /// <summary>
    /// JSON options for each record type. Shared options have a single lock, which would slow down the parallel loading of files at
    /// start-up.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, JsonSerializerOptions> options = new();

    /// <summary>Parses a content file into a record of the given type.</summary>
    /// <param name="type">Type of the record.</param>
    /// <param name="json">Contents of the file, in UTF-8.</param>
    /// <param name="file">Path of the file within the content folder, for error messages.</param>
    /// <param name="folder">The content folder, for error messages.</param>
    /// <exception cref="ContentException">The text isn't a valid record of this type.</exception>
    public static object Read(Type type, ReadOnlySpan<byte> json, string file, string folder = "content")
    {
        try
        {
            return JsonSerializer.Deserialize(json, type, options.GetOrAdd(type, static _ => CreateOptions()))
                ?? throw new JsonException("contains null instead of a record");
        }
        catch (JsonException error)
        {
            // After " Path: ", the message only repeats the path and the line, which are reported separately.
            string problem = error.Message.Contains("could not be converted") ? $"can't be {GetInvalidValue(error, json)}" : error.Message.Split(" Path: ")[0];
            if (error.Path is not (null or "$")) problem = $"{error.Path}: {problem}";
            throw new ContentException(file, error.LineNumber + 1 ?? 0, problem, error, folder);
        }
    }

    /// <summary>Returns the text of the value that couldn't be converted, such as an unknown enumeration name.</summary>
    private static string GetInvalidValue(JsonException error, ReadOnlySpan<byte> json)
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
