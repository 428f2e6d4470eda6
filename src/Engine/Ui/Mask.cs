using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Clips an object's descendants to its rectangle. Clipped parts don't react to the pointer.</summary>
public sealed class Mask : Component
{
    /// <summary>Corner radius of the clipping rectangle, in canvas units.</summary>
    public float CornerRadius { get; set; }

    /// <summary>
    /// Callback that returns a hole to cut out of the descendants. If set, they are no longer clipped to the rectangle. Called every frame
    /// with the rectangle's size. The hole is relative to the top left corner, with y pointing down, and doesn't affect pointer hit tests.
    /// </summary>
    public Func<Vector2, SKPath>? Hole { get; set; }
}
