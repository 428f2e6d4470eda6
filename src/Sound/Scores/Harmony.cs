using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>The chord progression of a tune, and the notes that each musician plays for each chord.</summary>
internal sealed class Harmony
{
    private readonly List<(float Beat, Chord Chord)> chords = [];
    private readonly Dictionary<(Musician, int), int[]> voicings = [];

    public IReadOnlyList<(float Beat, Chord Chord)> Chords => chords;

    public void Add(float beat, Chord chord) => chords.Add((beat, chord));

    /// <summary>Returns the index of the chord that is played at the given beat.</summary>
    public int GetChordIndex(float beat)
    {
        int index = chords.FindLastIndex(c => c.Beat <= beat + .001f);
        return index >= 0 ? index : throw new FormatException("there is no chord at this beat yet");
    }

    /// <summary>
    /// Returns the notes that a musician plays for the given chord, as MIDI note numbers, lowest first. They are chosen to be close to the
    /// notes of the previous chord.
    /// </summary>
    public int[] GetVoicing(Musician musician, int chordIndex)
    {
        if (voicings.TryGetValue((musician, chordIndex), out var notes)) return notes;

        int[]? previous = null;
        Pitch? previousBass = null;
        if (chordIndex > 0)
        {
            previous = GetVoicing(musician, chordIndex - 1);
            previousBass = chords[chordIndex - 1].Chord.Bass;
        }
        return voicings[(musician, chordIndex)] = chords[chordIndex].Chord.GetVoicing(musician.ChordSize, musician.ChordCenter, previous, previousBass);
    }
}
