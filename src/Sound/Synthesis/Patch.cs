namespace Kelthorn.Sound.Synthesis;

/// <summary>A sound effect or an instrument: layers that are played together. The pitches of an instrument start with "*".</summary>
internal sealed class Patch(string name)
{
    public string Name { get; } = name;

    public List<Layer> Layers { get; } = [];

    /// <summary>Number of versions of this sound. They only differ in their random values.</summary>
    public int VersionCount { get; private set; } = 1;

    /// <summary>Target loudness of the loudest tenth of a second, in LUFS.</summary>
    public float TargetLoudness { get; private set; } = -12;

    /// <summary>Room whose reverb is added to the sound.</summary>
    public Room Room { get; private set; } = Room.Named("box");

    /// <summary>Volume of the reverb. 0 is no reverb, 1 is as loud as the sound itself.</summary>
    public float Reverb { get; private set; } = .08f;

    /// <summary>Length of the loop in seconds, or 0 if the sound isn't looped.</summary>
    public float LoopSeconds { get; private set; }

    /// <summary>Whether the music becomes quieter while this sound plays.</summary>
    public bool IsSolo { get; private set; }

    /// <summary>Reads the settings between the name and the colon.</summary>
    public void ReadHeader(WordReader words)
    {
        while (!words.IsAtEnd)
        {
            switch (words.ReadWord())
            {
                case "loud": TargetLoudness = words.ReadNumber(); break;
                case "room":
                    Room = Room.Named(words.ReadWord());
                    Reverb = words.ReadNumber();
                    break;
                case "loop": LoopSeconds = words.ReadNumber(); break;
                case "solo": IsSolo = true; break;
                case ['x', .. var count] when int.TryParse(count, out int versions) && versions > 0: VersionCount = versions; break;
                case var other: throw new FormatException($"unknown word '{other}'");
            }
        }
    }
}
