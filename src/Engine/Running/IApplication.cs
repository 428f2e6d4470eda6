namespace Kelthorn.Engine;

/// <summary>What a game is for the program that runs it in a window.</summary>
public interface IApplication
{
    /// <summary>Builds the first scene. The stage is there and has not advanced yet.</summary>
    void Start();

    /// <summary>Keeps the player's progress: when the window is minimised, and before the program ends, which waits for the result.</summary>
    Task Save();

    /// <summary>The next piece of sound: 48,000 times a second left and right, -1 to 1. Called on the sound device's own thread.</summary>
    void Mix(Span<float> samples);

    /// <summary>The player has come through the start-up and can do something.</summary>
    bool IsFirstPageShown { get; }
}
