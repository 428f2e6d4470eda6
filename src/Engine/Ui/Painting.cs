using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A cached graphic that is painted by a callback.</summary>
public sealed class Painting : CachedGraphic
{
    /// <summary>
    /// Paints the graphic, given the size of its rectangle and its <see cref="State"/>. Draw from the top left corner, with y pointing
    /// down. Runs on another thread, so it must not access mutable state.
    /// </summary>
    public required Action<SKCanvas, Vector2, object?> Painter { get; init; }

    /// <summary>Returns the state that the picture depends on, if any. Each state has its own cached image.</summary>
    public Func<object?>? State { get; init; }

    protected override object? Variant => State?.Invoke();

    protected override void Paint(SKCanvas canvas, Vector2 size, object? variant) => Painter(canvas, size, variant);
}
