namespace Kelthorn.App;

/// <summary>Touch gesture that is currently in progress.</summary>
public enum TouchMode
{
    None = 0,

    /// <summary>One finger is dragging.</summary>
    SingleTouch = 1,

    /// <summary>Two fingers are pinching.</summary>
    Scale = 2,

    /// <summary>Never set: taps are only reported by <see cref="TouchInput.Tap"/>.</summary>
    SingleTap = 3,
}
