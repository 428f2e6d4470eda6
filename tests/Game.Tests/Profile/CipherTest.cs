using Kelthorn.Profile;

namespace Kelthorn.Tests.Profile;

public sealed class CipherTest
{
    /// <summary>
    /// The expected bytes were calculated by hand. Whether the first key byte is added or subtracted depends on the length of the data.
    /// </summary>
    [TestCase(new byte[] { 10, 10, 10, 250 }, new byte[] { 11 ^ 4, 8 ^ 5, 13 ^ 6, 249 ^ 7 })]
    [TestCase(new byte[] { 0, 10, 10 }, new byte[] { 255 ^ 4, 12 ^ 5, 7 ^ 6 })]
    [TestCase(new byte[0], new byte[0])]
    public void KeyBytesAreAlternatelyAddedAndSubtracted(byte[] plain, byte[] encoded)
    {
        var cipher = new TwoKeyCipher([1, 2, 3], [4, 5, 6, 7]);
        Assert.That(cipher.Encode(plain), Is.EqualTo(encoded));
        Assert.That(cipher.Decode(encoded), Is.EqualTo(plain));
    }
}
