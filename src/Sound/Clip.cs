namespace Kelthorn.Sound;

/// <summary>A sound effect or tune. Clips are synthesised in the background, so playback may start with a delay.</summary>
public sealed class Clip
{
    private readonly Lazy<SoundBuffer> buffer;

    internal Clip(string name, int version, bool loops, Func<SoundBuffer> compute) =>
        (Name, Version, Loops, buffer) = (name, version, loops, new(compute));

    public string Name { get; }

    /// <summary>Version number, starting at 1. Some effects have several versions for variety.</summary>
    public int Version { get; }

    /// <summary>Whether the clip is designed to loop seamlessly.</summary>
    public bool Loops { get; }

    public override string ToString() => $"{Name} {Version}";

    /// <summary>Whether the music is turned down while this clip plays.</summary>
    internal bool IsSolo { get; init; }

    public bool IsReady => buffer.IsValueCreated;

    /// <summary>The clip's samples, or null if they aren't ready yet. Never blocks.</summary>
    internal SoundBuffer? Buffer => IsReady ? buffer.Value : null;

    /// <summary>Synthesises the clip on the calling thread, unless it is ready already.</summary>
    internal void Compute() => _ = buffer.Value;

    /// <summary>Synthesises the clip on the calling thread if necessary, and preloads its beginning for playback.</summary>
    internal void ComputeAndPreload() => buffer.Value.RequestBlocks(0);
}
