using System.Text.Json;
using System.Text.Json.Serialization;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>The number of the kind decides what stands in <see cref="ArrowheadParams.Other"/>.</summary>
internal sealed class CloudArrowLevelConverter : JsonConverter<CloudArrowLevel>
{
    public override CloudArrowLevel Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        int type = TypeOf(reader);
        var kind = ArrowheadParams.KindOf((ArrowheadType)type);
        if (kind is null) GameLogger.LogError($"Unknown ArrowheadType with int value {type}", LogChannel.ArcheryGameplay);
        var written = (IArrowLevelDto)JsonSerializer.Deserialize(ref reader, typeof(ArrowLevelDto<>).MakeGenericType(kind ?? typeof(JsonElement)), options)!;
        return written.ToLevel();
    }

    public override void Write(Utf8JsonWriter writer, CloudArrowLevel value, JsonSerializerOptions options) => throw new NotImplementedException();

    /// <summary>Looks ahead: the reader is a copy.</summary>
    private static int TypeOf(Utf8JsonReader reader)
    {
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            bool isType = reader.ValueTextEquals(nameof(CloudArrowLevel.ArrowType));
            reader.Read();
            if (isType) return reader.TryGetInt32(out int type) ? type : throw new JsonException("ArrowType is a number here.");
            reader.Skip();
        }
        throw new JsonException("ArrowType is missing.");
    }

    internal interface IArrowLevelDto
    {
        CloudArrowLevel ToLevel();
    }

    internal sealed record ArrowLevelDto<T>(
        int ArrowType, bool IsDestroyable, bool IsIgnoreParts, ThrustBehavior ThrustBehavior, float MinThrustLength, float WaitTime, int Level,
        ArrowheadParamsDto<T> ArrowheadParams) : IArrowLevelDto where T : notnull
    {
        public CloudArrowLevel ToLevel() => new()
        {
            ArrowType = (ArrowheadType)ArrowType,
            IsDestroyable = IsDestroyable,
            IsIgnoreParts = IsIgnoreParts,
            ThrustBehavior = ThrustBehavior,
            MinThrustLength = MinThrustLength,
            WaitTime = WaitTime,
            Level = Level,
            ArrowheadParams = ArrowheadParams.ToParams(),
        };
    }

    internal sealed record ArrowheadParamsDto<T>(float ArrowDamage, int Strength, Aero AeroShift, T Other) where T : notnull
    {
        public ArrowheadParams? ToParams() => Other is JsonElement ? null : new(ArrowDamage, Strength, AeroShift, Other);
    }
}
