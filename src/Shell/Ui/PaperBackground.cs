using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A drawing made for 1920 x 1080 that fills its rectangle, whatever shape the window has: as high as the rectangle, with more or less of it to be seen
/// at the sides. What belongs to the drawing and moves stands in a <see cref="PaperFrame"/>.
/// </summary>
public sealed class PaperBackground : CachedGraphic
{
    /// <summary>So much of the drawing's middle is seen in the narrowest window.</summary>
    private const float MinWidth = 1000;

    public PaperBackground() => Overhang = 0;

    public PaperWorld World { get; set; } = PaperWorld.Camp;

    /// <summary>Grounds with the same painter share their pictures, also with those of the next scene.</summary>
    public required Action<Paper> Painter { get; init { field = value; SharedKey = value; } }

    protected override object Variant => World;

    /// <summary>How much larger than it was made the drawing appears in a rectangle of this size.</summary>
    public static float ScaleIn(Vector2 size) => MathF.Min(size.Y / Style.H, size.X / MinWidth);

    protected override void Paint(SKCanvas canvas, Vector2 size, object? variant)
    {
        canvas.Translate(size.X / 2, size.Y / 2);
        float scale = ScaleIn(size);
        canvas.Scale(scale);
        canvas.Translate(-Style.W / 2, -Style.H / 2);
        using var paper = new Paper(canvas, (PaperWorld)variant!) { Width = size.X / scale };
        Painter(paper);
    }
}
