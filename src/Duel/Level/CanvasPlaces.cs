using System.Numerics;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

internal static class CanvasPlaces
{
    /// <summary>Converts a position or an offset from world units to canvas units, in which y points down.</summary>
    public static SKPoint OnCanvas(this Vector2 at) => new(at.X * Style.Unit, -at.Y * Style.Unit);
}
