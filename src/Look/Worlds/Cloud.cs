using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>A small paper cloud that drifts across the sky, whatever the wind. Lengths are in canvas units.</summary>
/// <param name="X">x coordinate at time 0.</param>
/// <param name="Y">y coordinate.</param>
/// <param name="Outline">Outline of the cloud, relative to its position.</param>
public sealed record Cloud(float X, float Y, SKPath Outline)
{
    /// <summary>Speed to the right, per second. All clouds have the same speed, so they never catch up with each other.</summary>
    private const float Speed = 8;

    /// <summary>How far outside the canvas clouds disappear on the right and reappear on the left.</summary>
    private const float Margin = 300;

    /// <summary>Returns the area that the cloud and its soft shadow cover at the given time in seconds.</summary>
    public SKRect GetArea(float time)
    {
        const float blur = 24;
        SKRect area = Outline.Bounds;
        area.Inflate(blur, blur);
        area.Offset(0, Scenery.SkyShadow);
        area.Offset(GetPosition(time));
        return area;
    }

    /// <summary>Returns the position at the given time in seconds.</summary>
    public SKPoint GetPosition(float time) => P((X + Margin + Speed * time) % (Style.W + 2 * Margin) - Margin, Y);
}
