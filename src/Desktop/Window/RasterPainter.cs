using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Draws on the processor into the window's own memory.</summary>
internal sealed unsafe class RasterPainter(SDL_Window* window) : Painter
{
    private SKSurface? surface;
    private (nint Pixels, int Width, int Height) last;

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
        var now = (memory->pixels, memory->w, memory->h);
        (KeepsLastFrame, last) = (now == last, now);
        surface?.Dispose();
        return surface = SKSurface.Create(new SKImageInfo(memory->w, memory->h, colors, SKAlphaType.Opaque), memory->pixels, memory->pitch);
    }

    public override void End(SKRectI changed)
    {
        surface?.Dispose();
        surface = null;
        if (changed.IsEmpty) return;
        var part = new SDL_Rect { x = changed.Left, y = changed.Top, w = changed.Width, h = changed.Height };
        SDL_UpdateWindowSurfaceRects(window, &part, 1).OrLog();
    }

    public override void Forget() => last = default;

    public override void Dispose() => surface?.Dispose();
}
