using System.Text.Json;
using System.Text.Json.Serialization;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Content;

/// <summary>Reads and writes colours as "#AARRGGBB". Opaque colours can also be read from "#RRGGBB".</summary>
internal sealed class ColorConverter : JsonConverter<SKColor>
{
    public override SKColor Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        SKColor.TryParse(reader.GetString(), out var color) ? color : throw new JsonException("A colour must be written as \"#RRGGBB\".");

    public override void Write(Utf8JsonWriter writer, SKColor value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
}

/// <summary>Reads and writes a smooth curve as a list of its points: [[time, value], [time, value], ...].</summary>
internal sealed class CurveConverter : JsonConverter<Curve>
{
    public override Curve Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        var points = JsonSerializer.Deserialize<float[][]>(ref reader, options) ?? [];
        if (points.Length == 0 || points.Any(p => p is not { Length: 2 }))
            throw new JsonException("A curve must be a list of [time, value] pairs.");
        return Curve.Through([.. points.Select(p => (p[0], p[1]))]);
    }

    public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, value.Keys.Select(k => new[] { k.Time, k.Value }), options);
}

/// <summary>Reads and writes <see cref="Reference{T}"/> and <see cref="References{T}"/> as paths of settings files.</summary>
internal sealed class ReferenceConverter : JsonConverterFactory
{
    public override bool CanConvert(Type typeToConvert) => typeToConvert.IsGenericType;

    public override JsonConverter CreateConverter(Type typeToConvert, JsonSerializerOptions options)
    {
        var converter = typeToConvert.GetGenericTypeDefinition() == typeof(Reference<>) ? typeof(SingleConverter<>) : typeof(ListConverter<>);
        return (JsonConverter)Activator.CreateInstance(converter.MakeGenericType(typeToConvert.GetGenericArguments()))!;
    }

    /// <summary>Returns the path if the file contains the expected record type. Otherwise, throws an exception.</summary>
    private static string ValidatePath<T>(string? path) =>
        ContentFiles.TypeOf($"Settings/{path}") is { } type && type.IsAssignableTo(typeof(T))
            ? path!
            : throw new JsonException($"{path} doesn't contain {typeof(T).Name}.");

    private sealed class SingleConverter<T> : JsonConverter<Reference<T>> where T : SettingsRecord
    {
        public override Reference<T> Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            new(ValidatePath<T>(reader.GetString()));

        public override void Write(Utf8JsonWriter writer, Reference<T> value, JsonSerializerOptions options) => writer.WriteStringValue(value.Path);
    }

    private sealed class ListConverter<T> : JsonConverter<References<T>> where T : SettingsRecord
    {
        public override References<T> Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            new((JsonSerializer.Deserialize<string[]>(ref reader, options) ?? []).Select(path => new Reference<T>(ValidatePath<T>(path))));

        public override void Write(Utf8JsonWriter writer, References<T> value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, value.Paths, options);
    }
}
