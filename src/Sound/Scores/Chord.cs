using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>"Dm7", "F/A", "Bbmaj7", "C7sus4": its notes in octave 0 from the root up, and the bass.</summary>
internal sealed class Chord
{
    /// <summary>What stands above the root, in steps of the scale and in semitones.</summary>
    private static readonly Dictionary<string, (int Steps, int Semitones)[]> kinds = new()
    {
        [""] = [(2, 4), (4, 7)], ["m"] = [(2, 3), (4, 7)], ["dim"] = [(2, 3), (4, 6)], ["aug"] = [(2, 4), (4, 8)], ["5"] = [(4, 7)],
        ["6"] = [(2, 4), (4, 7), (5, 9)], ["m6"] = [(2, 3), (4, 7), (5, 9)],
        ["7"] = [(2, 4), (4, 7), (6, 10)], ["m7"] = [(2, 3), (4, 7), (6, 10)], ["maj7"] = [(2, 4), (4, 7), (6, 11)],
        ["m7b5"] = [(2, 3), (4, 6), (6, 10)], ["dim7"] = [(2, 3), (4, 6), (6, 9)],
        ["9"] = [(2, 4), (6, 10), (8, 14)], ["m9"] = [(2, 3), (6, 10), (8, 14)], ["add9"] = [(2, 4), (4, 7), (8, 14)], ["7b9"] = [(2, 4), (6, 10), (8, 13)],
        ["sus2"] = [(1, 2), (4, 7)], ["sus4"] = [(3, 5), (4, 7)], ["7sus4"] = [(3, 5), (4, 7), (6, 10)],
    };

    public Chord(string name, Key written, Key heard)
    {
        Name = name;
        var halves = name.Split('/');
        int letters = halves[0].Length > 1 && halves[0][1] is '#' or 'b' ? 2 : 1;
        var root = Read(halves[0][..letters]);
        if (!kinds.TryGetValue(halves[0][letters..], out var above)) throw new FormatException($"no chord is called '{name}'");
        Notes = [written.To(heard, root), .. above.Select(n => written.To(heard, new(root.Step + n.Steps, root.Semitone + n.Semitones)))];
        Bass = halves.Length == 2 ? written.To(heard, Read(halves[1])) : Notes[0];
    }

    public string Name { get; }
    public Pitch[] Notes { get; }
    public Pitch Bass { get; }

    private static Pitch Read(string note) => Pitch.Read(note.ToLowerInvariant());

    public bool Has(int semitone) => Notes.Append(Bass).Any(n => (n.Semitone - semitone) % 12 == 0);

    /// <summary>
    /// The chord for a few voices, so that each moves as little as it can from the chord before, near the middle of its range,
    /// and not side by side with the bass in fifths or octaves if it can be helped.
    /// </summary>
    public int[] Voice(int voices, int middle, int[]? before, Pitch? bassBefore)
    {
        var notes = Choose(voices);
        int[] best = [];
        float least = float.MaxValue;
        for (int low = middle - 12; low <= middle + 4; low++)
        {
            if (!Sounds(notes, low)) continue;
            var chord = Enumerable.Range(low, 12 * voices).Where(s => Sounds(notes, s)).Take(voices).ToArray();
            float cost = Math.Abs((float)chord.Average() - middle) * 1.2f + Effort(chord, before, bassBefore);
            if (cost < least) (least, best) = (cost, chord);
        }
        return best;
    }

    private static bool Sounds(List<Pitch> notes, int semitone) => notes.Any(n => (n.Semitone - semitone) % 12 == 0);

    /// <summary>With too few voices the fifth is missed least, then the root, which the bass has.</summary>
    private List<Pitch> Choose(int voices)
    {
        var notes = Notes.ToList();
        if (notes.Count > voices) notes.RemoveAt(notes.Count > 3 && Notes[2].Step - Notes[0].Step == 4 ? 2 : 0);
        if (notes.Count > voices) notes.RemoveAt(0);
        return notes;
    }

    private float Effort(int[] chord, int[]? before, Pitch? bassBefore)
    {
        if (before == null) return 0;
        float effort = 0;
        for (int i = 0; i < chord.Length; i++)
        {
            effort += Math.Abs(chord[i] - before[i]);
            if (bassBefore is not { } bass || chord[i] == before[i]) continue;
            int was = before[i] - bass.Semitone, now = chord[i] - Bass.Semitone;
            if (was % 12 is 0 or 7 && (now - was) % 12 == 0) effort += 3;
        }
        return effort;
    }
}
