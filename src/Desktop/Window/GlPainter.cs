using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Draws on the graphics card.</summary>
internal sealed unsafe class GlPainter : Painter
{
    private const uint Renderer = 0x1F01, Rgba8 = 0x8058;

    /// <summary>Bytes that pictures may take on the card: at least as many as Skia gives them by itself, and of a large screen so many times its own. A duel shows eight.</summary>
    private const long MinCacheBytes = 256 << 20, Screens = 16;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* state;
    private readonly GRGlInterface gl;
    private readonly GRContext context;
    private GRBackendRenderTarget? target;
    private SKSurface? surface;

    /// <param name="window">Made with the OpenGL flag, after <see cref="Prepare"/>.</param>
    public GlPainter(SDL_Window* window)
    {
        this.window = window;
        state = Sdl.OrThrow(SDL_GL_CreateContext(window));
        SDL_GL_MakeCurrent(window, state).OrThrow();
        // SDL's own loader takes "egl…" for functions of OpenGL and hands out wrong ones.
        gl = GRGlInterface.Create(name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name))
            ?? throw new InvalidOperationException("The graphics card's OpenGL is not usable.");
        context = GRContext.CreateGl(gl) ?? throw new InvalidOperationException("The graphics card's OpenGL is too old.");
        SetVerticalSync(1);
    }

    public static void Prepare()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3).OrLog();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 2).OrLog();
        // Unasked, macOS gives 2.1.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE).OrLog();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8).OrLog();
    }

    /// <summary>OpenGL that only pretends to be a card: the processor does the work, and drawing on it directly is faster.</summary>
    public bool IsSoftware
    {
        get
        {
            var read = (delegate* unmanaged<uint, byte*>)SDL_GL_GetProcAddress("glGetString");
            string name = read is null ? "" : Marshal.PtrToStringUTF8((nint)read(Renderer)) ?? "";
            string[] pretenders = ["llvmpipe", "softpipe", "swrast", "swiftshader", "software", "gdi generic", "basic render"];
            return pretenders.Any(p => name.Contains(p, StringComparison.OrdinalIgnoreCase));
        }
    }

    public override SKSurface Begin()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height).OrThrow();
        if (surface is not null && target is not null && (target.Width, target.Height) == (width, height)) return surface;
        surface?.Dispose();
        target?.Dispose();
        // With less than a frame shows each one would bring all of it to the card anew.
        context.SetResourceCacheLimit(Math.Max(MinCacheBytes, Screens * width * height * 4));
        target = new GRBackendRenderTarget(width, height, 0, 8, new GRGlFramebufferInfo(0, Rgba8));
        // Letters as outlines of their own: text that grows or shrinks would else be made anew in every frame.
        using var properties = new SKSurfaceProperties(SKSurfacePropsFlags.UseDeviceIndependentFonts, SKPixelGeometry.Unknown);
        return surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888, null, properties)
            ?? throw new InvalidOperationException($"The graphics card has no room for a picture of {width} x {height}.");
    }

    public override void End(SKRectI changed)
    {
        context.Flush();
        SDL_GL_SwapWindow(window).OrLog();
    }

    public override bool SetVerticalSync(int count) => SDL_GL_SetSwapInterval(count).OrLog();

    public override void Dispose()
    {
        surface?.Dispose();
        target?.Dispose();
        context.Dispose();
        gl.Dispose();
        SDL_GL_DestroyContext(state).OrLog();
    }
}
