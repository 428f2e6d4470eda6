using System.Text.Json;
using System.Text.Json.Serialization;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Reads the settings of an arrow level from JSON. The arrow type determines the type of <see cref="ArrowheadParams.Other"/>.
/// </summary>
internal sealed class CloudArrowLevelConverter : JsonConverter<CloudArrowLevel>
{
    public override CloudArrowLevel Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        int type = PeekArrowType(reader);
        var parameterType = ArrowheadParams.GetOtherType((ArrowheadType)type);
        if (parameterType is null)
            GameLogger.LogError($"Unknown ArrowheadType with int value {type}", LogChannel.ArcheryGameplay);

        var dtoType = typeof(ArrowLevelDto<>).MakeGenericType(parameterType ?? typeof(JsonElement));
        var dto = (IArrowLevelDto)JsonSerializer.Deserialize(ref reader, dtoType, options)!;
        return dto.ToLevel();
    }

    public override void Write(Utf8JsonWriter writer, CloudArrowLevel value, JsonSerializerOptions options) => throw new NotImplementedException();

    /// <summary>Returns the arrow type without advancing the caller's reader, because the reader is passed by value.</summary>
    private static int PeekArrowType(Utf8JsonReader reader)
    {
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            bool isType = reader.ValueTextEquals(nameof(CloudArrowLevel.ArrowType));
            reader.Read();
            if (isType)
                return reader.TryGetInt32(out int type) ? type : throw new JsonException("ArrowType must be a number.");
            reader.Skip();
        }
        throw new JsonException("ArrowType is missing.");
    }

    /// <summary>Settings of an arrow level in the JSON format of the settings files.</summary>
    internal interface IArrowLevelDto
    {
        CloudArrowLevel ToLevel();
    }

    /// <summary>Settings of an arrow level in the JSON format of the settings files.</summary>
    /// <typeparam name="T">Type of the parameters specific to the arrow type, such as <see cref="Fire"/>.</typeparam>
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
