using System.Buffers.Binary;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Serialization;

/// <summary>
/// Writes and reads the three record types with a fixed layout: the envelope of all messages, and data that is sent many times per second.
/// All numbers are little-endian.
/// </summary>
public static class NetworkPayloadSerializer
{
    /// <summary>Size of the header before the variable-length data, in bytes.</summary>
    private const int MessageHead = 11, TimeredHead = 6, PullAimHead = 6;

    public static byte[] ToBytes(Message message)
    {
        byte[] bytes = [(byte)message.Type, .. new byte[MessageHead - 1], .. message.Data ?? []];
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(1), (ushort)message.Name);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(3), message.Num);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(7), message.RoomId);
        return bytes;
    }

    public static byte[] ToBytes(TimeredData data)
    {
        byte[] bytes = [.. new byte[TimeredHead], .. data.SubData ?? []];
        BinaryPrimitives.WriteSingleLittleEndian(bytes, data.Time);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(4), (ushort)data.CodeName);
        return bytes;
    }

    public static byte[] ToBytes(ArcherPullAimData data)
    {
        var aims = data.ListAims ?? [];
        var bytes = new byte[PullAimHead + sizeof(float) * aims.Count];
        bytes[0] = (byte)data.Loc.Side;
        bytes[1] = data.Loc.Num;
        BinaryPrimitives.WriteSingleLittleEndian(bytes.AsSpan(2), data.Pull);
        for (int i = 0; i < aims.Count; i++)
            BinaryPrimitives.WriteSingleLittleEndian(bytes.AsSpan(PullAimHead + sizeof(float) * i), aims[i]);
        return bytes;
    }

    /// <exception cref="BadRecordException">The bytes don't contain a valid message.</exception>
    public static Message MessageFromBytes(byte[] bytes)
    {
        Check(nameof(Message), bytes, MessageHead);
        return new(
            Declared((MessageType)bytes[0]),
            ReadCode(bytes, 1),
            BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(3)),
            BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(7)),
            ReadTail(bytes, MessageHead));
    }

    /// <exception cref="BadRecordException">The bytes don't contain a valid record of this type.</exception>
    public static TimeredData TimeredDataFromBytes(byte[] bytes)
    {
        Check(nameof(TimeredData), bytes, TimeredHead);
        return new(ReadFloat(bytes, 0), ReadCode(bytes, 4), ReadTail(bytes, TimeredHead));
    }

    /// <exception cref="BadRecordException">The bytes don't contain a valid record of this type.</exception>
    public static ArcherPullAimData ArcherPullAimDataFromBytes(byte[] bytes)
    {
        Check(nameof(ArcherPullAimData), bytes, PullAimHead);
        List<float> aims = [];
        for (int at = PullAimHead; at + sizeof(float) <= bytes.Length; at += sizeof(float)) aims.Add(ReadFloat(bytes, at));
        return new(new Location(Declared((Side)bytes[0]), bytes[1]), ReadFloat(bytes, 2), aims);
    }

    private static void Check(string kind, byte[] bytes, int head)
    {
        if (bytes.Length < head) throw new BadRecordException($"{kind} has only {bytes.Length} bytes.");
    }

    private static byte[]? ReadTail(byte[] bytes, int head) => bytes.Length > head ? bytes[head..] : null;

    private static MsgCodeName ReadCode(byte[] bytes, int at) => Declared((MsgCodeName)BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(at)));

    private static float ReadFloat(byte[] bytes, int at)
    {
        float value = BinaryPrimitives.ReadSingleLittleEndian(bytes.AsSpan(at));
        if (!float.IsFinite(value)) throw new BadRecordException($"{value} isn't a finite number.");
        return value;
    }

    private static T Declared<T>(T value) where T : struct, Enum =>
        Enum.IsDefined(value) ? value : throw new BadRecordException($"{typeof(T).Name} has no {value}.");
}
