namespace Kelthorn.Engine;

/// <summary>Space between the edges of a rectangle and its content, in canvas units.</summary>
public readonly record struct Padding(float Left = 0, float Top = 0, float Right = 0, float Bottom = 0)
{
    public static Padding All(float space) => new(space, space, space, space);

    /// <summary>Returns the padding at both ends of an axis: left and right for x (0), or top and bottom for y (1).</summary>
    internal (float Start, float End) Along(int axis) => axis == 0 ? (Left, Right) : (Top, Bottom);
}
