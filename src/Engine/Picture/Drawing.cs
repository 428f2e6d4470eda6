using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A drawable whose content is drawn by a callback every frame.</summary>
public sealed class Drawing(Action<SKCanvas> paint) : Drawable
{
    protected internal override void Draw(SKCanvas canvas) => paint(canvas);
}
