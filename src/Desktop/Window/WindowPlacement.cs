using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// How the player likes the window: its size, and apart from that whether it is maximised or fills the screen. His machine keeps it from run to run. Sizes are those of
/// the window's inside, in the system's units; 0 until he has chosen one.
/// </summary>
internal sealed record WindowPlacement(int Width, int Height, bool IsMaximised, bool IsFullScreen)
{
    public const int MinWidth = 640, MinHeight = 360;

    private const string WidthKey = "WindowWidth", HeightKey = "WindowHeight", MaximisedKey = "WindowMaximised", FullScreenKey = "FullScreen";

    /// <summary>Of the display: the system puts a frame with a title round the window.</summary>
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

    /// <summary>The size for a display with so much room. Without a choice it is most of it, in the shape that the game is drawn for.</summary>
    public (int Width, int Height) FitInto(int roomWidth, int roomHeight)
    {
        int usual = Math.Min(roomWidth, roomHeight * 16 / 9) * 4 / 5;
        var (width, height) = Width > 0 && Height > 0 ? (Width, Height) : (usual, usual * 9 / 16);
        return (Fit(width, MinWidth, roomWidth), Fit(height, MinHeight, roomHeight));
    }

    private static int Fit(int length, int least, int room) => Math.Max(least, Math.Min(length, (int)(room * MaxDisplayFraction)));
}
