using SkiaSharp;

namespace Kelthorn.Desktop;

/// <summary>Draws the game's frames into the window, either on the graphics card or on the CPU.</summary>
internal abstract class Painter : IDisposable
{
    /// <summary>
    /// Whether the surface returned by <see cref="Begin"/> still shows the previous frame, so that only changes have to be drawn.
    /// </summary>
    public bool KeepsLastFrame { get; protected set; }

    /// <summary>Begins a frame and returns the surface to draw on. The surface has the window's size, in pixels.</summary>
    public abstract SKSurface Begin();

    /// <summary>Ends the frame and shows it in the window.</summary>
    /// <param name="redrawnArea">The redrawn area, in pixels. The rest of the window may not be updated.</param>
    public abstract void End(SKRectI redrawnArea);

    /// <summary>Forces the next frame to be redrawn completely. Call this if something else may have drawn over the window.</summary>
    public virtual void Invalidate() { }

    /// <inheritdoc cref="Engine.Platform.SetVerticalSync"/>
    public virtual bool SetVerticalSync(int refreshCount) => false;

    public abstract void Dispose();
}
