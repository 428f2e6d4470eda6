using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A graphic that a function draws anew in every frame: for what moves, and for what is cheap.</summary>
public sealed class Sketch : Graphic
{
    /// <summary>Gets the size of the rectangle; draws from its upper left corner, y down.</summary>
    public required Action<SKCanvas, Vector2> Drawer { get; set; }

    /// <summary>All that the drawer looks at, if it only draws what is cheap and not what moves. Compared by value.</summary>
    public Func<object?>? State { get; set; }

    protected internal override object? Look => State is null ? null : State() ?? "";

    protected internal override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Alpha <= 0) return;
        if (Alpha < 1 || Grey > 0)
        {
            using var through = Tint.Of(SKColors.White.WithAlpha((byte)(255 * Alpha)), Grey);
            canvas.SaveLayer(Bounds, through);
        }
        Drawer(canvas, size);
    }
}
