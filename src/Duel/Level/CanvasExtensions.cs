using System.Numerics;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

internal static class CanvasExtensions
{
    /// <summary>Converts a position or an offset from world units to canvas units, where y points down.</summary>
    public static SKPoint ToCanvas(this Vector2 vector) => new(vector.X * Style.WorldUnit, -vector.Y * Style.WorldUnit);
}
