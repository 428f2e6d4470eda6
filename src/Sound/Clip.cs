namespace Kelthorn.Sound;

/// <summary>
/// A sound that can be played. It is computed on another thread: whoever plays it before it is ready hears it as soon as it is.
/// </summary>
public sealed class Clip
{
    private readonly Lazy<SoundBuffer> recording;

    internal Clip(string name, int version, bool loops, Func<SoundBuffer> make) => (Name, Version, Loops, recording) = (name, version, loops, new(make));

    public string Name { get; }

    /// <summary>From 1.</summary>
    public int Version { get; }

    /// <summary>It is made to go round without a seam.</summary>
    public bool Loops { get; }

    public override string ToString() => $"{Name} {Version}";

    /// <summary>The music gives way while it sounds.</summary>
    internal bool IsSolo { get; init; }

    public bool IsReady => recording.IsValueCreated;

    /// <summary>Nothing as long as it isn't ready; never waits.</summary>
    internal SoundBuffer? Recording => IsReady ? recording.Value : null;

    /// <summary>Computes the sound now, on this thread.</summary>
    internal void Make() => _ = recording.Value;

    /// <summary>Computes the sound now, on this thread: somebody will hear it at once.</summary>
    internal void MakeHeard() => recording.Value.Ask(0);
}
