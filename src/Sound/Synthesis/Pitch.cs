namespace Kelthorn.Sound.Synthesis;

/// <summary>A musical note. G sharp and A flat are the same semitone, but different steps of the scale.</summary>
/// <param name="Step">Number of scale steps above c0, ignoring sharps and flats. An octave has seven steps.</param>
/// <param name="Semitone">MIDI note number. 69 is a4 (440 Hz), and an octave has twelve semitones.</param>
internal readonly record struct Pitch(int Step, int Semitone)
{
    private const string Letters = "cdefgab";

    /// <summary>Semitones above c for each natural note (without sharps and flats), from c to b.</summary>
    private static readonly int[] naturalSemitones = [0, 2, 4, 5, 7, 9, 11];

    public float Hz => ToHz(Semitone);

    /// <summary>Octave in which the note is written. It can sound in another one: b#3 sounds like c4.</summary>
    public int Octave => (int)MathF.Floor(Step / 7f);

    /// <summary>Converts a MIDI note number, which can be fractional, to a frequency. 69 is a4 (440 Hz).</summary>
    public static float ToHz(float semitone) => 440 * MathF.Pow(2, (semitone - 69) / 12);

    public Pitch AddOctaves(int octaves) => new(Step + 7 * octaves, Semitone + 12 * octaves);

    /// <summary>Parses a note such as "c4", "bb3" or "f#5". Uses the given octave if the text doesn't contain one.</summary>
    public static bool TryRead(string text, out Pitch pitch, int octave = 0)
    {
        pitch = default;
        int letter = text.Length == 0 ? -1 : Letters.IndexOf(text[0]);
        if (letter < 0) return false;

        int sharps = 0;                                     // negative for flats
        int i = 1;
        for (; i < text.Length && text[i] is '#' or 'b'; i++) sharps += text[i] == '#' ? 1 : -1;
        if (i < text.Length && !int.TryParse(text.AsSpan(i), out octave)) return false;

        pitch = new(letter + 7 * octave, naturalSemitones[letter] + sharps + 12 * (octave + 1));
        return true;
    }

    /// <summary>
    /// Parses a note such as "c4", "bb3" or "f#5", or throws a <see cref="FormatException"/>. Uses the given octave if the text doesn't
    /// contain one.
    /// </summary>
    public static Pitch Read(string text, int octave = 0) =>
        TryRead(text, out var pitch, octave) ? pitch : throw new FormatException($"'{text}' is no note");

    public override string ToString()
    {
        int letter = Step - 7 * Octave;
        int sharps = Semitone - 12 * (Octave + 1) - naturalSemitones[letter];
        return Letters[letter] + new string(sharps > 0 ? '#' : 'b', Math.Abs(sharps)) + Octave;
    }
}
