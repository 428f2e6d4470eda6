using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Checks the melodies and harmonies of a tune against classical rules, and prints the results.</summary>
/// <param name="tune">The tune to check.</param>
/// <param name="pitched">Musicians whose instruments have a definite pitch.</param>
internal sealed class Teacher(Tune tune, IReadOnlyList<Player> pitched)
{
    private static readonly string[] letters = "c c# d eb e f f# g g# a bb b".Split(' ');

    public void Judge()
    {
        Console.WriteLine($"== {tune.Name}");
        foreach (var player in pitched) JudgeLine(player.Name, tune.Notes[player.Name]);
        for (int i = 0; i < pitched.Count; i++)
        {
            for (int k = i + 1; k < pitched.Count; k++) JudgePair(pitched[i].Name, pitched[k].Name);
        }
    }

    private static string Name(int semitone) => letters[semitone % 12] + (semitone / 12 - 1);

    private static string Name(ScoreNote note) => Name(note.Pitch.Semitone);

    /// <summary>Formats a position in the tune, such as "bar 3:2.5" for the middle of the second beat.</summary>
    private string Place(float beat) => $"bar {(int)(beat / tune.Beats) + 1}:{beat % tune.Beats + 1:0.#}";

    /// <summary>
    /// Prints how a melody moves, on which notes of the scale its phrases end, and which notes are unresolved. Skips musicians who play
    /// chords.
    /// </summary>
    private void JudgeLine(string player, List<ScoreNote> notes)
    {
        bool hasChords = notes.Zip(notes.Skip(1)).Any(pair => pair.First.Beat == pair.Second.Beat);
        if (hasChords) return;

        var moves = notes.Zip(notes.Skip(1), (a, b) => Math.Abs(a.Pitch.Semitone - b.Pitch.Semitone)).ToArray();
        int low = notes.Min(n => n.Pitch.Semitone);
        int high = notes.Max(n => n.Pitch.Semitone);
        int steps = 100 * moves.Count(m => m is 1 or 2) / notes.Count;
        int skips = 100 * moves.Count(m => m is > 2 and <= 7) / notes.Count;
        Console.WriteLine($"{player,-8}{notes.Count,4} notes, {Name(low)} to {Name(high)} ({high - low}), steps {steps} %, skips {skips} %, "
            + $"leaps {moves.Count(m => m > 7)}, repeated {moves.Count(m => m == 0)}; plays {100 * notes.Sum(n => n.Length) / tune.Length:0} % of the time");

        var ends = notes
            .Where((n, i) => n.Length >= 1.5f && (i + 1 == notes.Count || notes[i + 1].Beat > n.End + .4f))
            .Select(n => Degree(n.Pitch))
            .ToArray();
        if (ends.Length > 1) Console.WriteLine($"        phrases end on {string.Join(" ", ends)}   (1 closes the phrase, 3 rests, all others ask a question)");

        var hanging = notes.Where((n, i) => Hangs(n, i < moves.Length ? moves[i] : 0)).ToArray();
        if (hanging.Length > 0)
            Console.WriteLine($"        unresolved: {string.Join("; ", hanging.Select(n => $"{Place(n.Beat)} {Name(n)} on {ChordAt(n.Beat).Name}"))}");
    }

    private Chord ChordAt(float beat) => tune.Harmony.Chords[tune.Harmony.At(beat)].Chord;

    /// <summary>
    /// Whether a note is unresolved: a long note on the beat that isn't part of the chord and isn't followed by a neighbouring note.
    /// </summary>
    /// <param name="note">The note to check.</param>
    /// <param name="next">Distance to the next note of the melody, in semitones.</param>
    private bool Hangs(ScoreNote note, int next) =>
        note.Beat % 1 == 0 && note.Length >= .9f && !ChordAt(note.Beat).Has(note.Pitch.Semitone) && next is not (1 or 2);

    /// <summary>Returns the position of a note in the scale, such as "5", or "b6" for a lowered sixth.</summary>
    private string Degree(Pitch pitch)
    {
        int off = tune.Key.Off(pitch);
        return new string(off > 0 ? '#' : 'b', Math.Abs(off)) + (((pitch.Step - tune.Key.Tonic.Step) % 7 + 7) % 7 + 1);
    }

    /// <summary>Prints where two musicians play parallel fifths or octaves, and where their notes clash.</summary>
    private void JudgePair(string one, string two)
    {
        List<string> parallel = [];
        List<string> harsh = [];
        (ScoreNote One, ScoreNote Two)? before = null;
        for (float beat = 0; beat < tune.Length; beat += .5f)
        {
            var a = Sounding(one, beat);
            var b = Sounding(two, beat);
            harsh.AddRange(from x in a from y in b where IsHarsh(x, y, beat) select $"{Place(beat)} {Name(x)}/{Name(y)}");

            // Parallels only count between single notes, and from one full beat to the next.
            bool areSingle = a.Length == 1 && b.Length == 1;
            if (beat % 1 != 0 && areSingle) continue;
            if (before is var (x0, y0) && areSingle && IsParallel(x0, y0, a[0], b[0])) parallel.Add($"{Place(beat)} {Name(a[0])}/{Name(b[0])}");
            before = areSingle ? (a[0], b[0]) : null;
        }

        if (parallel.Count > 0) Console.WriteLine($"{one}+{two} in parallel: {string.Join(", ", parallel)}");
        if (harsh.Count > 0) Console.WriteLine($"{one}+{two} clash: {string.Join(", ", harsh)}");
    }

    /// <summary>Returns the notes of a musician that can be heard at a beat.</summary>
    private ScoreNote[] Sounding(string player, float beat) => [.. tune.Notes[player].Where(n => n.Beat <= beat + .001f && n.End > beat + .01f)];

    /// <summary>
    /// Whether two notes clash from this beat on: they are a semitone or a minor ninth apart, and sound together for about a beat or
    /// longer.
    /// </summary>
    private static bool IsHarsh(ScoreNote one, ScoreNote two, float beat) =>
        Math.Max(one.Beat, two.Beat) == beat && Math.Abs(one.Pitch.Semitone - two.Pitch.Semitone) is 1 or 13 && Math.Min(one.End, two.End) - beat >= .9f;

    /// <summary>Whether two musicians move from one note to the next in parallel fifths, octaves or unisons.</summary>
    private static bool IsParallel(ScoreNote oneBefore, ScoreNote twoBefore, ScoreNote one, ScoreNote two)
    {
        int apart = one.Pitch.Semitone - two.Pitch.Semitone;
        return one.Pitch.Semitone != oneBefore.Pitch.Semitone
            && apart == oneBefore.Pitch.Semitone - twoBefore.Pitch.Semitone && Math.Abs(apart) % 12 is 0 or 7;
    }
}
