using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Checks the melodies and harmonies of a tune against classical rules of composition, and prints the results.</summary>
/// <param name="tune">The tune to check.</param>
/// <param name="musicians">The tune's musicians, excluding drums and other unpitched instruments.</param>
internal sealed class ScoreCheck(Tune tune, IReadOnlyList<Musician> musicians)
{
    private static readonly string[] noteNames = "c c# d eb e f f# g g# a bb b".Split(' ');

    public void Run()
    {
        Console.WriteLine($"== {tune.Name}");
        foreach (var player in musicians) CheckMelody(player.Name, tune.Notes[player.Name]);
        for (int i = 0; i < musicians.Count; i++)
        {
            for (int k = i + 1; k < musicians.Count; k++) CheckPair(musicians[i].Name, musicians[k].Name);
        }
    }

    private static string GetName(int semitone) => noteNames[semitone % 12] + (semitone / 12 - 1);

    private static string GetName(ScoreNote note) => GetName(note.Pitch.Semitone);

    /// <summary>Formats a position in the tune, such as "bar 3:2.5" for the middle of the second beat.</summary>
    private string FormatPosition(float beat) => $"bar {(int)(beat / tune.BeatsPerBar) + 1}:{beat % tune.BeatsPerBar + 1:0.#}";

    /// <summary>
    /// Prints the range and intervals of a melody, the scale degrees on which its phrases end, and unresolved notes. Skips musicians who
    /// play chords.
    /// </summary>
    private void CheckMelody(string player, List<ScoreNote> notes)
    {
        bool hasChords = notes.Zip(notes.Skip(1)).Any(pair => pair.First.Beat == pair.Second.Beat);
        if (hasChords) return;

        var intervals = notes.Zip(notes.Skip(1), (a, b) => Math.Abs(a.Pitch.Semitone - b.Pitch.Semitone)).ToArray();
        int low = notes.Min(n => n.Pitch.Semitone);
        int high = notes.Max(n => n.Pitch.Semitone);
        int steps = 100 * intervals.Count(m => m is 1 or 2) / notes.Count;
        int skips = 100 * intervals.Count(m => m is > 2 and <= 7) / notes.Count;
        Console.WriteLine($"{player,-8}{notes.Count,4} notes, {GetName(low)} to {GetName(high)} ({high - low}), steps {steps} %, skips {skips} %, "
            + $"leaps {intervals.Count(m => m > 7)}, repeated {intervals.Count(m => m == 0)}; "
            + $"plays {100 * notes.Sum(n => n.Length) / tune.Length:0} % of the time");

        var phraseEnds = notes
            .Where((n, i) => n.Length >= 1.5f && (i + 1 == notes.Count || notes[i + 1].Beat > n.End + .4f))
            .Select(n => GetDegree(n.Pitch))
            .ToArray();
        if (phraseEnds.Length > 1)
            Console.WriteLine($"        phrases end on {string.Join(" ", phraseEnds)}   (1 closes the phrase, 3 rests, all others ask a question)");

        var unresolved = notes.Where((n, i) => IsUnresolved(n, i < intervals.Length ? intervals[i] : 0)).ToArray();
        if (unresolved.Length > 0)
        {
            var places = unresolved.Select(n => $"{FormatPosition(n.Beat)} {GetName(n)} on {GetChord(n.Beat).Name}");
            Console.WriteLine($"        unresolved: {string.Join("; ", places)}");
        }
    }

    private Chord GetChord(float beat) => tune.Harmony.Chords[tune.Harmony.GetChordIndex(beat)].Chord;

    /// <summary>
    /// Whether a note is an unresolved dissonance: a long note on the beat that isn't part of the chord and isn't followed by a step of one
    /// or two semitones.
    /// </summary>
    /// <param name="note">The note to check.</param>
    /// <param name="nextInterval">Distance to the next note of the melody, in semitones.</param>
    private bool IsUnresolved(ScoreNote note, int nextInterval) =>
        note.Beat % 1 == 0 && note.Length >= .9f && !GetChord(note.Beat).Has(note.Pitch.Semitone) && nextInterval is not (1 or 2);

    /// <summary>Returns the scale degree of a note, such as "5", or "b6" for a flattened sixth.</summary>
    private string GetDegree(Pitch pitch)
    {
        int accidental = tune.Key.GetAccidental(pitch);
        return new string(accidental > 0 ? '#' : 'b', Math.Abs(accidental)) + (((pitch.Step - tune.Key.Tonic.Step) % 7 + 7) % 7 + 1);
    }

    /// <summary>Prints where two musicians play parallel fifths or octaves, and where their notes clash.</summary>
    private void CheckPair(string one, string two)
    {
        List<string> parallel = [];
        List<string> clashes = [];
        (ScoreNote One, ScoreNote Two)? previousNotes = null;
        for (float beat = 0; beat < tune.Length; beat += .5f)
        {
            var a = GetNotes(one, beat);
            var b = GetNotes(two, beat);
            clashes.AddRange(from x in a from y in b where IsClash(x, y, beat) select $"{FormatPosition(beat)} {GetName(x)}/{GetName(y)}");

            // Parallels only count between single notes, and from one full beat to the next.
            bool areSingle = a.Length == 1 && b.Length == 1;
            if (beat % 1 != 0 && areSingle) continue;
            if (previousNotes is var (x0, y0) && areSingle && IsParallel(x0, y0, a[0], b[0]))
                parallel.Add($"{FormatPosition(beat)} {GetName(a[0])}/{GetName(b[0])}");
            previousNotes = areSingle ? (a[0], b[0]) : null;
        }

        if (parallel.Count > 0) Console.WriteLine($"{one}+{two} in parallel: {string.Join(", ", parallel)}");
        if (clashes.Count > 0) Console.WriteLine($"{one}+{two} clash: {string.Join(", ", clashes)}");
    }

    /// <summary>Returns the notes that a musician is playing at the given beat.</summary>
    private ScoreNote[] GetNotes(string player, float beat) => [.. tune.Notes[player].Where(n => n.Beat <= beat + .001f && n.End > beat + .01f)];

    /// <summary>
    /// Whether two notes begin to clash at this beat: they are a semitone or a minor ninth apart, and sound together for about a beat or
    /// longer.
    /// </summary>
    private static bool IsClash(ScoreNote one, ScoreNote two, float beat) =>
        Math.Max(one.Beat, two.Beat) == beat && Math.Abs(one.Pitch.Semitone - two.Pitch.Semitone) is 1 or 13 && Math.Min(one.End, two.End) - beat >= .9f;

    /// <summary>Whether two musicians move from one note to the next in parallel fifths, octaves or unisons.</summary>
    private static bool IsParallel(ScoreNote oneBefore, ScoreNote twoBefore, ScoreNote one, ScoreNote two)
    {
        int interval = one.Pitch.Semitone - two.Pitch.Semitone;
        return one.Pitch.Semitone != oneBefore.Pitch.Semitone
            && interval == oneBefore.Pitch.Semitone - twoBefore.Pitch.Semitone && Math.Abs(interval) % 12 is 0 or 7;
    }
}
