using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Cuts off everything below its object at the edges of its rectangle, for the eye and for the pointer.</summary>
public sealed class Mask : Component
{
    /// <summary>Radius of the corners.</summary>
    public float Round { get; set; }

    /// <summary>
    /// Cuts this outline out instead, and nothing off at the edges. It gets the size of the rectangle and is measured from its upper left corner, y down;
    /// a new one is made in every frame. The pointer doesn't notice.
    /// </summary>
    public Func<Vector2, SKPath>? Hole { get; set; }
}
