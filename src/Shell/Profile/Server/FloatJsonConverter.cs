using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelthorn.Profile;

/// <summary>Numbers as the server reads them: 17 digits behind the point and never an exponent.</summary>
public sealed class FloatJsonConverter : JsonConverter<float>
{
    public override float Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => reader.GetSingle();

    public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options) => writer.WriteRawValue(value.ToString("F17", CultureInfo.InvariantCulture));
}
