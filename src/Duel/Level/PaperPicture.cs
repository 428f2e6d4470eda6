using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Creates pre-rendered pictures of static scenery that looks like cut paper.</summary>
internal static class PaperPicture
{
    /// <summary>Creates a picture that is rendered to images on background threads.</summary>
    /// <param name="world">World that provides the colours.</param>
    /// <param name="bounds">Area that the drawing covers, in canvas units.</param>
    /// <param name="draw">Draws the scenery. Called on background threads.</param>
    public static PreparedPicture Create(PaperWorld world, SKRect bounds, Action<Paper> draw) => new(bounds, canvas =>
    {
        using var paper = new Paper(canvas, world);
        draw(paper);
        canvas.ResetMatrix();                               // keeps the paper grain equally fine at every zoom level
        paper.Grain();
    });
}
