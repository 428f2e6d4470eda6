using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A background that fills its rectangle, drawn for a size of 1920 by 1080 units. It is scaled to the rectangle's height, so wide windows
/// show more of its sides. Put moving parts of the drawing into a <see cref="PaperFrame"/>.
/// </summary>
public sealed class PaperBackground : CachedGraphic
{
    /// <summary>Width of the drawing that is visible even in the narrowest window, in units of the drawing.</summary>
    private const float MinVisibleWidth = 1000;

    public PaperBackground() => Overhang = 0;

    public PaperWorld World { get; set; } = PaperWorld.Camp;

    /// <summary>
    /// Paints the drawing, possibly on another thread. Backgrounds with the same callback share their cached images, even across scenes.
    /// </summary>
    public required Action<Paper> Painter { get; init { field = value; SharedKey = value; } }

    protected override object Variant => World;

    /// <summary>Returns the scale at which the drawing fills a rectangle of the given size. 1 is its original size.</summary>
    public static float GetScale(Vector2 size) => MathF.Min(size.Y / Style.H, size.X / MinVisibleWidth);

    protected override void Paint(SKCanvas canvas, Vector2 size, object? variant)
    {
        canvas.Translate(size.X / 2, size.Y / 2);
        float scale = GetScale(size);
        canvas.Scale(scale);
        canvas.Translate(-Style.W / 2, -Style.H / 2);
        using var paper = new Paper(canvas, (PaperWorld)variant!) { Width = size.X / scale };
        Painter(paper);
    }
}
