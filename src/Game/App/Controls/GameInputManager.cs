namespace Kelthorn.App;

/// <summary>Touches, keys and game pads, as the battle reads them.</summary>
public static class GameInputManager
{
    public static bool IsEnabled { get; private set; }

    public static void SetEnabled(bool on) => IsEnabled = on;
}
