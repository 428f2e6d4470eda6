namespace Kelthorn.Desktop;

/// <summary>How pictures get to the screen.</summary>
public enum RenderBackend
{
    /// <summary>OpenGL where there is a graphics card, else the processor.</summary>
    Fitting,

    /// <summary>Drawn by the processor into the window's own memory.</summary>
    Raster,

    OpenGl,
}
