namespace Kelthorn.Engine;

/// <summary>A game that the desktop program can run.</summary>
public interface IApplication
{
    /// <summary>Creates the first scene. The stage already exists, but hasn't run any frames yet.</summary>
    void Start();

    /// <summary>
    /// Saves the player's progress. Called when the window is minimised and before the program exits. On exit, the program waits a few
    /// seconds for the task to complete.
    /// </summary>
    Task Save();

    /// <summary>Fills a buffer with the next audio samples. Called on the audio thread.</summary>
    /// <param name="samples">Receives interleaved stereo samples from -1 to 1, at 48,000 Hz.</param>
    void Mix(Span<float> samples);

    /// <summary>Whether start-up has finished and the player can interact with the game.</summary>
    bool IsFirstPageShown { get; }
}
