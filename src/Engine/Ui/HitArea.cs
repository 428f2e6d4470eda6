using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Takes the pointer without being seen: for covers that block input, and for buttons whose picture is smaller than a finger.</summary>
public sealed class HitArea : Graphic
{
    public HitArea() => IsTarget = true;

    protected internal override object? Look => "";

    protected internal override void Draw(SKCanvas canvas, Vector2 size) { }
}
