/*
 * Wraps BitConverter so that the argument's compile-time type picks the overload and thus the
 * array length: 1 as a short gives 2 bytes, as an int 4, as a long 8.
 */
namespace Morvek.Common;

/// <summary>Converts numbers to bytes in little-endian order.</summary>
public static class GetBytesExtensions
{
    /// <summary>
    /// Gives the 2 bytes of one UTF-16 code unit, even for ASCII characters.
    /// </summary>
    public static byte[] GetBytes(this char value) => BitConverter.GetBytes(value);

    public static byte[] GetBytes(this short value) => BitConverter.GetBytes(value);

    public static byte[] GetBytes(this ushort value) => BitConverter.GetBytes(value);

    public static byte[] GetBytes(this int value) => BitConverter.GetBytes(value);

    public static byte[] GetBytes(this uint value) => BitConverter.GetBytes(value);

    /// <summary>
    /// Copies the raw IEEE 754 bits without rounding to an integer.
    /// </summary>
    public static byte[] GetBytes(this float value) => BitConverter.GetBytes(value);

    public static byte[] GetBytes(this long value) => BitConverter.GetBytes(value);

    public static byte[] GetBytes(this ulong value) => BitConverter.GetBytes(value);

    public static byte[] GetBytes(this double value) => BitConverter.GetBytes(value);
}
