using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Something that is drawn in the world, flat in the plane of its object: the object's origin is at 0, 0, x points to the right and y down,
/// <see cref="PixelsPerUnit"/> make a unit of the world. Seen from behind, as an archer that looks left, it is mirrored.
/// </summary>
public abstract class Drawable : Component
{
    /// <summary>Drawings are made for a canvas 1920 wide that shows 26 units.</summary>
    public const float DefaultPixelsPerUnit = 1920f / 26;

    public SortingLayer SortingLayer { get; set; }

    /// <summary>Within its sorting layer; higher ones lie on top. Of equal ones the nearer lies on top, of equally near ones the younger.</summary>
    public int SortingOrder { get; set; }

    public float PixelsPerUnit { get; set; } = DefaultPixelsPerUnit;

    /// <summary>From the space it is drawn in to the world.</summary>
    protected internal virtual Matrix4x4 Plane => Transform.World;

    protected internal abstract void Draw(SKCanvas canvas);
}
