using System.Reflection;
using Nerdbank.MessagePack;
using PolyType;

namespace Kelthorn.Serialization;

/// <summary>
/// Converts records to MessagePack and back. Members are matched by name. Saves may be incomplete, but data from other players is checked
/// strictly.
/// </summary>
internal static class RecordSerializer
{
    /// <summary>Maximum size of a payload from another player, in bytes.</summary>
    private const int MaxReceivedBytes = 256 * 1024;

    private static readonly MessagePackSerializer saveSerializer = new MessagePackSerializer
    {
        DeserializeDefaultValues = DeserializeDefaultValuesPolicy.AllowMissingValuesForRequiredProperties,
        // Objects that are referenced twice are written twice. References would be stored as numbers, which all shift when a later version
        // removes a member.
        PreserveReferences = ReferencePreservationMode.Off,
        Converters = [new UtcDateTimeConverter()],
        ConverterFactories = [new StackConverterFactory()],
        ComparerProvider = null, // default comparers: saves are trusted, so they need no protection from hash collision attacks
    };

    private static readonly MessagePackSerializer payloadSerializer = new()
    {
        StartingContext = new() { MaxDepth = 16 },
        Converters = [new FiniteFloatConverter()],
        ConverterFactories = [new DefinedEnumConverterFactory()],
    };

    public static byte[] Write<T>(T record) where T : notnull => RecordType<T>.Serializer.Serialize(record, RecordType<T>.Shape);

    /// <summary>Deserialises a record.</summary>
    /// <exception cref="BadRecordException">The bytes don't contain a valid record of this type.</exception>
    public static T Read<T>(byte[] bytes) where T : notnull
    {
        var serializer = RecordType<T>.Serializer;
        if (serializer == payloadSerializer && bytes.Length > MaxReceivedBytes)
            throw new BadRecordException($"{typeof(T).Name} has {bytes.Length} bytes.");

        try
        {
            return serializer.Deserialize(bytes, RecordType<T>.Shape) ?? throw new BadRecordException($"{typeof(T).Name} is missing.");
        }
        catch (MessagePackSerializationException error)
        {
            throw new BadRecordException($"{typeof(T).Name} can't be read: {error.GetBaseException().Message}", error);
        }
    }

    /// <summary>
    /// Warms up the serialiser for each payload type by writing and reading an empty record. Otherwise, the first message of a type would
    /// take a few hundredths of a second, which is too long during a battle. Call this on a worker thread.
    /// </summary>
    public static void PreparePayloads()
    {
        var prepare = typeof(RecordSerializer).GetMethod(nameof(Prepare), BindingFlags.NonPublic | BindingFlags.Static)!;
        var payloadTypes = typeof(Payloads).GetInterfaces()
            .Where(static interfaceType => interfaceType.IsGenericType && interfaceType.GetGenericTypeDefinition() == typeof(IShapeable<>))
            .Select(static interfaceType => interfaceType.GenericTypeArguments[0])
            .Where(static payloadType => payloadType.IsValueType);
        foreach (var payloadType in payloadTypes) prepare.MakeGenericMethod(payloadType).Invoke(null, null);
    }

    private static void Prepare<T>() where T : struct
    {
        try { Read<T>(Write(default(T))); }
        catch (BadRecordException)
        {
            // Some empty records are incomplete and can't be read. This doesn't matter, because the serialiser has been warmed up anyway.
        }
    }

    /// <summary>Serialiser and type shape of a record type.</summary>
    private static class RecordType<T>
    {
        private static readonly MessagePackSerializer? serializer = FindSerializer();

        public static MessagePackSerializer Serializer =>
            serializer
            ?? throw new NotSupportedException($"{typeof(T)} can't be serialised. Add it to {nameof(Payloads)} or {nameof(SavedRecords)}.");

        public static ITypeShape<T> Shape { get; } = (ITypeShape<T>)Payloads.GeneratedTypeShapeProvider.GetTypeShape(typeof(T))!;

        private static MessagePackSerializer? FindSerializer()
        {
            if (typeof(Payloads).IsAssignableTo(typeof(IShapeable<T>))) return payloadSerializer;
            if (typeof(SavedRecords).IsAssignableTo(typeof(IShapeable<T>))) return saveSerializer;
            return null;
        }
    }
}
