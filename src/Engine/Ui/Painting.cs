using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A kept graphic that a function paints.</summary>
public sealed class Painting : KeptGraphic
{
    /// <summary>Gets the size of the rectangle; draws from its upper left corner, y down.</summary>
    public required Action<SKCanvas, Vector2> Painter { get; set; }

    /// <summary>The state that the painter looks at, if it looks at one; see <see cref="KeptGraphic.Variant"/>.</summary>
    public Func<object?>? State { get; init; }

    protected override object? Variant => State?.Invoke();

    protected override void Paint(SKCanvas canvas, Vector2 size) => Painter(canvas, size);
}
