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
}
