using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// One sheet of the land: its shapes in one tone, the sides of them that the lamp reaches half a tone lighter, and windows, which show the
/// lamp's light.
/// </summary>
public sealed record Sheet(float Tone, SKPath[] Shapes)
{
    public SKPath[] Lit { get; init; } = [];
    public SKPath[] Windows { get; init; } = [];

    /// <summary>The darker, the nearer.</summary>
    public Depth Depth => Tone switch { < 2.8f => Depth.Far, < 4 => Depth.Landmark, < 5 => Depth.Middle, < 6.3f => Depth.Near, _ => Depth.Nearest };
}
