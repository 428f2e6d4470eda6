using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>
/// Turns the signs of one player in one part into notes: a note (its octave stays until another digit), x the chord,
/// 1 to 9 its notes from below, r t q its bass, third and fifth; - holds, . rests. After a note: ' short, ! loud, ? soft.
/// </summary>
internal sealed class Hand(Player player, Harmony harmony, Key written, Key heard, List<ScoreNote> notes)
{
    private int octave = 4;
    private int chordHeld = -1;

    public void Read(string sign, float at, float length)
    {
        if (sign == "-" && chordHeld >= 0 && chordHeld != harmony.At(at)) sign = "x";       // a held chord follows the harmony
        if (sign != "-") chordHeld = sign == "x" ? harmony.At(at) : -1;
        if (sign == "-") Hold(at, length);
        else if (sign != ".") Play(sign, at, length);
    }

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
        if (!int.TryParse(sign, out int n) || n < 1) throw new FormatException($"'{sign}' is neither a note nor a sign");
        return [new(0, chord[(n - 1) % chord.Length] + 12 * ((n - 1) / chord.Length))];
    }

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
