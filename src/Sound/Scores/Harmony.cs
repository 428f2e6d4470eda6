using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>The chords of a tune, and the notes that each musician plays for them.</summary>
internal sealed class Harmony
{
    private readonly List<(float Beat, Chord Chord)> chords = [];
    private readonly Dictionary<(Player, int), int[]> voiced = [];

    public IReadOnlyList<(float Beat, Chord Chord)> Chords => chords;

    public void Add(float beat, Chord chord) => chords.Add((beat, chord));

    /// <summary>Returns the index of the chord at a beat.</summary>
    public int At(float beat)
    {
        int at = chords.FindLastIndex(c => c.Beat <= beat + .001f);
        return at >= 0 ? at : throw new FormatException("there is no chord at this beat yet");
    }

    /// <summary>
    /// Returns the notes that a musician plays for a chord, as MIDI note numbers, lowest first. They depend on the notes played for the
    /// previous chord.
    /// </summary>
    public int[] Voiced(Player player, int chord)
    {
        if (voiced.TryGetValue((player, chord), out var notes)) return notes;

        int[]? before = null;
        Pitch? bassBefore = null;
        if (chord > 0)
        {
            before = Voiced(player, chord - 1);
            bassBefore = chords[chord - 1].Chord.Bass;
        }
        return voiced[(player, chord)] = chords[chord].Chord.Voice(player.Voices, player.At, before, bassBefore);
    }
}
