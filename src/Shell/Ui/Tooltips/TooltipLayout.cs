using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Position of a tooltip's card and tail on the screen, in canvas units from the bottom left corner.</summary>
/// <param name="Card">Area of the tooltip's card.</param>
/// <param name="TailTip">Tip of the tail, which touches the element that the tooltip explains.</param>
internal readonly record struct TooltipLayout(Area Card, Vector2 TailTip)
{
    /// <summary>Minimum distance between a tooltip and the edge of the screen, in canvas units.</summary>
    private const float Margin = 20;

    /// <summary>
    /// Positions a tooltip next to the element it explains, entirely on the screen. Uses the opposite direction if the preferred one
    /// doesn't have enough space and the opposite one has more.
    /// </summary>
    /// <param name="screen">Area of the screen.</param>
    /// <param name="target">Area of the element that the tooltip explains.</param>
    /// <param name="size">Size of the card, in canvas units.</param>
    /// <param name="direction">Preferred direction.</param>
    /// <param name="tailPosition">
    /// Position of the tail along its side, from 0 (left or bottom) to 1 (right or top). The actual position may differ near the edge of
    /// the screen.
    /// </param>
    /// <param name="tailLength">Length of the tail, in canvas units.</param>
    public static TooltipLayout Find(Area screen, Area target, Vector2 size, TooltipDirection direction, float tailPosition, float tailLength = 40)
    {
        screen = screen.ExpandedBy(-Margin);
        direction = ChooseDirection(screen, target, size + new Vector2(tailLength), direction);
        var centre = target.Center;
        var tailOffset = size * tailPosition;
        var (tip, corner) = direction switch
        {
            TooltipDirection.Top => (new Vector2(centre.X, target.Bottom), new Vector2(centre.X - tailOffset.X, target.Bottom - tailLength - size.Y)),
            TooltipDirection.Bottom => (new Vector2(centre.X, target.Top), new Vector2(centre.X - tailOffset.X, target.Top + tailLength)),
            TooltipDirection.Left => (new Vector2(target.Right, centre.Y), new Vector2(target.Right + tailLength, centre.Y - tailOffset.Y)),
            _ => (new Vector2(target.Left, centre.Y), new Vector2(target.Left - tailLength - size.X, centre.Y - tailOffset.Y)),
        };

        corner = Vector2.Max(Vector2.Min(corner, new Vector2(screen.Right, screen.Top) - size), new(screen.Left, screen.Bottom));
        return new(new(corner.X, corner.Y, size.X, size.Y), tip);
    }

    /// <summary>Returns the preferred direction, or the opposite one if there is more space and the preferred one has too little.</summary>
    private static TooltipDirection ChooseDirection(Area screen, Area target, Vector2 requiredSize, TooltipDirection direction)
    {
        float below = target.Bottom - screen.Bottom;
        float above = screen.Top - target.Top;
        float left = target.Left - screen.Left;
        float right = screen.Right - target.Right;

        return direction switch
        {
            TooltipDirection.Top when below < requiredSize.Y && above > below => TooltipDirection.Bottom,
            TooltipDirection.Bottom when above < requiredSize.Y && below > above => TooltipDirection.Top,
            TooltipDirection.Left when right < requiredSize.X && left > right => TooltipDirection.Right,
            TooltipDirection.Right when left < requiredSize.X && right > left => TooltipDirection.Left,
            _ => direction,
        };
    }
}
