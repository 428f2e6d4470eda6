using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Clips the descendants of its object to the object's rectangle. Clipped parts don't react to the pointer.</summary>
public sealed class Mask : Component
{
    /// <summary>Radius of the rectangle's rounded corners.</summary>
    public float CornerRadius { get; set; }

    /// <summary>
    /// Returns a shape to cut out of the content, which is then no longer clipped to the rectangle. Called every frame with the size of the
    /// rectangle. The shape is relative to the top left corner, with y pointing down, and doesn't affect the pointer.
    /// </summary>
    public Func<Vector2, SKPath>? Hole { get; set; }
}
