using System.Buffers.Binary;

namespace Kelthorn.Profile;

/// <summary>Converts encoded profiles to and from the save file format, a binary stream containing a single byte array.</summary>
public static class SaveEnvelope
{
    /// <summary>Type code that marks the array's elements as bytes.</summary>
    private const byte ByteElementType = 2;

    /// <summary>Last byte of the stream.</summary>
    private const byte EndOfStream = 11;

    /// <summary>Stream header and start of the byte array. The array length follows.</summary>
    private static readonly byte[] header = [0, 1, 0, 0, 0, 255, 255, 255, 255, 1, 0, 0, 0, 0, 0, 0, 0, 15, 1, 0, 0, 0];

    /// <summary>Offset of the first content byte in the file.</summary>
    private static int ContentStart => header.Length + sizeof(int) + 1;

    /// <summary>Converts an encoded profile to the save file format by adding the header and the end marker.</summary>
    public static byte[] Wrap(byte[] content)
    {
        byte[] file = [.. header, 0, 0, 0, 0, ByteElementType, .. content, EndOfStream];
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(header.Length), content.Length);
        return file;
    }

    /// <summary>Returns the encoded profile from a save file, without the header and the end marker.</summary>
    /// <exception cref="InvalidDataException">The file has a different format or is incomplete.</exception>
    public static byte[] Unwrap(byte[] file)
    {
        bool isValid = file.Length > ContentStart && file.AsSpan().StartsWith(header) && file[ContentStart - 1] == ByteElementType && file[^1] == EndOfStream
            && BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(header.Length)) == file.Length - ContentStart - 1;
        return isValid ? file[ContentStart..^1] : throw new InvalidDataException("The file isn't a saved game, or it is incomplete.");
    }
}
