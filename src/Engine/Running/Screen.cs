using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Size and resolution of the window or image that the game is rendered to. Updated before each visible frame.</summary>
public sealed class Screen
{
    /// <summary>Dots per inch at a display scale of 100%.</summary>
    private const int StandardDotsPerInch = 96;

    public int Width { get; private set; } = 1920;
    public int Height { get; private set; } = 1080;

    /// <summary>Dots per inch, calculated from the display scale. A scale of 100% corresponds to 96.</summary>
    public float DotsPerInch { get; private set; } = StandardDotsPerInch;

    public Vector2 Size => new(Width, Height);

    /// <summary>The part of the screen that isn't hidden by a notch or rounded corners, in pixels from the bottom left corner.</summary>
    public Area SafeArea { get; private set; } = new(0, 0, 1920, 1080);

    /// <summary>Aspect ratio: width divided by height.</summary>
    public float Aspect => (float)Width / Height;

    /// <summary>Incremented whenever the size or display scale changes. Compare it with an earlier value to detect changes.</summary>
    public int Version { get; private set; }

    /// <summary>Raised after the size or display scale has changed, but not if only the safe area has.</summary>
    public event Action? Resized;

    /// <summary>Changes the size and resolution.</summary>
    /// <param name="width">Width in pixels.</param>
    /// <param name="height">Height in pixels.</param>
    /// <param name="displayScale">Display scale from the system settings. 1 is 100%.</param>
    /// <param name="safeArea">The part that isn't hidden by a notch or rounded corners, or null for the whole screen.</param>
    public void Resize(int width, int height, float displayScale = 1, Area? safeArea = null)
    {
        (width, height) = (Math.Max(1, width), Math.Max(1, height));
        SafeArea = safeArea ?? new(0, 0, width, height);
        float dotsPerInch = StandardDotsPerInch * displayScale;
        if ((width, height, dotsPerInch) == (Width, Height, DotsPerInch)) return;

        (Width, Height) = (width, height);
        DotsPerInch = dotsPerInch;
        Version++;
        Resized?.Invoke();
    }
}
