using System.Numerics;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

internal static class CanvasPlaces
{
    /// <summary>A place or a way of the world as drawings have it: in canvas units, y down.</summary>
    public static SKPoint OnCanvas(this Vector2 at) => new(at.X * Style.Unit, -at.Y * Style.Unit);
}
