namespace Kelthorn.App;

/// <summary>Where a swipe turns the page to: a finger that moves to the right brings what is on the left.</summary>
public enum SwipeDirection
{
    Left = 0,
    Right = 1,
    Up = 2,
    Down = 3,
}
