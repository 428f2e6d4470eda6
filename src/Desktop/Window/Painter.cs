using SkiaSharp;

namespace Kelthorn.Desktop;

/// <summary>One of the ways to the screen. The surface is as large as the window is at that moment.</summary>
internal abstract class Painter : IDisposable
{
    /// <summary>The surface of the frame that has begun still shows the one before.</summary>
    public bool KeepsLastFrame { get; protected set; }

    public abstract SKSurface Begin();

    /// <summary>Shows what was drawn since <see cref="Begin"/>.</summary>
    /// <param name="changed">Only there, in pixels.</param>
    public abstract void End(SKRectI changed);

    /// <summary>Something else may have drawn over the window.</summary>
    public virtual void Forget() { }

    /// <inheritdoc cref="Engine.Platform.SetVerticalSync"/>
    public virtual bool SetVerticalSync(int count) => false;

    public abstract void Dispose();
}
