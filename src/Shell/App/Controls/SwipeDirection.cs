namespace Kelthorn.App;

/// <summary>
/// Direction of a swipe, named after the side of the page that it reveals. Moving the finger to the right is a <see cref="Left"/> swipe.
/// </summary>
public enum SwipeDirection
{
    Left = 0,
    Right = 1,
    Up = 2,
    Down = 3,
}
