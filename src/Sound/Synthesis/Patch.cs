namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// A sound effect or instrument, made up of layers that play together. An instrument's pitches are relative to the played note, as in "*2".
/// </summary>
internal sealed class Patch(string name)
{
    public string Name { get; } = name;

    public List<Layer> Layers { get; } = [];

    /// <summary>Number of versions to synthesise from this patch. They differ only in their random values.</summary>
    public int VersionCount { get; private set; } = 1;

    /// <summary>Target loudness in LUFS, measured over the loudest tenth of a second.</summary>
    public float TargetLoudness { get; private set; } = -12;

    /// <summary>Simulated room whose reverb is added to the sound.</summary>
    public Room Room { get; private set; } = Room.Named("box");

    /// <summary>Volume of the reverb. 0 is no reverb, 1 is as loud as the sound itself.</summary>
    public float Reverb { get; private set; } = .08f;

    /// <summary>Length of the loop in seconds, or 0 if the sound doesn't loop.</summary>
    public float LoopSeconds { get; private set; }

    /// <summary>Whether the music is turned down while this sound plays.</summary>
    public bool IsSolo { get; private set; }

    /// <summary>Reads the settings that follow the sound's name in a sound file, such as "loud -10".</summary>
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
