using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Base class for components that draw 2D graphics in the world. The canvas origin is the position of the object, x points right and y
/// points down. A drawing appears mirrored when seen from behind, which is how archers face left.
/// </summary>
public abstract class Drawable : Component
{
    /// <summary>
    /// Default value of <see cref="PixelsPerUnit"/>. Drawings are designed for a canvas that is 1920 pixels wide and shows 26 world units.
    /// </summary>
    public const float DefaultPixelsPerUnit = 1920f / 26;

    public SortingLayer SortingLayer { get; set; }

    /// <summary>
    /// Drawing order within the sorting layer. Higher values are drawn on top. Drawables with the same value are sorted by distance from
    /// the camera, with the nearest on top, and then by age, with the newest on top.
    /// </summary>
    public int SortingOrder { get; set; }

    /// <summary>Number of canvas pixels per world unit.</summary>
    public float PixelsPerUnit { get; set; } = DefaultPixelsPerUnit;

    /// <summary>Transformation from the drawing's local space to world space. Both use world units, not canvas pixels.</summary>
    protected internal virtual Matrix4x4 LocalToWorld => Transform.WorldMatrix;

    protected internal abstract void Draw(SKCanvas canvas);
}
