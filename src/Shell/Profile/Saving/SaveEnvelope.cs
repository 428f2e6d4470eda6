using System.Buffers.Binary;

namespace Kelthorn.Profile;

/// <summary>File format of the saved profile: a binary stream that contains a single byte array.</summary>
public static class SaveEnvelope
{
    /// <summary>Marks the elements of the array as bytes.</summary>
    private const byte ByteElements = 2;

    /// <summary>Marks the end of the stream.</summary>
    private const byte End = 11;

    /// <summary>Stream header and start of the array. The length of the array follows.</summary>
    private static readonly byte[] head = [0, 1, 0, 0, 0, 255, 255, 255, 255, 1, 0, 0, 0, 0, 0, 0, 0, 15, 1, 0, 0, 0];

    /// <summary>Position of the first content byte in the file.</summary>
    private static int Start => head.Length + sizeof(int) + 1;

    public static byte[] Wrap(byte[] content)
    {
        byte[] file = [.. head, 0, 0, 0, 0, ByteElements, .. content, End];
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(head.Length), content.Length);
        return file;
    }

    /// <exception cref="InvalidDataException">The file has a different format or is incomplete.</exception>
    public static byte[] Unwrap(byte[] file)
    {
        bool isWhole = file.Length > Start && file.AsSpan().StartsWith(head) && file[Start - 1] == ByteElements && file[^1] == End
            && BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(head.Length)) == file.Length - Start - 1;
        return isWhole ? file[Start..^1] : throw new InvalidDataException("The file isn't a saved game, or it is incomplete.");
    }
}
