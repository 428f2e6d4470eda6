namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// A speech sound, described by its formants (mouth resonances) and the volumes of voice, breath and hiss. All volumes range from 0 to 1.
/// </summary>
/// <param name="Letter">Letter that represents this phoneme in sound files.</param>
/// <param name="FirstResonance">First formant of a male voice, in Hz.</param>
/// <param name="SecondResonance">Second formant, in Hz.</param>
/// <param name="ThirdResonance">Third formant, in Hz.</param>
/// <param name="VoiceVolume">Volume of the vocal cords.</param>
/// <param name="BreathVolume">Volume of the breath.</param>
/// <param name="HissHz">Centre frequency of the hiss in a consonant such as "s", in Hz, or 0 if there is no hiss.</param>
/// <param name="HissVolume">Volume of the hiss.</param>
internal sealed record Phoneme(
    char Letter,
    float FirstResonance, float SecondResonance, float ThirdResonance,
    float VoiceVolume, float BreathVolume,
    float HissHz = 0, float HissVolume = 0)
{
    private static readonly Dictionary<char, Phoneme> byLetter = new Phoneme[]
    {
        new('a', 760, 1250, 2550, 1, .05f), new('e', 530, 1850, 2550, 1, .05f), new('i', 290, 2300, 3000, .9f, .05f),
        new('o', 500, 880, 2450, 1, .05f), new('u', 330, 800, 2300, .9f, .05f), new('y', 640, 1200, 2400, 1, .05f),    // "y" is the vowel in "up"
        new('w', 300, 650, 2200, .7f, .03f), new('r', 420, 1100, 1600, .8f, .05f), new('l', 380, 1250, 2700, .7f, .03f),
        new('m', 250, 900, 2100, .6f, .02f), new('n', 270, 1450, 2300, .6f, .02f), new('g', 260, 1900, 2200, .4f, .1f),
        new('h', 600, 1400, 2500, 0, .8f), new('f', 400, 1200, 2400, 0, .1f, 5200, .12f), new('s', 300, 1700, 2600, 0, .05f, 7000, .2f),
        new('p', 400, 900, 2200, 0, .2f, 900, .3f), new('t', 400, 1700, 2600, 0, .2f, 5000, .35f), new('k', 400, 1800, 2300, 0, .3f, 2300, .4f),
        new('-', 400, 1200, 2400, 0, 0),                    // pause
    }.ToDictionary(l => l.Letter);

    /// <summary>
    /// Parses phonemes written as letters, each followed by its length in hundredths of a second. For example, "h4u14f6" is pronounced
    /// "huff".
    /// </summary>
    /// <returns>The phonemes, each with its end time in seconds.</returns>
    public static List<(Phoneme Phoneme, float End)> Read(string text)
    {
        List<(Phoneme, float)> phonemes = [];
        float end = 0;
        for (int i = 0; i < text.Length;)
        {
            if (!byLetter.TryGetValue(text[i], out var phoneme))
            {
                throw new FormatException($"there is no sound for the letter '{text[i]}' in \"{text}\"");
            }

            int lengthStart = ++i;
            while (i < text.Length && char.IsAsciiDigit(text[i])) i++;
            if (!int.TryParse(text.AsSpan(lengthStart, i - lengthStart), out int length))
            {
                throw new FormatException($"the letter '{phoneme.Letter}' has no length in \"{text}\"");
            }

            end += length / 100f;
            phonemes.Add((phoneme, end));
        }
        return phonemes;
    }
}
