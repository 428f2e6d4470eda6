using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A graphic that is drawn by a callback, without a cached image. Use it for drawings that are animated or cheap.</summary>
public sealed class Sketch : Graphic
{
    /// <summary>
    /// Callback that draws the graphic, given the size of its rectangle. The origin is the top left corner, with y pointing down.
    /// </summary>
    public required Action<SKCanvas, Vector2> Drawer { get; set; }

    /// <summary>
    /// Returns all values that affect the drawing, for example as a tuple. The graphic is redrawn when the result changes. Leave this null
    /// to redraw it every frame.
    /// </summary>
    public Func<object?>? State { get; set; }

    protected internal override object? AppearanceKey => State is null ? null : State() ?? "";

    protected internal override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Alpha <= 0) return;
        if (Alpha < 1 || Grey > 0)
        {
            using var tintPaint = Tint.CreatePaint(SKColors.White.WithAlpha((byte)(255 * Alpha)), Grey);
            canvas.SaveLayer(Bounds, tintPaint);
        }
        Drawer(canvas, size);
    }
}
