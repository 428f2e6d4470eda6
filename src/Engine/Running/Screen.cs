using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>The size of the picture. The host sets it before each frame.</summary>
public sealed class Screen
{
    public int Width { get; private set; } = 1920;
    public int Height { get; private set; } = 1080;

    /// <summary>96 times the display's scale.</summary>
    public float DotsPerInch { get; private set; } = 96;

    public Vector2 Size => new(Width, Height);

    /// <summary>The part that nothing of the device covers, such as a notch; in pixels, y up.</summary>
    public Area SafeArea { get; private set; } = new(0, 0, 1920, 1080);

    /// <summary>Width by height.</summary>
    public float Aspect => (float)Width / Height;

    /// <summary>Grows with every change of size.</summary>
    public int Version { get; private set; }

    public event Action? Resized;

    /// <param name="safeArea">The whole screen if null.</param>
    public void Resize(int width, int height, float displayScale = 1, Area? safeArea = null)
    {
        (width, height) = (Math.Max(1, width), Math.Max(1, height));
        SafeArea = safeArea ?? new(0, 0, width, height);
        if ((width, height, 96 * displayScale) == (Width, Height, DotsPerInch)) return;
        (Width, Height, DotsPerInch) = (width, height, 96 * displayScale);
        Version++;
        Resized?.Invoke();
    }
}
