using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// An invisible graphic that reacts to the pointer. Use it to block input, or to enlarge the touch area of a small button.
/// </summary>
public sealed class HitArea : Graphic
{
    public HitArea() => IsPointerTarget = true;

    protected internal override object? AppearanceKey => "";

    protected internal override void Draw(SKCanvas canvas, Vector2 size) { }
}
