namespace Kelthorn.App;

/// <summary>What lower storeys ask of the highest one, which they can't name. The application sets it when it starts.</summary>
public static class GameFlow
{
    /// <summary>Begins anew at the start scene. Call <see cref="SceneLoader.ReloadStart"/>, which also tells the others.</summary>
    public static Action Restart { get; set; } = static () => { };

    /// <summary>Goes on with the tutorial where the player stands in it.</summary>
    public static Action RunTutorialStep { get; set; } = static () => { };

    /// <summary>Nothing happens while there is no tutorial.</summary>
    public static Action AbortTutorialStep { get; set; } = static () => { };
}
