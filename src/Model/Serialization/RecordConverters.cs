using Nerdbank.MessagePack;
using PolyType;
using PolyType.Abstractions;

namespace Kelthorn.Serialization;

/// <summary>Creates converters that preserve the order of a <see cref="Stack{T}"/>. The default converter would reverse it.</summary>
internal sealed class StackConverterFactory : IMessagePackConverterFactory, ITypeShapeFunc
{
    public MessagePackConverter? CreateConverter(Type type, ITypeShape? shape, in ConverterContext context) =>
        type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Stack<>)
            ? (MessagePackConverter?)((IEnumerableTypeShape)shape!).ElementType.Invoke(this)
            : null;

    object ITypeShapeFunc.Invoke<T>(ITypeShape<T> elementShape, object? state) => new Converter<T>(elementShape);

    private sealed class Converter<T>(ITypeShape<T> elementShape) : MessagePackConverter<Stack<T>>
    {
        public override Stack<T>? Read(ref MessagePackReader reader, SerializationContext context)
        {
            if (reader.TryReadNil()) return null;
            context.DepthStep();
            var converter = context.GetConverter(elementShape);
            var stack = new Stack<T>();
            for (int count = reader.ReadArrayHeader(); count > 0; count--) stack.Push(converter.Read(ref reader, context)!);
            return stack;
        }

        public override void Write(ref MessagePackWriter writer, in Stack<T>? stack, SerializationContext context)
        {
            if (stack is null)
            {
                writer.WriteNil();
                return;
            }
            context.DepthStep();
            var converter = context.GetConverter(elementShape);
            writer.WriteArrayHeader(stack.Count);
            foreach (var item in stack.Reverse()) converter.Write(ref writer, item, context);
        }
    }
}

/// <summary>
/// Stores dates in UTC. Local dates from older versions are converted when they are read. Dates of unspecified kind, such as
/// <see cref="DateTime.MinValue"/>, are stored as ticks, because the standard format rejects them.
/// </summary>
internal sealed class UtcDateTimeConverter : MessagePackConverter<DateTime>
{
    /// <summary>Length of the array that stores a date of unspecified kind: its ticks and its <see cref="DateTimeKind"/>.</summary>
    private const int ArrayLength = 2;

    public override DateTime Read(ref MessagePackReader reader, SerializationContext context)
    {
        if (reader.NextMessagePackType != MessagePackType.Array) return reader.ReadDateTime();

        int length = reader.ReadArrayHeader();
        var (ticks, kind) = length == ArrayLength ? (reader.ReadInt64(), (DateTimeKind)reader.ReadInt32()) : default;
        if (length != ArrayLength || !Enum.IsDefined(kind) || ticks < DateTime.MinValue.Ticks || ticks > DateTime.MaxValue.Ticks)
            throw new MessagePackSerializationException("Invalid date.");

        return kind == DateTimeKind.Local ? new DateTime(ticks, kind).ToUniversalTime() : new(ticks, kind);
    }

    public override void Write(ref MessagePackWriter writer, in DateTime value, SerializationContext context)
    {
        if (value.Kind != DateTimeKind.Unspecified)
        {
            writer.Write(value.ToUniversalTime());
            return;
        }
        writer.WriteArrayHeader(ArrayLength);
        writer.Write(value.Ticks);
        writer.Write((int)value.Kind);
    }
}

/// <summary>Rejects NaN and infinity when reading floats.</summary>
internal sealed class FiniteFloatConverter : MessagePackConverter<float>
{
    public override float Read(ref MessagePackReader reader, SerializationContext context)
    {
        float value = reader.ReadSingle();
        if (!float.IsFinite(value)) throw new MessagePackSerializationException($"{value} isn't a finite number.");
        return value;
    }

    public override void Write(ref MessagePackWriter writer, in float value, SerializationContext context) => writer.Write(value);
}

/// <summary>Creates converters that reject undefined enumeration values.</summary>
internal sealed class DefinedEnumConverterFactory : IMessagePackConverterFactory, ITypeShapeFunc
{
    public MessagePackConverter? CreateConverter(Type type, ITypeShape? shape, in ConverterContext context) =>
        type.IsEnum ? (MessagePackConverter?)shape!.Invoke(this) : null;

    object ITypeShapeFunc.Invoke<T>(ITypeShape<T> shape, object? state) => new Converter<T>();

    private sealed class Converter<T> : MessagePackConverter<T>
    {
        public override T Read(ref MessagePackReader reader, SerializationContext context) =>
            Enum.ToObject(typeof(T), reader.ReadInt64()) is var value && Enum.IsDefined(typeof(T), value)
                ? (T)value
                : throw new MessagePackSerializationException($"{typeof(T).Name} has no {value}.");

        public override void Write(ref MessagePackWriter writer, in T? value, SerializationContext context) => writer.Write(Convert.ToInt64(value));
    }
}
