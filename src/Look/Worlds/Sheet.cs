using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>A sheet of paper that forms part of the land. All its shapes have the same tone.</summary>
public sealed record Sheet(float Tone, SKPath[] Shapes)
{
    /// <summary>Sides of the shapes that face the lamp, drawn half a tone lighter.</summary>
    public SKPath[] LitSides { get; init; } = [];

    /// <summary>Windows and other gaps through which the lamplight shines.</summary>
    public SKPath[] Windows { get; init; } = [];

    /// <summary>Holes that open into a dark room, such as a dungeon.</summary>
    public SKPath[] DarkHoles { get; init; } = [];

    /// <summary>Scenery layer of the sheet, based on its tone. Darker sheets are closer.</summary>
    public Depth Depth => Tone switch { < 2.8f => Depth.Far, < 4 => Depth.Landmark, < 5 => Depth.Middle, < 6.3f => Depth.Near, _ => Depth.Nearest };
}
