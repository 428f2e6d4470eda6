namespace Kelthorn.Battle;

/// <summary>A step between two turns, such as moving the obstacles.</summary>
public interface IPostTurnStep
{
    /// <summary>Whether the step runs only once, rather than after every turn.</summary>
    bool IsOneShot { get; }

    /// <summary>Whether the step is still running. The next step doesn't begin until this one has finished.</summary>
    bool IsActing { get; }

    void Begin();

    void Dispose();
}
