using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A musical key. The scale is given in semitones above the tonic.</summary>
internal sealed record Key(Pitch Tonic, int[] Scale)
{
    private static readonly Dictionary<string, int[]> scales = new()
    {
        ["major"] = [0, 2, 4, 5, 7, 9, 11],
        ["minor"] = [0, 2, 3, 5, 7, 8, 10],
        ["dorian"] = [0, 2, 3, 5, 7, 9, 10],
        ["phrygian"] = [0, 1, 3, 5, 7, 8, 10],
        ["lydian"] = [0, 2, 4, 6, 7, 9, 11],
        ["mixolydian"] = [0, 2, 4, 5, 7, 9, 10],
        ["gipsy"] = [0, 1, 4, 5, 7, 8, 10],
    };

    public static Key Read(string tonic, string scale)
    {
        var tonicPitch = Pitch.Read(tonic);
        if (!scales.TryGetValue(scale, out var semitones))
            throw new FormatException($"no scale is called '{scale}'; there are {string.Join(", ", scales.Keys)}");
        return new(tonicPitch, semitones);
    }

    /// <summary>
    /// Returns how far a note deviates from this key's scale, in semitones: 1 if raised, -1 if lowered, 0 if it belongs to the scale.
    /// </summary>
    public int GetAccidental(Pitch pitch)
    {
        var (octave, degree) = GetPosition(pitch);
        return pitch.Semitone - Tonic.Semitone - 12 * octave - Scale[degree];
    }

    /// <summary>Transposes a note from this key to another, up or down, whichever is closer. The note keeps its scale degree.</summary>
    public Pitch TransposeTo(Key other, Pitch pitch)
    {
        var (octave, degree) = GetPosition(pitch);
        int tonicShift = other.Tonic.Semitone - Tonic.Semitone;
        int octaveShift = 0;
        if (tonicShift > 6) octaveShift = -1;
        else if (tonicShift < -6) octaveShift = 1;
        return new(
            other.Tonic.Step + 7 * (octave + octaveShift) + degree,
            other.Tonic.Semitone + 12 * (octave + octaveShift) + other.Scale[degree] + GetAccidental(pitch));
    }

    /// <summary>Returns a note's octave relative to the tonic, and its scale degree from 0 (tonic) to 6.</summary>
    private (int Octave, int Degree) GetPosition(Pitch pitch)
    {
        int step = pitch.Step - Tonic.Step;
        int octave = (int)MathF.Floor(step / 7f);
        return (octave, step - 7 * octave);
    }
}
