using Morvek.Common;

namespace Kelthorn.Content;

/// <summary>
/// Obfuscates text so that players can't easily edit it. The random key is stored at the end of the encoded data. Only characters up to
/// U+00FF are supported, because each character is stored in a single byte.
/// </summary>
public static class RandomKeyCipher
{
    public static byte[] Encode(string text, int keyLength)
    {
        if (keyLength < 1) throw new ArgumentException("KeyLen should be more than 0.");
        byte[] key = Rnd.RandomByteArray(keyLength);
        return [.. text.Select((letter, i) => (byte)((byte)letter ^ key[i % keyLength])), .. key];
    }

    public static string Decode(byte[] data, int keyLength)
    {
        if (data.Length < keyLength) throw new ArgumentException("KeyLen couldn't more than bytes.Length.");
        return string.Create(data.Length - keyLength, (data, keyLength), static (text, source) =>
        {
            ReadOnlySpan<byte> key = source.data.AsSpan(^source.keyLength..);
            for (int i = 0; i < text.Length; i++) text[i] = (char)(source.data[i] ^ key[i % key.Length]);
        });
    }
}
