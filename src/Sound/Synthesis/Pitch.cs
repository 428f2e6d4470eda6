namespace Kelthorn.Sound.Synthesis;

/// <summary>A note by letter and by sound: g# and ab sound alike (Semitone) but stand on different steps of a scale (Step).</summary>
internal readonly record struct Pitch(int Step, int Semitone)
{
    private const string Letters = "cdefgab";
    private static readonly int[] white = [0, 2, 4, 5, 7, 9, 11];

    /// <summary>Semitone 69 is a4, 440 Hz.</summary>
    public float Hz => ToHz(Semitone);

    /// <summary>The octave in which it is written.</summary>
    public int Octave => (int)MathF.Floor(Step / 7f);

    public static float ToHz(float semitone) => 440 * MathF.Pow(2, (semitone - 69) / 12);

    public Pitch Up(int octaves) => new(Step + 7 * octaves, Semitone + 12 * octaves);

    /// <summary>"c4", "bb3", "f#5". Without a digit it stands in the given octave.</summary>
    public static bool TryRead(string text, out Pitch pitch, int octave = 0)
    {
        pitch = default;
        int letter = text.Length == 0 ? -1 : Letters.IndexOf(text[0]);
        if (letter < 0) return false;

        int sharp = 0, i = 1;
        for (; i < text.Length && text[i] is '#' or 'b'; i++) sharp += text[i] == '#' ? 1 : -1;
        if (i < text.Length && !int.TryParse(text.AsSpan(i), out octave)) return false;
        pitch = new(letter + 7 * octave, white[letter] + sharp + 12 * (octave + 1));
        return true;
    }

    public static Pitch Read(string text, int octave = 0) =>
        TryRead(text, out var pitch, octave) ? pitch : throw new FormatException($"'{text}' is no note");

    public override string ToString()
    {
        int letter = Step - 7 * Octave, sharp = Semitone - 12 * (Octave + 1) - white[letter];
        return Letters[letter] + new string(sharp > 0 ? '#' : 'b', Math.Abs(sharp)) + Octave;
    }
}
