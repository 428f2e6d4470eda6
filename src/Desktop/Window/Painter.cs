using SkiaSharp;

namespace Kelthorn.Desktop;

/// <summary>Renders the game's frames into the window, on either the GPU or the CPU.</summary>
internal abstract class Painter : IDisposable
{
    /// <summary>
    /// Whether the surface returned by <see cref="Begin"/> still contains the previous frame, so that only changes have to be drawn.
    /// </summary>
    public bool KeepsLastFrame { get; protected set; }

    /// <summary>Begins a frame and returns the surface to draw on. The surface has the window's size, in pixels.</summary>
    public abstract SKSurface Begin();

    /// <summary>Ends the frame and shows it in the window.</summary>
    /// <param name="redrawnArea">
    /// Area that was redrawn in this frame, in pixels. Changes outside this area may not appear in the window.
    /// </param>
    public abstract void End(SKRectI redrawnArea);

    /// <summary>Forces a full redraw of the next frame. Call this if something else may have drawn over the window.</summary>
    public virtual void Invalidate() { }

    /// <summary>Sets the number of screen refreshes that each frame waits for. 0 switches vertical sync off.</summary>
    /// <returns>Whether vertical sync could be set. Always false with software rendering.</returns>
    public virtual bool SetVerticalSync(int refreshCount) => false;

    public abstract void Dispose();
}
