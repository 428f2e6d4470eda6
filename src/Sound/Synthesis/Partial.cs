namespace Kelthorn.Sound.Synthesis;

/// <summary>One of the sine tones that make up the sound of a struck object.</summary>
/// <param name="Ratio">Frequency, as a multiple of the object's pitch.</param>
/// <param name="Gain">Gain in dB.</param>
/// <param name="RingFactor">How long the partial rings, as a multiple of the object's ring time.</param>
internal readonly record struct Partial(float Ratio, float Gain, float RingFactor)
{
    /// <summary>Reads a partial in the form "ratio:gain:ring", such as "2.57:-4:.6".</summary>
    public static Partial Read(string text) => text.Split(':').Select(WordReader.ParseNumber).ToArray() is [var ratio, var gain, var ring]
        ? new(ratio, gain, ring)
        : throw new FormatException($"'{text}' is not of the form pitch:gain:ring");
}
