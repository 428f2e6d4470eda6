namespace Kelthorn.Sound;

/// <summary>A sound effect or tune that can be played. Clips are computed in the background, so playback may start with a delay.</summary>
public sealed class Clip
{
    private readonly Lazy<SoundBuffer> buffer;

    internal Clip(string name, int version, bool loops, Func<SoundBuffer> compute) =>
        (Name, Version, Loops, buffer) = (name, version, loops, new(compute));

    public string Name { get; }

    /// <summary>Number of this version of the sound, starting at 1.</summary>
    public int Version { get; }

    /// <summary>Whether the clip is made to loop seamlessly.</summary>
    public bool Loops { get; }

    public override string ToString() => $"{Name} {Version}";

    /// <summary>Whether the music is turned down while this clip plays.</summary>
    internal bool IsSolo { get; init; }

    public bool IsReady => buffer.IsValueCreated;

    /// <summary>The computed samples, or null if the clip isn't ready yet. Never blocks.</summary>
    internal SoundBuffer? Buffer => IsReady ? buffer.Value : null;

    /// <summary>Computes the clip on the calling thread, unless it is ready already.</summary>
    internal void Compute() => _ = buffer.Value;

    /// <summary>Computes the clip on the calling thread and preloads its beginning, because it is about to be played.</summary>
    internal void ComputeAndPreload() => buffer.Value.RequestBlocks(0);
}
