using System.Numerics;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using System.Text.Unicode;

namespace Kelthorn.Profile;

/// <summary>Reads and writes JSON in the format of the flag server.</summary>
internal static class ServerJson
{
    private static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        RespectNullableAnnotations = true,
        Converters = { new FloatJsonConverter() },
        Encoder = JavaScriptEncoder.Create(GetUnescapedCharacters()),
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { UseLowerCaseComponents } },
    };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, options);

    /// <summary>Deserialises a value from UTF-8 JSON. Returns null if the input is empty.</summary>
    /// <exception cref="JsonException">The input isn't valid JSON, or doesn't match the type.</exception>
    public static T? Read<T>(ReadOnlySpan<byte> json) => json.IsEmpty ? default : JsonSerializer.Deserialize<T>(json, options);

    /// <summary>
    /// Returns the characters that don't have to be escaped in JSON. "%" isn't one of them, because some JSON is inserted into a form
    /// without URL-encoding, where "%" has a special meaning. "&amp;" and "+" are always escaped.
    /// </summary>
    private static TextEncoderSettings GetUnescapedCharacters()
    {
        var characters = new TextEncoderSettings(UnicodeRanges.BasicLatin);
        characters.ForbidCharacter('%');
        return characters;
    }

    /// <summary>Uses lower-case names for the components of vectors and rotations: "x", "y", "z" and "w".</summary>
    private static void UseLowerCaseComponents(JsonTypeInfo type)
    {
        if (type.Type != typeof(Vector3) && type.Type != typeof(Quaternion)) return;
        foreach (var component in type.Properties) component.Name = component.Name.ToLowerInvariant();
    }
}
