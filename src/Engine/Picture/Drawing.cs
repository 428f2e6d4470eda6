using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A drawable that a function draws anew in every frame.</summary>
public sealed class Drawing(Action<SKCanvas> paint) : Drawable
{
    protected internal override void Draw(SKCanvas canvas) => paint(canvas);
}
