using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Simple cipher that keeps people from reading or editing data by hand. It isn't secure, because its keys are part of the game.
/// </summary>
/// <param name="additive">Key bytes that are alternately added to the data and subtracted from it.</param>
/// <param name="xor">Key bytes for XORing the result.</param>
public sealed class TwoKeyCipher(byte[] additive, byte[] xor)
{
    public byte[] Encode(byte[] data) => [.. data.Select((value, i) => (byte)((value + Shift(i, data.Length)) ^ xor[i % xor.Length]))];

    public byte[] Decode(byte[] data) => [.. data.Select((value, i) => (byte)((value ^ xor[i % xor.Length]) - Shift(i, data.Length)))];

    private int Shift(int i, int length) => (length + i).IsEven() ? additive[i % additive.Length] : -additive[i % additive.Length];
}
