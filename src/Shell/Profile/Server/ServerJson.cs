using System.Numerics;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using System.Text.Unicode;

namespace Kelthorn.Profile;

/// <summary>JSON as the flag server speaks it.</summary>
internal static class ServerJson
{
    private static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        RespectNullableAnnotations = true,
        Converters = { new FloatJsonConverter() },
        Encoder = JavaScriptEncoder.Create(WithoutFormSigns()),
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { NameComponents } },
    };

    public static string Write<T>(T value) => JsonSerializer.Serialize(value, options);

    /// <summary>Nothing for an empty text.</summary>
    /// <exception cref="JsonException">The text is no such record.</exception>
    public static T? Read<T>(ReadOnlySpan<byte> json) => json.IsEmpty ? default : JsonSerializer.Deserialize<T>(json, options);

    /// <summary>Some JSON goes into a form as it is, where these would end a field or become other letters. "&amp;" and "+" are written as numbers anyway.</summary>
    private static TextEncoderSettings WithoutFormSigns()
    {
        var letters = new TextEncoderSettings(UnicodeRanges.BasicLatin);
        letters.ForbidCharacter('%');
        return letters;
    }

    /// <summary>The only fields there are, those of vectors and rotations, are "x", "y", "z" and "w".</summary>
    private static void NameComponents(JsonTypeInfo type)
    {
        if (type.Type != typeof(Vector3) && type.Type != typeof(Quaternion)) return;
        foreach (var component in type.Properties) component.Name = component.Name.ToLowerInvariant();
    }
}
