using SkiaSharp;

namespace Kelthorn.Desktop;

/// <summary>One of the ways to the screen. The surface is as large as the window is at that moment.</summary>
internal abstract class Painter : IDisposable
{
    public abstract SKSurface Begin();

    /// <summary>Shows what was drawn since <see cref="Begin"/>.</summary>
    public abstract void End();

    public abstract void Dispose();
}
