using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>What the window library doesn't tell of it.</summary>
internal static partial class WaylandDesktop
{
    public static bool IsUsed => SDL_GetCurrentVideoDriver() == "wayland";

    /// <summary>There will be no more pictures. Any thread may ask: the window library can wait for the desktop for ever, at full speed.</summary>
    public static bool HasGone =>
        IsUsed && wl_display_get_error(SDL_GetPointerProperty(SDL_GetGlobalProperties(), SDL_PROP_GLOBAL_VIDEO_WAYLAND_WL_DISPLAY_POINTER, 0)) != 0;

    [LibraryImport("libwayland-client.so.0")]
    private static partial int wl_display_get_error(nint display);
}
