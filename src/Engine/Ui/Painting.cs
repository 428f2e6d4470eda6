using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A cached graphic that is painted by a callback.</summary>
public sealed class Painting : CachedGraphic
{
    /// <summary>
    /// Callback that paints the graphic. Receives the canvas, the size of the graphic's rectangle, and the value returned by
    /// <see cref="State"/>. The origin is the top left corner, with y pointing down. May run on another thread, so it must not access
    /// mutable state.
    /// </summary>
    public required Action<SKCanvas, Vector2, object?> Painter { get; init; }

    /// <summary>
    /// Returns the state that affects how the graphic looks, or null if it always looks the same. Each state has its own cached image.
    /// </summary>
    public Func<object?>? State { get; init; }

    protected override object? Variant => State?.Invoke();

    protected override void Paint(SKCanvas canvas, Vector2 size, object? variant) => Painter(canvas, size, variant);
}
