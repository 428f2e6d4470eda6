namespace Kelthorn.Desktop;

/// <summary>How the game draws its frames.</summary>
public enum RenderBackend
{
    /// <summary>OpenGL if there is a usable graphics card, otherwise <see cref="Raster"/>.</summary>
    Auto,

    /// <summary>Software rendering on the CPU, directly into the window's pixel buffer.</summary>
    Raster,

    /// <summary>OpenGL, even if it is emulated on the CPU. The game won't start if OpenGL is unavailable.</summary>
    OpenGl,
}
