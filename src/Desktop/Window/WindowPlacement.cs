using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// Size and state of the window, saved on the player's computer between runs. The size is in logical units and excludes the title bar and
/// border.
/// </summary>
/// <param name="Width">Window width chosen by the player, or 0 if there is none. Ignores maximised and full-screen states.</param>
/// <param name="Height">Window height chosen by the player, or 0 if there is none. Ignores maximised and full-screen states.</param>
/// <param name="IsMaximised">Whether the window is maximised.</param>
/// <param name="IsFullScreen">Whether the window fills the whole screen.</param>
internal sealed record WindowPlacement(int Width, int Height, bool IsMaximised, bool IsFullScreen)
{
    public const int MinWidth = 640, MinHeight = 360;

    private const string WidthKey = "WindowWidth", HeightKey = "WindowHeight", MaximisedKey = "WindowMaximised", FullScreenKey = "FullScreen";

    /// <summary>
    /// Maximum initial width and height of the window's content, as a fraction of the display. This leaves room for the title bar and the
    /// border.
    /// </summary>
    private const float MaxDisplayFraction = 0.94f;

    public static WindowPlacement Read(Preferences preferences) => new(
        preferences.GetInt(WidthKey), preferences.GetInt(HeightKey), preferences.GetInt(MaximisedKey) == 1, preferences.GetInt(FullScreenKey) == 1);

    public void Write(Preferences preferences)
    {
        preferences.SetInt(WidthKey, Width);
        preferences.SetInt(HeightKey, Height);
        preferences.SetInt(MaximisedKey, IsMaximised ? 1 : 0);
        preferences.SetInt(FullScreenKey, IsFullScreen ? 1 : 0);
        preferences.Flush();
    }

    /// <summary>
    /// Returns the window's initial size for a display. If the player hasn't chosen a size, the window is 16:9 and fills up to 80% of the
    /// display's width and height.
    /// </summary>
    public (int Width, int Height) FitInto(int displayWidth, int displayHeight)
    {
        int defaultWidth = Math.Min(displayWidth, displayHeight * 16 / 9) * 4 / 5;
        var (width, height) = Width > 0 && Height > 0 ? (Width, Height) : (defaultWidth, defaultWidth * 9 / 16);
        return (Fit(width, MinWidth, displayWidth), Fit(height, MinHeight, displayHeight));
    }

    private static int Fit(int length, int min, int displayLength) => Math.Max(min, Math.Min(length, (int)(displayLength * MaxDisplayFraction)));
}
