namespace Kelthorn.App;

/// <summary>What the fingers are doing.</summary>
public enum TouchMode
{
    None = 0,
    SingleTouch = 1,
    Scale = 2,
    SingleTap = 3,
}
