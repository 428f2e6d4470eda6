using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelthorn.Profile;

/// <summary>Writes floats in the format expected by the flag server: 17 decimal places and no exponent.</summary>
public sealed class FloatJsonConverter : JsonConverter<float>
{
    public override float Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => reader.GetSingle();

    public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options) =>
        writer.WriteRawValue(value.ToString("F17", CultureInfo.InvariantCulture));
}
