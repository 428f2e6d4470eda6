namespace Kelthorn.App;

/// <summary>Functions of the top layer that lower layers need but can't reference. They are set when the application starts.</summary>
public static class GameFlow
{
    /// <summary>
    /// Restarts the game at the start scene. Call <see cref="SceneLoader.ReloadStart"/> instead, which also notifies other systems.
    /// </summary>
    public static Action Restart { get; set; } = static () => { };

    /// <summary>Continues the tutorial at the player's current step.</summary>
    public static Action RunTutorialStep { get; set; } = static () => { };

    /// <summary>Aborts the current tutorial step. Does nothing if no tutorial is running.</summary>
    public static Action AbortTutorialStep { get; set; } = static () => { };
}
