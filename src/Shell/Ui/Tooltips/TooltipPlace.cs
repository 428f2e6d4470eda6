using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Position of a tooltip on the screen, in canvas units from the bottom left corner.</summary>
/// <param name="Card">Area of the tooltip's card.</param>
/// <param name="Tip">Point at which the tail ends.</param>
internal readonly record struct TooltipPlace(Area Card, Vector2 Tip)
{
    /// <summary>Minimum distance between a tooltip and the edge of the screen, in canvas units.</summary>
    private const float Margin = 20;

    /// <summary>
    /// Places a tooltip next to its target, entirely on the screen. If there isn't enough space in the preferred direction, the opposite
    /// direction is used, provided that it has more space.
    /// </summary>
    /// <param name="screen">Area of the screen.</param>
    /// <param name="target">Area of the element that the tooltip explains.</param>
    /// <param name="size">Size of the card.</param>
    /// <param name="direction">Preferred direction.</param>
    /// <param name="tailPosition">
    /// Position of the tail along its side, from 0 (left or bottom) to 1 (right or top). The actual position can differ near the edge of
    /// the screen.
    /// </param>
    /// <param name="tail">Length of the tail, in canvas units.</param>
    public static TooltipPlace Find(Area screen, Area target, Vector2 size, TooltipDirection direction, float tailPosition, float tail = 40)
    {
        screen = screen.Grown(-Margin);
        direction = Turned(screen, target, size + new Vector2(tail), direction);
        var middle = target.Center;
        var along = size * tailPosition;
        var (tip, corner) = direction switch
        {
            TooltipDirection.Top => (new Vector2(middle.X, target.Bottom), new Vector2(middle.X - along.X, target.Bottom - tail - size.Y)),
            TooltipDirection.Bottom => (new Vector2(middle.X, target.Top), new Vector2(middle.X - along.X, target.Top + tail)),
            TooltipDirection.Left => (new Vector2(target.Right, middle.Y), new Vector2(target.Right + tail, middle.Y - along.Y)),
            _ => (new Vector2(target.Left, middle.Y), new Vector2(target.Left - tail - size.X, middle.Y - along.Y)),
        };

        corner = Vector2.Max(Vector2.Min(corner, new Vector2(screen.Right, screen.Top) - size), new(screen.Left, screen.Bottom));
        return new(new(corner.X, corner.Y, size.X, size.Y), tip);
    }

    /// <summary>Returns the preferred direction, or the opposite one if there is more space and the preferred one has too little.</summary>
    private static TooltipDirection Turned(Area screen, Area target, Vector2 room, TooltipDirection direction)
    {
        float below = target.Bottom - screen.Bottom;
        float above = screen.Top - target.Top;
        float left = target.Left - screen.Left;
        float right = screen.Right - target.Right;

        return direction switch
        {
            TooltipDirection.Top when below < room.Y && above > below => TooltipDirection.Bottom,
            TooltipDirection.Bottom when above < room.Y && below > above => TooltipDirection.Top,
            TooltipDirection.Left when right < room.X && left > right => TooltipDirection.Right,
            TooltipDirection.Right when left < room.X && right > left => TooltipDirection.Left,
            _ => direction,
        };
    }
}
