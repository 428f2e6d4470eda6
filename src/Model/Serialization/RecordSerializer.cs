using System.Reflection;
using Nerdbank.MessagePack;
using PolyType;

namespace Kelthorn.Serialization;

/// <summary>Records as MessagePack, members matched by name. The player's own saves are read forgivingly, what others send strictly.</summary>
internal static class RecordSerializer
{
    private const int MaxReceivedBytes = 256 * 1024;

    private static readonly MessagePackSerializer saved = new MessagePackSerializer
    {
        DeserializeDefaultValues = DeserializeDefaultValuesPolicy.AllowMissingValuesForRequiredProperties,
        // An object that is met twice is written twice. References would be numbers that all shift when a later version drops a member.
        PreserveReferences = ReferencePreservationMode.Off,
        Converters = [new UtcDateTimeConverter()],
        ConverterFactories = [new StackConverterFactory()],
        ComparerProvider = null, // the usual ones: only others' keys can be chosen to collide
    };

    private static readonly MessagePackSerializer received = new()
    {
        StartingContext = new() { MaxDepth = 16 },
        Converters = [new FiniteFloatConverter()],
        ConverterFactories = [new DeclaredEnumFactory()],
    };

    public static byte[] Write<T>(T record) where T : notnull => Kind<T>.Serializer.Serialize(record, Kind<T>.Shape);

    /// <exception cref="BadRecordException">The bytes are no such record.</exception>
    public static T Read<T>(byte[] bytes) where T : notnull
    {
        var serializer = Kind<T>.Serializer;
        if (serializer == received && bytes.Length > MaxReceivedBytes) throw new BadRecordException($"{typeof(T).Name} has {bytes.Length} bytes.");
        try
        {
            return serializer.Deserialize(bytes, Kind<T>.Shape) ?? throw new BadRecordException($"{typeof(T).Name} is missing.");
        }
        catch (MessagePackSerializationException error)
        {
            throw new BadRecordException($"{typeof(T).Name} can't be read: {error.GetBaseException().Message}", error);
        }
    }

    /// <summary>The first message of a kind takes some hundredths of a second, which a battle doesn't have. For a worker thread.</summary>
    public static void PreparePayloads()
    {
        var prepare = typeof(RecordSerializer).GetMethod(nameof(Prepare), BindingFlags.NonPublic | BindingFlags.Static)!;
        var kinds = typeof(Payloads).GetInterfaces().Where(static face => face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IShapeable<>));
        foreach (var kind in kinds.Select(static face => face.GenericTypeArguments[0]).Where(static kind => kind.IsValueType)) prepare.MakeGenericMethod(kind).Invoke(null, null);
    }

    private static void Prepare<T>() where T : struct
    {
        try { Read<T>(Write(default(T))); }
        catch (BadRecordException)
        {
            // An empty one may lack something. By now the kind is known nevertheless.
        }
    }

    private static class Kind<T>
    {
        private static readonly MessagePackSerializer? serializer =
            typeof(Payloads).IsAssignableTo(typeof(IShapeable<T>)) ? received : typeof(SavedRecords).IsAssignableTo(typeof(IShapeable<T>)) ? saved : null;

        public static MessagePackSerializer Serializer =>
            serializer ?? throw new NotSupportedException($"{typeof(T)} can't become bytes: add it to {nameof(Payloads)} or {nameof(SavedRecords)}.");

        public static ITypeShape<T> Shape { get; } = (ITypeShape<T>)Payloads.GeneratedTypeShapeProvider.GetTypeShape(typeof(T))!;
    }
}
