namespace Kelthorn.Desktop;

/// <summary>How the game draws its frames.</summary>
public enum RenderBackend
{
    /// <summary>OpenGL if there is a usable graphics card, otherwise the processor.</summary>
    Auto,

    /// <summary>The processor draws into the window's pixel buffer.</summary>
    Raster,

    /// <summary>OpenGL, even if it is emulated on the processor. The game won't start if OpenGL is unavailable.</summary>
    OpenGl,
}
