namespace Kelthorn.Desktop;

/// <summary>Selects between OpenGL and software rendering for the game's window.</summary>
public enum RenderBackend
{
    /// <summary>OpenGL if there is a usable GPU, otherwise <see cref="Raster"/>.</summary>
    Auto,

    /// <summary>Software rendering on the CPU, directly into the window's pixel buffer.</summary>
    Raster,

    /// <summary>OpenGL, even if it is emulated on the CPU. The game won't start if OpenGL is unavailable.</summary>
    OpenGl,
}
