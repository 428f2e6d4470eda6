using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Keeps bytes from being read or changed by hand. It hides nothing from anybody who has the game.</summary>
/// <param name="additive">Added to one byte and taken from the next, in turn.</param>
/// <param name="xor">Laid over the sum.</param>
public sealed class TwoKeyCipher(byte[] additive, byte[] xor)
{
    public byte[] Encode(byte[] data) => [.. data.Select((value, i) => (byte)((value + Shift(i, data.Length)) ^ xor[i % xor.Length]))];

    public byte[] Decode(byte[] data) => [.. data.Select((value, i) => (byte)((value ^ xor[i % xor.Length]) - Shift(i, data.Length)))];

    private int Shift(int i, int length) => (length + i).IsEven() ? additive[i % additive.Length] : -additive[i % additive.Length];
}
