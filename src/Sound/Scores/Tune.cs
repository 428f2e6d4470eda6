using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>
/// A piece of music, read from a .tune file by <see cref="TuneReader"/> and turned into sound by <see cref="TuneRenderer"/>.
/// </summary>
internal sealed class Tune(string name)
{
    public string Name { get; } = name;

    /// <summary>Speed in beats per minute.</summary>
    public float Tempo { get; private set; } = 100;

    /// <summary>Number of beats in a bar.</summary>
    public int BeatsPerBar { get; private set; } = 4;

    /// <summary>Position of the off-beat within a beat: 0.5 is straight time, 0.67 a triplet swing.</summary>
    public float Swing { get; private set; } = .5f;

    /// <summary>Average loudness to which the finished tune is normalised, in LUFS.</summary>
    public float TargetLoudness { get; private set; } = -18;

    /// <summary>Simulated room that provides the reverb for the whole tune.</summary>
    public Room Room { get; private set; } = Room.Named("chamber");

    /// <summary>Whether the tune plays once instead of looping.</summary>
    public bool PlaysOnce { get; private set; }

    public Key Key { get; private set; } = Key.Read("c", "major");

    /// <summary>Musicians keyed by name, in file order.</summary>
    public Dictionary<string, Musician> Musicians { get; } = [];

    /// <summary>Notes of each musician, keyed by the musician's name.</summary>
    public Dictionary<string, List<ScoreNote>> Notes { get; } = [];

    public Harmony Harmony { get; } = new();

    /// <summary>Total length in beats.</summary>
    public float Length { get; set; }

    /// <summary>Musicians who play in at least one section of the tune.</summary>
    public IEnumerable<Musician> ActiveMusicians => Musicians.Values.Where(p => Notes.ContainsKey(p.Name));

    /// <summary>Reads settings such as key and tempo from the header line, starting after the tune's name.</summary>
    public void ReadHeader(WordReader words)
    {
        while (!words.IsAtEnd)
        {
            switch (words.ReadWord())
            {
                case "key": Key = Key.Read(words.ReadWord(), words.ReadWord()); break;
                case "tempo": Tempo = words.ReadNumber(); break;
                case "beats": BeatsPerBar = (int)words.ReadNumber(); break;
                case "swing": Swing = words.ReadNumber(); break;
                case "loud": TargetLoudness = words.ReadNumber(); break;
                case "room": Room = Room.Named(words.ReadWord()); break;
                case "once": PlaysOnce = true; break;
                case "colours": words.ReadWord(); break;    // names another tune; TuneReader handles this
                case var other: throw new FormatException($"unknown word '{other}'");
            }
        }
    }

    /// <summary>Converts a beat to seconds from the start of the tune, including swing.</summary>
    public float GetSeconds(float beat)
    {
        float whole = MathF.Floor(beat + .0001f);
        float fraction = Math.Max(0, beat - whole);
        float swung = fraction < .5f ? fraction * 2 * Swing : Swing + (fraction - .5f) * 2 * (1 - Swing);
        return (whole + swung) * 60 / Tempo;
    }
}
