using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>
/// Prevents flicker while an X11 window is being enlarged. Until the next frame is ready, the window keeps its current content and fills
/// new areas with a fixed colour. By default, new areas show whatever is in memory, which is often white.
/// </summary>
internal static unsafe partial class X11Background
{
    private const nuint BackgroundPixel = 1 << 1;               // CWBackPixel
    private const nuint BitGravity = 1 << 4;                    // CWBitGravity
    private const int NorthWest = 1;                            // NorthWestGravity

    /// <summary>Sets the colour that fills new areas while the window is being enlarged. Does nothing on systems other than X11.</summary>
    /// <param name="window">The game's window.</param>
    /// <param name="color">Colour as 0xRRGGBB.</param>
    public static void SetColor(SDL_Window* window, uint color)
    {
        var properties = SDL_GetWindowProperties(window);
        nint display = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0) return;

        var attributes = new Attributes { BackgroundPixel = color, BitGravity = NorthWest };
        nuint id = (nuint)SDL_GetNumberProperty(properties, SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        _ = XChangeWindowAttributes(display, id, BackgroundPixel | BitGravity, in attributes);
    }

    [LibraryImport("libX11.so.6")]
    private static partial int XChangeWindowAttributes(nint display, nuint window, nuint which, in Attributes attributes);

    /// <summary>The first fields of Xlib's XSetWindowAttributes. The other fields aren't read.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Attributes
    {
        public nuint BackgroundPixmap, BackgroundPixel, BorderPixmap, BorderPixel;
        public int BitGravity;
    }
}
