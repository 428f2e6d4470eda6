using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A tonic and a scale. A tune written in one key can be heard in another: each step keeps its place in the scale.</summary>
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

    public static Key Read(string tonic, string scale) =>
        new(Pitch.Read(tonic), scales.TryGetValue(scale, out var s) ? s : throw new FormatException($"no scale is called '{scale}'; there are {string.Join(", ", scales.Keys)}"));

    /// <summary>Semitones that a note stands above its place in this scale: 1 for a sharpened one.</summary>
    public int Off(Pitch p)
    {
        var (octave, degree) = Place(p);
        return p.Semitone - Tonic.Semitone - 12 * octave - Scale[degree];
    }

    /// <summary>The note that says in another key what this one says here.</summary>
    public Pitch To(Key other, Pitch p)
    {
        var (octave, degree) = Place(p);
        int up = other.Tonic.Semitone - Tonic.Semitone, shorter = up > 6 ? -1 : up < -6 ? 1 : 0;       // an octave, when that is the shorter way
        return new(
            other.Tonic.Step + 7 * (octave + shorter) + degree,
            other.Tonic.Semitone + 12 * (octave + shorter) + other.Scale[degree] + Off(p));
    }

    private (int Octave, int Degree) Place(Pitch p)
    {
        int step = p.Step - Tonic.Step, octave = (int)MathF.Floor(step / 7f);
        return (octave, step - 7 * octave);
    }
}
