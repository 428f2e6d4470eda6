using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>
/// Converts one musician's symbols in a .tune file into notes.
/// <para>"f#4" is a note. Without a digit, the octave stays the same.</para>
/// <para>"x" plays the chord, "1" to "9" its notes from the bottom up, and "r", "t" and "q" its bass, third and fifth.</para>
/// <para>"-" holds the previous note, and "." is a rest.</para>
/// <para>After a note, "'" means short, "!" loud and "?" soft.</para>
/// </summary>
internal sealed class NoteParser(Musician musician, Harmony harmony, Key writtenKey, Key playedKey, List<ScoreNote> notes)
{
    private int octave = 4;
    private int heldChord = -1;                             // index of the held chord, or -1

    /// <summary>Adds the notes for a symbol that starts at the given beat. The length is also in beats.</summary>
    public void Read(string symbol, float beat, float length)
    {
        // A held chord follows the harmony: when the chord changes, the new one is played.
        if (symbol == "-" && heldChord >= 0 && heldChord != harmony.GetChordIndex(beat)) symbol = "x";
        if (symbol != "-") heldChord = symbol == "x" ? harmony.GetChordIndex(beat) : -1;
        if (symbol == "-") Hold(beat, length);
        else if (symbol != ".") AddNotes(symbol, beat, length);
    }

    /// <summary>Extends the notes that end at the given beat by the given length, which is also in beats.</summary>
    private void Hold(float beat, float length)
    {
        for (int i = notes.Count - 1; i >= 0 && Math.Abs(notes[i].End - beat) < .001f; i--)
        {
            notes[i] = notes[i] with { Length = notes[i].Length + length };
        }
    }

    private void AddNotes(string symbol, float beat, float length)
    {
        float decibels = 0;
        for (; symbol.Length > 1 && symbol[^1] is '!' or '?' or '\''; symbol = symbol[..^1])
        {
            if (symbol[^1] == '!') decibels += 3;
            else if (symbol[^1] == '?') decibels -= 6;
            else length *= .4f;
        }
        foreach (var pitch in GetPitches(symbol, beat)) notes.Add(new(beat, length, pitch, decibels));
    }

    private Pitch[] GetPitches(string symbol, float beat)
    {
        if (Pitch.TryRead(symbol, out var pitch, octave))
        {
            octave = pitch.Octave;
            return [writtenKey.TransposeTo(playedKey, pitch).AddOctaves(musician.OctaveShift)];
        }

        int chordIndex = harmony.GetChordIndex(beat);
        if (symbol is "r" or "t" or "q") return [GetChordNote(harmony.Chords[chordIndex].Chord, symbol)];
        int[] chord = harmony.GetVoicing(musician, chordIndex);
        if (symbol == "x") return [.. chord.Select(semitone => new Pitch(0, semitone))];
        if (!int.TryParse(symbol, out int n) || n < 1)
            throw new FormatException($"'{symbol}' is neither a note nor another known symbol");
        return [new(0, chord[(n - 1) % chord.Length] + 12 * ((n - 1) / chord.Length))];
    }

    /// <summary>Returns the bass, third or fifth of a chord, transposed up into the musician's range.</summary>
    private Pitch GetChordNote(Chord chord, string symbol)
    {
        var note = symbol switch
        {
            "r" => chord.Bass,
            "t" => chord.Notes[1],
            _ => chord.Notes.First(n => n.Step - chord.Notes[0].Step >= 4 || n == chord.Notes[^1]),
        };
        while (note.Semitone < musician.ChordCenter) note = note.AddOctaves(1);
        return note;
    }
}
