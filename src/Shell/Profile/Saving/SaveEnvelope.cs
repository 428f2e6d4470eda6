using System.Buffers.Binary;

namespace Kelthorn.Profile;

/// <summary>The form of the save files: a stream that holds one array of bytes.</summary>
public static class SaveEnvelope
{
    private const byte ByteElements = 2, End = 11;

    /// <summary>Header, then the beginning of an array of a plain type; its length follows.</summary>
    private static readonly byte[] head = [0, 1, 0, 0, 0, 255, 255, 255, 255, 1, 0, 0, 0, 0, 0, 0, 0, 15, 1, 0, 0, 0];

    private static int Start => head.Length + sizeof(int) + 1;

    public static byte[] Wrap(byte[] content)
    {
        byte[] file = [.. head, 0, 0, 0, 0, ByteElements, .. content, End];
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(head.Length), content.Length);
        return file;
    }

    /// <exception cref="InvalidDataException">It is no such file, or not the whole of it.</exception>
    public static byte[] Unwrap(byte[] file)
    {
        bool isWhole = file.Length > Start && file.AsSpan().StartsWith(head) && file[Start - 1] == ByteElements && file[^1] == End
            && BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(head.Length)) == file.Length - Start - 1;
        return isWhole ? file[Start..^1] : throw new InvalidDataException("This is no saved game, or not the whole of it.");
    }
}
