namespace Kelthorn.Sound.Synthesis;

/// <summary>A sound or an instrument: layers that are played together. An instrument has pitches that begin with "*".</summary>
internal sealed class Patch(string name)
{
    public string Name { get; } = name;
    public List<Layer> Layers { get; } = [];

    /// <summary>So many versions are made; they differ by what "~" leaves to chance.</summary>
    public int Versions { get; private set; } = 1;

    /// <summary>Loudness of the loudest tenth of a second, in LUFS.</summary>
    public float Loud { get; private set; } = -12;

    public Room Room { get; private set; } = Room.Named("box");

    /// <summary>Share of the room in the sound.</summary>
    public float Wet { get; private set; } = .08f;

    /// <summary>Seconds after which a loop begins anew; 0: no loop.</summary>
    public float Loop { get; private set; }

    /// <summary>The music gives way while it sounds.</summary>
    public bool IsSolo { get; private set; }

    /// <summary>Reads the words between the name and the colon.</summary>
    public void ReadHead(BookWords words)
    {
        while (!words.IsAtEnd)
        {
            switch (words.Next())
            {
                case "loud": Loud = words.NextNumber(); break;
                case "room": (Room, Wet) = (Room.Named(words.Next()), words.NextNumber()); break;
                case "loop": Loop = words.NextNumber(); break;
                case "solo": IsSolo = true; break;
                case ['x', .. var count] when int.TryParse(count, out int versions) && versions > 0: Versions = versions; break;
                case var other: throw new FormatException($"unknown word '{other}'");
            }
        }
    }
}
