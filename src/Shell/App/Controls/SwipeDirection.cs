namespace Kelthorn.App;

/// <summary>The side of the page that a swipe reveals. Moving the finger to the right reveals the left side.</summary>
public enum SwipeDirection
{
    Left = 0,
    Right = 1,
    Up = 2,
    Down = 3,
}
