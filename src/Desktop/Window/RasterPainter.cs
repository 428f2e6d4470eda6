using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Draws on the processor, directly into the window's pixel buffer.</summary>
internal sealed unsafe class RasterPainter(SDL_Window* window) : Painter
{
    private SKSurface? surface;
    private (nint Pixels, int Width, int Height) last;

    /// <summary>
    /// Stops SDL from sending each frame through OpenGL, which takes longer than drawing it. Call this before creating the first window.
    /// </summary>
    public static void Prepare()
    {
        // A Wayland window has no pixel buffer of its own, so SDL has to use its default there.
        if (SDL_GetCurrentVideoDriver() != "wayland") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8).OrLog();
    }

    public override SKSurface Begin()
    {
        var memory = Sdl.OrThrow(SDL_GetWindowSurface(window));
        var colors = memory->format switch
        {
            SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888 => SKColorType.Bgra8888,
            SDL_PixelFormat.SDL_PIXELFORMAT_XBGR8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888 => SKColorType.Rgba8888,
            var other => throw new NotSupportedException($"The screen uses pixel format {other}, which isn't supported. Try --gl."),
        };

        var now = (memory->pixels, memory->w, memory->h);
        KeepsLastFrame = now == last;
        last = now;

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
