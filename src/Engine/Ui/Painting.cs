using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A kept graphic that a function paints.</summary>
public sealed class Painting : CachedGraphic
{
    /// <summary>Gets the size of the rectangle and the state to show; draws from its upper left corner, y down.</summary>
    public required Action<SKCanvas, Vector2, object?> Painter { get; init; }

    /// <summary>What the drawing depends on besides its size, if anything; see <see cref="CachedGraphic.Variant"/>.</summary>
    public Func<object?>? State { get; init; }

    protected override object? Variant => State?.Invoke();

    protected override void Paint(SKCanvas canvas, Vector2 size, object? variant) => Painter(canvas, size, variant);
}
