using System.Buffers.Binary;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Serialization;

/// <summary>
/// Writes and reads the three record types with a fixed layout: the envelope of every message, and two types that are sent many times per
/// second. All numbers are little-endian.
/// </summary>
public static class NetworkPayloadSerializer
{
    /// <summary>Size of the header before the variable-length data, in bytes.</summary>
    private const int MessageHeaderSize = 11, TimeredHeaderSize = 6, PullAimHeaderSize = 6;

    public static byte[] ToBytes(Message message)
    {
        byte[] bytes = [(byte)message.Type, .. new byte[MessageHeaderSize - 1], .. message.Data ?? []];
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(1), (ushort)message.Name);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(3), message.Num);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(7), message.RoomId);
        return bytes;
    }

    public static byte[] ToBytes(TimeredData data)
    {
        byte[] bytes = [.. new byte[TimeredHeaderSize], .. data.SubData ?? []];
        BinaryPrimitives.WriteSingleLittleEndian(bytes, data.Time);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(4), (ushort)data.CodeName);
        return bytes;
    }

    public static byte[] ToBytes(ArcherPullAimData data)
    {
        var aims = data.ListAims ?? [];
        var bytes = new byte[PullAimHeaderSize + sizeof(float) * aims.Count];
        bytes[0] = (byte)data.Loc.Side;
        bytes[1] = data.Loc.Num;
        BinaryPrimitives.WriteSingleLittleEndian(bytes.AsSpan(2), data.Pull);
        for (int i = 0; i < aims.Count; i++)
            BinaryPrimitives.WriteSingleLittleEndian(bytes.AsSpan(PullAimHeaderSize + sizeof(float) * i), aims[i]);
        return bytes;
    }

    /// <exception cref="BadRecordException">The bytes don't contain a valid message.</exception>
    public static Message MessageFromBytes(byte[] bytes)
    {
        CheckLength(nameof(Message), bytes, MessageHeaderSize);
        return new(
            RequireDefined((MessageType)bytes[0]),
            ReadCodeName(bytes, 1),
            BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(3)),
            BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(7)),
            ReadRemainder(bytes, MessageHeaderSize));
    }

    /// <exception cref="BadRecordException">The bytes don't contain a valid record of this type.</exception>
    public static TimeredData TimeredDataFromBytes(byte[] bytes)
    {
        CheckLength(nameof(TimeredData), bytes, TimeredHeaderSize);
        return new(ReadFloat(bytes, 0), ReadCodeName(bytes, 4), ReadRemainder(bytes, TimeredHeaderSize));
    }

    /// <exception cref="BadRecordException">The bytes don't contain a valid record of this type.</exception>
    public static ArcherPullAimData ArcherPullAimDataFromBytes(byte[] bytes)
    {
        CheckLength(nameof(ArcherPullAimData), bytes, PullAimHeaderSize);
        List<float> aims = [];
        for (int offset = PullAimHeaderSize; offset + sizeof(float) <= bytes.Length; offset += sizeof(float)) aims.Add(ReadFloat(bytes, offset));
        return new(new Location(RequireDefined((Side)bytes[0]), bytes[1]), ReadFloat(bytes, 2), aims);
    }

    private static void CheckLength(string typeName, byte[] bytes, int headerSize)
    {
        if (bytes.Length < headerSize) throw new BadRecordException($"{typeName} has only {bytes.Length} bytes.");
    }

    private static byte[]? ReadRemainder(byte[] bytes, int headerSize) => bytes.Length > headerSize ? bytes[headerSize..] : null;

    private static MsgCodeName ReadCodeName(byte[] bytes, int offset) =>
        RequireDefined((MsgCodeName)BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(offset)));

    private static float ReadFloat(byte[] bytes, int offset)
    {
        float value = BinaryPrimitives.ReadSingleLittleEndian(bytes.AsSpan(offset));
        if (!float.IsFinite(value)) throw new BadRecordException($"{value} isn't a finite number.");
        return value;
    }

    private static T RequireDefined<T>(T value) where T : struct, Enum =>
        Enum.IsDefined(value) ? value : throw new BadRecordException($"{typeof(T).Name} has no {value}.");
}
