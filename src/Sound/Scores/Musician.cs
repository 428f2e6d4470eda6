using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A musician in a tune, with an instrument, volume, stereo position and reverb.</summary>
internal sealed record Musician(string Name, string Instrument)
{
    /// <summary>Volume in decibels. At 0, all instruments are equally loud.</summary>
    public float Gain { get; private init; }

    /// <summary>Stereo position, from -1 (left) to 1 (right).</summary>
    public float Pan { get; private init; }

    /// <summary>Reverb level as a volume factor, where 0 is no reverb.</summary>
    public float Reverb { get; private init; } = .2f;

    /// <summary>
    /// MIDI note number around which the musician's chords are centred. Individual chord notes (bass, third or fifth) are played at or
    /// above it.
    /// </summary>
    public int ChordCenter { get; private init; } = 60;

    /// <summary>Number of notes that the musician plays for each chord.</summary>
    public int ChordSize { get; private init; } = 3;

    /// <summary>Delay between the notes of a chord, in seconds.</summary>
    public float StrumDelay { get; private init; }

    /// <summary>Number of octaves by which written notes are transposed up, or down if negative.</summary>
    public int OctaveShift { get; private init; }

    /// <summary>Parses a musician's definition, such as "lead = recorder gain 0 pan -.1 wet .3".</summary>
    public static Musician Read(WordReader words)
    {
        string name = words.ReadWord();
        words.Expect("=");
        var musician = new Musician(name, words.ReadWord());

        while (!words.IsAtEnd)
        {
            musician = words.ReadWord() switch
            {
                "gain" => musician with { Gain = words.ReadNumber() },
                "pan" => musician with { Pan = words.ReadNumber() },
                "wet" => musician with { Reverb = words.ReadNumber() },
                "at" => musician with { ChordCenter = Pitch.Read(words.ReadWord()).Semitone },
                "voices" => musician with { ChordSize = Math.Max(1, (int)words.ReadNumber()) },
                "octave" => musician with { OctaveShift = (int)words.ReadNumber() },
                "strum" => musician with { StrumDelay = words.ReadNumber() },
                var other => throw new FormatException($"unknown word '{other}'"),
            };
        }

        return musician;
    }
}
