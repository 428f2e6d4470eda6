using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>Who plays: an instrument, how loud, where, and how much of the room.</summary>
internal sealed record Player(string Name, string Instrument)
{
    public float Gain { get; private init; }
    public float Pan { get; private init; }
    public float Wet { get; private init; } = .2f;

    /// <summary>Chords are laid round this semitone; a bass stands above it.</summary>
    public int At { get; private init; } = 60;

    /// <summary>Notes in a chord, and the seconds between them.</summary>
    public int Voices { get; private init; } = 3;
    public float Strum { get; private init; }

    /// <summary>Octaves above what is written.</summary>
    public int Octave { get; private init; }

    /// <summary>"lead = recorder gain 0 pan -.1 wet .3"</summary>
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
