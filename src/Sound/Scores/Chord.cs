using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A chord, read from a name such as "Dm7", "F/A", "Bbmaj7" or "C7sus4".</summary>
internal sealed class Chord
{
    /// <summary>Intervals above the root for each chord type, in scale steps and in semitones.</summary>
    private static readonly Dictionary<string, (int Steps, int Semitones)[]> intervalsByType = new()
    {
        [""] = [(2, 4), (4, 7)], ["m"] = [(2, 3), (4, 7)], ["dim"] = [(2, 3), (4, 6)], ["aug"] = [(2, 4), (4, 8)], ["5"] = [(4, 7)],
        ["6"] = [(2, 4), (4, 7), (5, 9)], ["m6"] = [(2, 3), (4, 7), (5, 9)],
        ["7"] = [(2, 4), (4, 7), (6, 10)], ["m7"] = [(2, 3), (4, 7), (6, 10)], ["maj7"] = [(2, 4), (4, 7), (6, 11)],
        ["m7b5"] = [(2, 3), (4, 6), (6, 10)], ["dim7"] = [(2, 3), (4, 6), (6, 9)],
        ["9"] = [(2, 4), (6, 10), (8, 14)], ["m9"] = [(2, 3), (6, 10), (8, 14)], ["add9"] = [(2, 4), (4, 7), (8, 14)], ["7b9"] = [(2, 4), (6, 10), (8, 13)],
        ["sus2"] = [(1, 2), (4, 7)], ["sus4"] = [(3, 5), (4, 7)], ["7sus4"] = [(3, 5), (4, 7), (6, 10)],
    };

    /// <param name="name">Chord name, including a slash and the bass note if the bass isn't the root.</param>
    /// <param name="writtenKey">Key in which the tune is written.</param>
    /// <param name="playedKey">Key in which the tune is played. The chord is transposed to this key.</param>
    public Chord(string name, Key writtenKey, Key playedKey)
    {
        Name = name;
        var parts = name.Split('/');
        int rootLength = parts[0].Length > 1 && parts[0][1] is '#' or 'b' ? 2 : 1;
        var root = Read(parts[0][..rootLength]);
        if (!intervalsByType.TryGetValue(parts[0][rootLength..], out var intervals))
            throw new FormatException($"no chord is called '{name}'");

        Notes =
        [
            writtenKey.TransposeTo(playedKey, root),
            .. intervals.Select(n => writtenKey.TransposeTo(playedKey, new(root.Step + n.Steps, root.Semitone + n.Semitones))),
        ];
        Bass = parts.Length == 2 ? writtenKey.TransposeTo(playedKey, Read(parts[1])) : Notes[0];
    }

    public string Name { get; }

    /// <summary>Notes from the root upwards, in an arbitrary octave.</summary>
    public Pitch[] Notes { get; }

    /// <summary>Bass note, in an arbitrary octave. In a slash chord such as "F/A", this isn't the root.</summary>
    public Pitch Bass { get; }

    private static Pitch Read(string note) => Pitch.Read(note.ToLowerInvariant());

    /// <summary>Returns whether a MIDI note belongs to the chord or is its bass, in any octave.</summary>
    public bool Has(int semitone) => Notes.Append(Bass).Any(n => (n.Semitone - semitone) % 12 == 0);

    /// <summary>
    /// Returns the notes to play for this chord, as MIDI note numbers, lowest first. Chooses notes close to the previous ones and to the
    /// centre of the range, and avoids parallel fifths and octaves with the bass if possible.
    /// </summary>
    /// <param name="voiceCount">Number of notes to play at the same time.</param>
    /// <param name="center">MIDI note number at the centre of the range.</param>
    /// <param name="previous">Result for the previous chord, or null for the first chord.</param>
    /// <param name="previousBass">Bass of the previous chord.</param>
    public int[] GetVoicing(int voiceCount, int center, int[]? previous, Pitch? previousBass)
    {
        var notes = SelectNotes(voiceCount);
        int[] best = [];
        float minCost = float.MaxValue;
        for (int low = center - 12; low <= center + 4; low++)
        {
            if (!Contains(notes, low)) continue;
            var chord = Enumerable.Range(low, 12 * voiceCount).Where(s => Contains(notes, s)).Take(voiceCount).ToArray();
            float cost = Math.Abs((float)chord.Average() - center) * 1.2f + GetMovementCost(chord, previous, previousBass);
            if (cost < minCost) (minCost, best) = (cost, chord);
        }
        return best;
    }

    private static bool Contains(List<Pitch> notes, int semitone) => notes.Any(n => (n.Semitone - semitone) % 12 == 0);

    /// <summary>
    /// Selects the chord notes to play with the given number of voices. If there are too few, omits the fifth of a four-note chord, then
    /// the root, which the bass plays anyway.
    /// </summary>
    private List<Pitch> SelectNotes(int voiceCount)
    {
        var notes = Notes.ToList();
        if (notes.Count > voiceCount) notes.RemoveAt(notes.Count > 3 && Notes[2].Step - Notes[0].Step == 4 ? 2 : 0);
        if (notes.Count > voiceCount) notes.RemoveAt(0);
        return notes;
    }

    /// <summary>
    /// Returns the cost of moving from the previous chord: the total movement of all voices in semitones, plus 3 for each parallel fifth or
    /// octave with the bass.
    /// </summary>
    private float GetMovementCost(int[] chord, int[]? previous, Pitch? previousBass)
    {
        if (previous == null) return 0;

        float effort = 0;
        for (int i = 0; i < chord.Length; i++)
        {
            effort += Math.Abs(chord[i] - previous[i]);
            if (previousBass is not { } bass || chord[i] == previous[i]) continue;

            int previousInterval = previous[i] - bass.Semitone;
            int interval = chord[i] - Bass.Semitone;
            if (previousInterval % 12 is 0 or 7 && (interval - previousInterval) % 12 == 0) effort += 3;
        }
        return effort;
    }
}
