using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A page background designed for 1920 by 1080 units and scaled to the height of its rectangle. Wide windows show more of its sides. The
/// background is cached as an image, so put moving parts into a <see cref="PaperFrame"/>.
/// </summary>
public sealed class PaperBackground : CachedGraphic
{
    /// <summary>
    /// Minimum visible width of the background, in its own units. Narrower windows scale it down to keep this width visible.
    /// </summary>
    private const float MinVisibleWidth = 1000;

    public PaperBackground() => Overhang = 0;

    public PaperWorld World { get; set; } = PaperWorld.Camp;

    /// <summary>
    /// Callback that draws the background, possibly on another thread. Backgrounds with the same callback share their cached images, even
    /// across scenes.
    /// </summary>
    public required Action<Paper> Painter { get; init { field = value; SharedKey = value; } }

    protected override object Variant => World;

    /// <summary>Returns the scale at which the background is drawn in a rectangle of the given size. 1 is its original size.</summary>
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
