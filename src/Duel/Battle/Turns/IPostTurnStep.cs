namespace Kelthorn.Battle;

/// <summary>Something that happens between two turns.</summary>
public interface IPostTurnStep
{
    /// <summary>Only after the next turn, not after each.</summary>
    bool IsOneShot { get; }

    /// <summary>The next step waits until it is over.</summary>
    bool IsActing { get; }

    void Begin();

    void Dispose();
}
