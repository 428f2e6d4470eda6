using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Draws on the processor into the window's own memory.</summary>
internal sealed unsafe class RasterPainter(SDL_Window* window) : Painter
{
    private SKSurface? surface;

    /// <summary>Call before the first window: SDL would else send each picture through OpenGL, which takes longer than drawing it.</summary>
    public static void Prepare()
    {
        // Wayland has no such memory; there SDL's own way is the only one.
        if (SDL_GetCurrentVideoDriver() != "wayland") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8).OrLog();
    }

    public override SKSurface Begin()
    {
        var memory = Sdl.OrThrow(SDL_GetWindowSurface(window));
        var colors = memory->format switch
        {
            SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888 => SKColorType.Bgra8888,
            SDL_PixelFormat.SDL_PIXELFORMAT_XBGR8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888 => SKColorType.Rgba8888,
            var other => throw new NotSupportedException($"The screen wants pixels of the kind {other}; try --gl."),
        };
        surface?.Dispose();
        return surface = SKSurface.Create(new SKImageInfo(memory->w, memory->h, colors, SKAlphaType.Opaque), memory->pixels, memory->pitch);
    }

    public override void End()
    {
        surface?.Dispose();
        surface = null;
        SDL_UpdateWindowSurface(window).OrLog();
    }

    public override void Dispose() => surface?.Dispose();
}
