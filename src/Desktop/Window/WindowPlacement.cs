using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// Size and state of the window, which are stored on the player's computer between runs. The size is that of the window's content, in
/// logical units.
/// </summary>
/// <param name="Width">Width that the player has chosen for the normal window, or 0 if they haven't chosen one.</param>
/// <param name="Height">Height that the player has chosen for the normal window, or 0 if they haven't chosen one.</param>
/// <param name="IsMaximised">Whether the window is maximised.</param>
/// <param name="IsFullScreen">Whether the window fills the whole screen.</param>
internal sealed record WindowPlacement(int Width, int Height, bool IsMaximised, bool IsFullScreen)
{
    public const int MinWidth = 640, MinHeight = 360;

    private const string WidthKey = "WindowWidth", HeightKey = "WindowHeight", MaximisedKey = "WindowMaximised", FullScreenKey = "FullScreen";

    /// <summary>
    /// Largest fraction of the display that the window's content may fill. This leaves room for the title bar and the border.
    /// </summary>
    private const float MaxDisplayFraction = 0.94f;

    public static WindowPlacement Read(Preferences kept) => new(
        kept.GetInt(WidthKey), kept.GetInt(HeightKey), kept.GetInt(MaximisedKey) == 1, kept.GetInt(FullScreenKey) == 1);

    public void Write(Preferences kept)
    {
        kept.SetInt(WidthKey, Width);
        kept.SetInt(HeightKey, Height);
        kept.SetInt(MaximisedKey, IsMaximised ? 1 : 0);
        kept.SetInt(FullScreenKey, IsFullScreen ? 1 : 0);
        kept.Flush();
    }

    /// <summary>
    /// Returns the window's initial size for a display. If the player hasn't chosen a size, the window is 16:9 and takes up at most 80 % of
    /// the display's width and height.
    /// </summary>
    public (int Width, int Height) FitInto(int roomWidth, int roomHeight)
    {
        int usual = Math.Min(roomWidth, roomHeight * 16 / 9) * 4 / 5;
        var (width, height) = Width > 0 && Height > 0 ? (Width, Height) : (usual, usual * 9 / 16);
        return (Fit(width, MinWidth, roomWidth), Fit(height, MinHeight, roomHeight));
    }

    private static int Fit(int length, int least, int room) => Math.Max(least, Math.Min(length, (int)(room * MaxDisplayFraction)));
}
