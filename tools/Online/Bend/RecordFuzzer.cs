using System.Buffers;
using System.Diagnostics.CodeAnalysis;
using Nerdbank.MessagePack;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Changes one random value in a serialized record. This works with any type of record, because MessagePack also stores the type of each
/// value.
/// </summary>
internal sealed class RecordFuzzer(Random random)
{
    /// <summary>Upper limit for the random length of a changed list.</summary>
    private const int MaxListLength = 3000;

    /// <summary>Integers that are likely to cause errors.</summary>
    private static readonly long[] riskyIntegers = [0, 1, -1, 2, 7, 31, 32, 255, 256, 10_000, 65_535, int.MaxValue, int.MinValue, uint.MaxValue, long.MaxValue];

    /// <summary>Floating-point numbers that are likely to cause errors.</summary>
    private static readonly float[] riskyFloats =
        [0, 1, -1, 0.5f, 2, 60, 1000, 1e9f, -1e9f, float.MaxValue, float.MinValue, float.Epsilon, float.NaN, float.PositiveInfinity, float.NegativeInfinity];

    /// <summary>Number of values to copy before reaching the one to change.</summary>
    private int valuesBeforeChange;

    /// <summary>Returns a copy with one changed value. If the bytes aren't a valid record, returns them unchanged.</summary>
    public byte[] Fuzz(byte[] record)
    {
        try
        {
            // First make a copy without any changes, to count the values.
            valuesBeforeChange = int.MaxValue;
            Copy(record);
            int values = int.MaxValue - valuesBeforeChange;

            valuesBeforeChange = random.Next(values);
            return Copy(record);
        }
        catch (Exception error) when (error is MessagePackSerializationException or EndOfStreamException or OverflowException)
        {
            return record;
        }
    }

    private byte[] Copy(byte[] record)
    {
        var copy = new ArrayBufferWriter<byte>();
        var writer = new MessagePackWriter(copy);
        var reader = new MessagePackReader(record);
        Copy(ref reader, ref writer);
        writer.Flush();
        return copy.WrittenSpan.ToArray();
    }

    /// <summary>Copies the next value and everything inside it. Changes it if it is the selected value.</summary>
    private void Copy(ref MessagePackReader reader, ref MessagePackWriter writer)
    {
        bool isSelected = valuesBeforeChange-- == 0;
        if (isSelected && random.Next(8) == 0)
        {
            reader.Skip(new());
            WriteRandomValue(ref writer);
            return;
        }

        switch (reader.NextMessagePackType)
        {
            case MessagePackType.Integer:
                long number = reader.ReadInt64();
                writer.Write(isSelected ? Change(number) : number);
                break;
            case MessagePackType.Float:
                float value = reader.ReadSingle();
                writer.Write(isSelected ? Change(value) : value);
                break;
            case MessagePackType.Boolean: writer.Write(reader.ReadBoolean() != isSelected); break;
            case MessagePackType.String:
                string text = reader.ReadString()!;
                writer.Write(isSelected ? Change(text) : text);
                break;
            case MessagePackType.Binary:
                byte[] bytes = reader.ReadBytes()!.Value.ToArray();
                writer.Write(isSelected ? Change(bytes) : bytes);
                break;
            case MessagePackType.Array: CopyList(ref reader, ref writer, isSelected); break;
            case MessagePackType.Map:
                int members = reader.ReadMapHeader();
                writer.WriteMapHeader(members);
                for (int i = 0; i < members; i++)
                {
                    writer.Write(reader.ReadString());
                    Copy(ref reader, ref writer);
                }
                break;
            default: writer.WriteRaw(reader.ReadRaw(new SerializationContext())); break;
        }
    }

    /// <summary>
    /// Copies a list. If it is the selected value, the copy is shorter, longer or much longer. Additional elements repeat the last one.
    /// </summary>
    private void CopyList(ref MessagePackReader reader, ref MessagePackWriter writer, bool isSelected)
    {
        int count = reader.ReadArrayHeader();
        int newCount = isSelected ? PickLength(count) : count;
        if (count == 0) newCount = 0;

        writer.WriteArrayHeader(newCount);
        for (int i = 0; i < count; i++)
        {
            var elementStart = reader;
            if (i < newCount) Copy(ref reader, ref writer);
            else reader.Skip(new());

            for (int more = count; i == count - 1 && more < newCount; more++)
            {
                var element = elementStart;
                writer.WriteRaw(element.ReadRaw(new SerializationContext()));
            }
        }
    }

    private int PickLength(int count) => random.Next(3) switch
    {
        0 => random.Next(count + 1),
        1 => count + 1,
        _ => random.Next(MaxListLength),
    };

    private long Change(long number) => random.Next(3) switch
    {
        0 => number + random.Next(-2, 3),
        1 => random.Next(20),
        _ => riskyIntegers[random.Next(riskyIntegers.Length)],
    };

    private float Change(float number) => random.Next(4) switch
    {
        0 => -number,
        1 => number * (0.5f + random.NextSingle()),
        2 => number + random.Next(-3, 4),
        _ => riskyFloats[random.Next(riskyFloats.Length)],
    };

    [SuppressMessage("Globalization", "CA1303", Justification = "No text for a player")]
    private string Change(string text) => random.Next(4) switch
    {
        0 => "",
        1 => new string('w', random.Next(40_000)),
        2 => text + "\n\u202e<b>\0",
        _ => text[..random.Next(text.Length + 1)],
    };

    /// <summary>Returns different binary data: usually the same record with one changed value, otherwise random bytes.</summary>
    private byte[] Change(byte[] bytes)
    {
        if (random.Next(3) > 0) return new RecordFuzzer(random).Fuzz(bytes);
        byte[] changed = new byte[random.Next(bytes.Length + 40)];
        random.NextBytes(changed);
        return changed;
    }

    private void WriteRandomValue(ref MessagePackWriter writer)
    {
        switch (random.Next(5))
        {
            case 0: writer.WriteNil(); break;
            case 1: writer.Write(riskyIntegers[random.Next(riskyIntegers.Length)]); break;
            case 2: writer.Write(riskyFloats[random.Next(riskyFloats.Length)]); break;
            case 3: writer.Write("anything"); break;
            default: writer.WriteArrayHeader(int.MaxValue); break; // longer than the data
        }
    }
}
