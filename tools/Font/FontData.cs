using System.Text;

namespace Kelthorn.Tools.Font;

/// <summary>Memory stream for writing a font file's binary data. All numbers are written in big-endian order.</summary>
internal sealed class FontData : MemoryStream
{
    public FontData U8(int value)
    {
        WriteByte((byte)value);
        return this;
    }

    public FontData U16(params IEnumerable<int> values)
    {
        foreach (int value in values) U8(value >> 8).U8(value);
        return this;
    }

    public FontData U32(params IEnumerable<long> values)
    {
        foreach (long value in values) U16((int)(value >> 16) & 0xffff, (int)value & 0xffff);
        return this;
    }

    public FontData Text(string text, Encoding encoding)
    {
        Write(encoding.GetBytes(text));
        return this;
    }

    public FontData PadTo4()
    {
        while (Length % 4 != 0) U8(0);
        return this;
    }
}
