using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Renders frames on the GPU, using OpenGL.</summary>
internal sealed unsafe class GlPainter : Painter
{
    private const uint RendererName = 0x1F01;                   // GL_RENDERER
    private const uint Rgba8 = 0x8058;                          // GL_RGBA8

    /// <summary>Minimum size of the GPU's image cache, in bytes. This is also Skia's default.</summary>
    private const long MinCacheBytes = 256 << 20;

    /// <summary>Size of the GPU's image cache, measured in full-screen images. A duel needs about eight.</summary>
    private const long CachedScreens = 16;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* glContext;
    private readonly GRGlInterface gl;
    private readonly GRContext context;
    private GRBackendRenderTarget? target;
    private SKSurface? surface;

    /// <summary>Creates an OpenGL context for a window and switches on vertical sync.</summary>
    /// <param name="window">Window created with SDL_WINDOW_OPENGL, after a call to <see cref="Prepare"/>.</param>
    public GlPainter(SDL_Window* window)
    {
        this.window = window;
        glContext = Sdl.OrThrow(SDL_GL_CreateContext(window));
        SDL_GL_MakeCurrent(window, glContext).OrThrow();

        // SDL's loader mistakes functions that start with "egl" for OpenGL functions and returns wrong addresses.
        gl = GRGlInterface.Create(name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name))
            ?? throw new InvalidOperationException("The graphics card's OpenGL can't be used.");
        context = GRContext.CreateGl(gl) ?? throw new InvalidOperationException("The graphics card's OpenGL is too old.");

        SetVerticalSync(1);
    }

    /// <summary>Sets the OpenGL version and stencil buffer size to request. Call this before creating the window.</summary>
    public static void Prepare()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3).OrLog();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 2).OrLog();
        // By default, macOS only provides OpenGL 2.1.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE).OrLog();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8).OrLog();
    }

    /// <summary>Whether OpenGL is emulated on the CPU. <see cref="RasterPainter"/> is faster in that case.</summary>
    public bool IsEmulated
    {
        get
        {
            var getString = (delegate* unmanaged<uint, byte*>)SDL_GL_GetProcAddress("glGetString");
            string name = getString is null ? "" : Marshal.PtrToStringUTF8((nint)getString(RendererName)) ?? "";

            string[] softwareRenderers = ["llvmpipe", "softpipe", "swrast", "swiftshader", "software", "gdi generic", "basic render"];
            return softwareRenderers.Any(p => name.Contains(p, StringComparison.OrdinalIgnoreCase));
        }
    }

    public override SKSurface Begin()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height).OrThrow();
        if (surface is not null && target is not null && (target.Width, target.Height) == (width, height))
            return surface;

        surface?.Dispose();
        target?.Dispose();

        // If the cache can't hold all images of a frame, they are uploaded to the GPU again every frame.
        context.SetResourceCacheLimit(Math.Max(MinCacheBytes, CachedScreens * width * height * 4));
        target = new GRBackendRenderTarget(width, height, 0, 8, new GRGlFramebufferInfo(0, Rgba8));

        // Draw letters as scalable outlines. Otherwise, growing or shrinking text would be rasterised again every frame.
        using var properties = new SKSurfaceProperties(SKSurfacePropsFlags.UseDeviceIndependentFonts, SKPixelGeometry.Unknown);
        return surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888, null, properties)
            ?? throw new InvalidOperationException($"The graphics card can't create a surface of {width} x {height} pixels.");
    }

    public override void End(SKRectI redrawnArea)
    {
        context.Flush();
        SDL_GL_SwapWindow(window).OrLog();
    }

    public override bool SetVerticalSync(int refreshCount) => SDL_GL_SetSwapInterval(refreshCount).OrLog();

    public override void Dispose()
    {
        surface?.Dispose();
        target?.Dispose();
        context.Dispose();
        gl.Dispose();
        SDL_GL_DestroyContext(glContext).OrLog();
    }
}
