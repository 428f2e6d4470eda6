using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Renders frames on the CPU, directly into the window's pixel buffer.</summary>
internal sealed unsafe class RasterPainter(SDL_Window* window) : Painter
{
    private SKSurface? surface;
    private (nint Pixels, int Width, int Height) previousBuffer;

    /// <summary>
    /// Stops SDL from presenting each frame through OpenGL, which takes longer than drawing the frame. Call this before creating the first
    /// window.
    /// </summary>
    public static void Prepare()
    {
        // A Wayland window has no pixel buffer of its own, so SDL has to use its default there.
        if (SDL_GetCurrentVideoDriver() != "wayland") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8).OrLog();
    }

    public override SKSurface Begin()
    {
        var windowSurface = Sdl.OrThrow(SDL_GetWindowSurface(window));
        var colors = windowSurface->format switch
        {
            SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888 => SKColorType.Bgra8888,
            SDL_PixelFormat.SDL_PIXELFORMAT_XBGR8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888 => SKColorType.Rgba8888,
            var other => throw new NotSupportedException($"The screen uses pixel format {other}, which isn't supported. Try --gl."),
        };

        var buffer = (windowSurface->pixels, windowSurface->w, windowSurface->h);
        KeepsLastFrame = buffer == previousBuffer;
        previousBuffer = buffer;

        surface?.Dispose();
        var info = new SKImageInfo(windowSurface->w, windowSurface->h, colors, SKAlphaType.Opaque);
        return surface = SKSurface.Create(info, windowSurface->pixels, windowSurface->pitch);
    }

    public override void End(SKRectI redrawnArea)
    {
        surface?.Dispose();
        surface = null;
        if (redrawnArea.IsEmpty) return;
        var area = new SDL_Rect { x = redrawnArea.Left, y = redrawnArea.Top, w = redrawnArea.Width, h = redrawnArea.Height };
        SDL_UpdateWindowSurfaceRects(window, &area, 1).OrLog();
    }

    public override void Invalidate() => previousBuffer = default;

    public override void Dispose() => surface?.Dispose();
}
