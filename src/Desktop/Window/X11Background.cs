using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>
/// Until the next picture is there, a window of X11 that grows shows whatever lies in memory, often white. It gets dark paper instead, and keeps the picture that it has.
/// </summary>
internal static unsafe partial class X11Background
{
    private const nuint BackgroundPixel = 1 << 1, BitGravity = 1 << 4;
    private const int NorthWest = 1;

    /// <summary>Does nothing to the windows of other systems.</summary>
    /// <param name="color">Red, green and blue, a byte for each.</param>
    public static void Lay(SDL_Window* window, uint color)
    {
        var properties = SDL_GetWindowProperties(window);
        nint display = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0) return;
        var wanted = new Attributes { BackgroundPixel = color, BitGravity = NorthWest };
        _ = XChangeWindowAttributes(display, (nuint)SDL_GetNumberProperty(properties, SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0), BackgroundPixel | BitGravity, in wanted);
    }

    [LibraryImport("libX11.so.6")]
    private static partial int XChangeWindowAttributes(nint display, nuint window, nuint which, in Attributes attributes);

    /// <summary>The first of many; the rest isn't read.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Attributes
    {
        public nuint BackgroundPixmap, BackgroundPixel, BorderPixmap, BorderPixel;
        public int BitGravity;
    }
}
