using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Clips all descendants of its object to the object's rectangle. Clipped parts don't react to the pointer.</summary>
public sealed class Mask : Component
{
    /// <summary>Corner radius of the clipping rectangle, in canvas units.</summary>
    public float CornerRadius { get; set; }

    /// <summary>
    /// Returns a shape to cut out of the content, instead of clipping it to the rectangle. Called every frame with the size of the
    /// rectangle. The shape is relative to the top left corner, with y pointing down, and doesn't affect the pointer.
    /// </summary>
    public Func<Vector2, SKPath>? Hole { get; set; }
}
