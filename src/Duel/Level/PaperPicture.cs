using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Scenery of cut paper that never moves.</summary>
internal static class PaperPicture
{
    /// <param name="world">Gives the tones.</param>
    /// <param name="bounds">What the drawing covers, in canvas units.</param>
    /// <param name="draw">Draws it; it runs on another thread.</param>
    public static PreparedPicture Of(PaperWorld world, SKRect bounds, Action<Paper> draw) => new(bounds, canvas =>
    {
        using var paper = new Paper(canvas, world);
        draw(paper);
        canvas.ResetMatrix();                               // the tooth of the paper is equally fine from near and far
        paper.Grain();
    });
}
