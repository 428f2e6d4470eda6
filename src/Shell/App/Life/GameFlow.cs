namespace Kelthorn.App;

/// <summary>
/// Callbacks through which lower layers call functions of the top layer, which they can't reference. Set when the application starts.
/// </summary>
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
