using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A drawable that calls a function to draw itself every frame.</summary>
public sealed class Drawing(Action<SKCanvas> paint) : Drawable
{
    protected internal override void Draw(SKCanvas canvas) => paint(canvas);
}
