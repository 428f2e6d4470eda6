using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>The chords of a tune, and how each player lays them out.</summary>
internal sealed class Harmony
{
    private readonly List<(float Beat, Chord Chord)> chords = [];
    private readonly Dictionary<(Player, int), int[]> voiced = [];

    public IReadOnlyList<(float Beat, Chord Chord)> Chords => chords;

    public void Add(float beat, Chord chord) => chords.Add((beat, chord));

    /// <summary>Number of the chord that sounds at a beat.</summary>
    public int At(float beat)
    {
        int at = chords.FindLastIndex(c => c.Beat <= beat + .001f);
        return at >= 0 ? at : throw new FormatException("no chord has begun yet");
    }

    /// <summary>The semitones of a chord for a player, from below.</summary>
    public int[] Voiced(Player player, int chord)
    {
        if (voiced.TryGetValue((player, chord), out var notes)) return notes;
        int[]? before = null;
        Pitch? bassBefore = null;
        if (chord > 0) (before, bassBefore) = (Voiced(player, chord - 1), chords[chord - 1].Chord.Bass);
        return voiced[(player, chord)] = chords[chord].Chord.Voice(player.Voices, player.At, before, bassBefore);
    }
}
