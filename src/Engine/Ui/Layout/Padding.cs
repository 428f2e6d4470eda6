namespace Kelthorn.Engine;

/// <summary>Room left free at the edges.</summary>
public readonly record struct Padding(float Left = 0, float Top = 0, float Right = 0, float Bottom = 0)
{
    public static Padding All(float room) => new(room, room, room, room);

    /// <summary>At the start and at the end of the x (0) or y (1) axis, y from the top down.</summary>
    internal (float Start, float End) Along(int axis) => axis == 0 ? (Left, Right) : (Top, Bottom);
}
