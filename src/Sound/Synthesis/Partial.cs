namespace Kelthorn.Sound.Synthesis;

/// <summary>One tone of a struck body: its pitch as a multiple of the lowest, its gain in dB, and how long it rings beside the lowest.</summary>
internal readonly record struct Partial(float Ratio, float Gain, float Ring)
{
    /// <summary>"2.57:-4:.6"</summary>
    public static Partial Read(string text) => text.Split(':').Select(BookWords.Number).ToArray() is [var ratio, var gain, var ring]
        ? new(ratio, gain, ring)
        : throw new FormatException($"'{text}' is not of the form pitch:gain:ring");
}
