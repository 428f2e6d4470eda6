using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>
/// Converts a musician's symbols into notes. "f#4" is a note; without a digit, the octave stays the same. "x" plays the chord, "1" to "9"
/// its notes from the bottom up, and "r", "t" and "q" its bass, third and fifth. "-" holds the previous note and "." is a rest. After a
/// note, "'" means short, "!" loud and "?" soft.
/// </summary>
internal sealed class Hand(Player player, Harmony harmony, Key written, Key heard, List<ScoreNote> notes)
{
    private int octave = 4;
    private int chordHeld = -1;                             // index of the chord that is being held, or -1

    /// <summary>Adds the notes for a symbol. Its start and length are in beats.</summary>
    public void Read(string sign, float at, float length)
    {
        // A held chord follows the harmony: when the chord changes, the new one is played.
        if (sign == "-" && chordHeld >= 0 && chordHeld != harmony.At(at)) sign = "x";
        if (sign != "-") chordHeld = sign == "x" ? harmony.At(at) : -1;
        if (sign == "-") Hold(at, length);
        else if (sign != ".") Play(sign, at, length);
    }

    /// <summary>Extends the notes that end at a beat.</summary>
    private void Hold(float at, float length)
    {
        for (int i = notes.Count - 1; i >= 0 && Math.Abs(notes[i].End - at) < .001f; i--)
        {
            notes[i] = notes[i] with { Length = notes[i].Length + length };
        }
    }

    private void Play(string sign, float at, float length)
    {
        float decibels = 0;
        for (; sign.Length > 1 && sign[^1] is '!' or '?' or '\''; sign = sign[..^1])
        {
            if (sign[^1] == '!') decibels += 3;
            else if (sign[^1] == '?') decibels -= 6;
            else length *= .4f;
        }
        foreach (var pitch in Pitches(sign, at)) notes.Add(new(at, length, pitch, decibels));
    }

    private Pitch[] Pitches(string sign, float at)
    {
        if (Pitch.TryRead(sign, out var pitch, octave))
        {
            octave = pitch.Octave;
            return [written.To(heard, pitch).Up(player.Octave)];
        }

        int number = harmony.At(at);
        if (sign is "r" or "t" or "q") return [Degree(harmony.Chords[number].Chord, sign)];
        int[] chord = harmony.Voiced(player, number);
        if (sign == "x") return [.. chord.Select(semitone => new Pitch(0, semitone))];
        if (!int.TryParse(sign, out int n) || n < 1)
            throw new FormatException($"'{sign}' is neither a note nor another known symbol");
        return [new(0, chord[(n - 1) % chord.Length] + 12 * ((n - 1) / chord.Length))];
    }

    /// <summary>Returns the bass, third or fifth of a chord, moved up into the musician's range.</summary>
    private Pitch Degree(Chord chord, string sign)
    {
        var note = sign switch
        {
            "r" => chord.Bass,
            "t" => chord.Notes[1],
            _ => chord.Notes.First(n => n.Step - chord.Notes[0].Step >= 4 || n == chord.Notes[^1]),
        };
        while (note.Semitone < player.At) note = note.Up(1);
        return note;
    }
}
