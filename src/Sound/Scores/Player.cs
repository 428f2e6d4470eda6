using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A musician in a tune, with an instrument, volume, stereo position and reverb.</summary>
internal sealed record Player(string Name, string Instrument)
{
    /// <summary>Volume in decibels. At 0, all instruments are equally loud.</summary>
    public float Gain { get; private init; }

    /// <summary>Stereo position, from -1 (left) to 1 (right).</summary>
    public float Pan { get; private init; }

    /// <summary>Amount of reverb; 0 is none.</summary>
    public float Wet { get; private init; } = .2f;

    /// <summary>
    /// MIDI note number at the centre of this musician's chords. A chord's bass, third or fifth on its own is played from here upwards.
    /// </summary>
    public int At { get; private init; } = 60;

    /// <summary>Number of notes in a chord.</summary>
    public int Voices { get; private init; } = 3;

    /// <summary>Delay between the notes of a chord, in seconds.</summary>
    public float Strum { get; private init; }

    /// <summary>Number of octaves by which written notes are raised.</summary>
    public int Octave { get; private init; }

    /// <summary>Reads a definition such as "lead = recorder gain 0 pan -.1 wet .3".</summary>
    public static Player Read(BookWords words)
    {
        string name = words.Next();
        words.Expect("=");
        var player = new Player(name, words.Next());

        while (!words.IsAtEnd)
        {
            player = words.Next() switch
            {
                "gain" => player with { Gain = words.NextNumber() },
                "pan" => player with { Pan = words.NextNumber() },
                "wet" => player with { Wet = words.NextNumber() },
                "at" => player with { At = Pitch.Read(words.Next()).Semitone },
                "voices" => player with { Voices = Math.Max(1, (int)words.NextNumber()) },
                "octave" => player with { Octave = (int)words.NextNumber() },
                "strum" => player with { Strum = words.NextNumber() },
                var other => throw new FormatException($"unknown word '{other}'"),
            };
        }

        return player;
    }
}
