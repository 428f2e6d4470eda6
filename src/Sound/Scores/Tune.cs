using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A piece of music, ready to be played by a <see cref="TuneRenderer"/>. It is written in a .tune file; see <see cref="TuneReader"/>.</summary>
internal sealed class Tune(string name)
{
    public string Name { get; } = name;

    /// <summary>Beats in a minute and in a bar.</summary>
    public float Tempo { get; private set; } = 100;
    public int Beats { get; private set; } = 4;

    /// <summary>Where the second half of a beat falls: .5 straight, .67 triplets.</summary>
    public float Swing { get; private set; } = .5f;

    /// <summary>LUFS of the whole.</summary>
    public float Loud { get; private set; } = -18;

    public Room Room { get; private set; } = Room.Named("chamber");

    /// <summary>It ends; all others go round.</summary>
    public bool Once { get; private set; }

    public Key Key { get; private set; } = Key.Read("c", "major");

    /// <summary>Who plays, in the order in which they were written.</summary>
    public Dictionary<string, Player> Players { get; } = [];
    public Dictionary<string, List<ScoreNote>> Notes { get; } = [];
    public Harmony Harmony { get; } = new();

    /// <summary>In beats.</summary>
    public float Length { get; set; }

    /// <summary>Those of the players who have notes.</summary>
    public IEnumerable<Player> Playing => Players.Values.Where(p => Notes.ContainsKey(p.Name));

    public void ReadHead(BookWords words)
    {
        while (!words.IsAtEnd)
        {
            switch (words.Next())
            {
                case "key": Key = Key.Read(words.Next(), words.Next()); break;
                case "tempo": Tempo = words.NextNumber(); break;
                case "beats": Beats = (int)words.NextNumber(); break;
                case "swing": Swing = words.NextNumber(); break;
                case "loud": Loud = words.NextNumber(); break;
                case "room": Room = Room.Named(words.Next()); break;
                case "once": Once = true; break;
                case "colours": words.Next(); break;        // of another tune; the reader looks for it
                case var other: throw new FormatException($"unknown word '{other}'");
            }
        }
    }

    /// <summary>Seconds from the beginning to a beat, with the swing.</summary>
    public float Seconds(float beat)
    {
        float whole = MathF.Floor(beat + .0001f), part = Math.Max(0, beat - whole);
        return (whole + (part < .5f ? part * 2 * Swing : Swing + (part - .5f) * 2 * (1 - Swing))) * 60 / Tempo;
    }
}
