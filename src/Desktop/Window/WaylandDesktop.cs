using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Information about the Wayland desktop that SDL doesn't provide.</summary>
internal static partial class WaylandDesktop
{
    public static bool IsUsed => SDL_GetCurrentVideoDriver() == "wayland";

    /// <summary>
    /// Whether the connection to the desktop is lost. SDL may then block the main thread forever at full CPU load, so check this on another
    /// thread.
    /// </summary>
    public static bool IsConnectionLost =>
        IsUsed && wl_display_get_error(SDL_GetPointerProperty(SDL_GetGlobalProperties(), SDL_PROP_GLOBAL_VIDEO_WAYLAND_WL_DISPLAY_POINTER, 0)) != 0;

    [LibraryImport("libwayland-client.so.0")]
    private static partial int wl_display_get_error(nint display);
}
