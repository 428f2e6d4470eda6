using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Where a tooltip stands: its card, and the point at which its tail ends.</summary>
internal readonly record struct TooltipPlace(Area Card, Vector2 Tip)
{
    /// <summary>What is left free at the edges of the screen.</summary>
    private const float Margin = 20;

    /// <summary>Beside what it explains, wholly on the screen. Where the wanted side has no room, it takes the other one.</summary>
    /// <param name="tailPosition">Where the tail is on its side, 0 to 1 from the left or from the bottom, unless the edge of the screen pushes the card away.</param>
    /// <param name="tail">Its length.</param>
    public static TooltipPlace Find(Area screen, Area target, Vector2 size, TooltipDirection direction, float tailPosition, float tail = 40)
    {
        screen = screen.Grown(-Margin);
        direction = Turned(screen, target, size + new Vector2(tail), direction);
        Vector2 middle = target.Center, along = size * tailPosition;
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

    private static TooltipDirection Turned(Area screen, Area target, Vector2 room, TooltipDirection direction)
    {
        float below = target.Bottom - screen.Bottom, above = screen.Top - target.Top, left = target.Left - screen.Left, right = screen.Right - target.Right;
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
