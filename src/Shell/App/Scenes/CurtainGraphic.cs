using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>Renders the <see cref="Curtain"/>, which covers the screen while the page behind it changes.</summary>
internal sealed class CurtainGraphic : Graphic
{
    /// <summary>How far the curtain is open, from 0 (closed) to 1 (fully open).</summary>
    public float Opening { get; set; }

    protected override object? AppearanceKey => Opening;

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Opening > 0) Draw(canvas, size, Opening);
        else PictureCache.Draw(canvas, this, null, Bounds, Canvas.PixelsPerUnit, surface => Draw(surface, size, 0));
    }

    protected override void OnDestroyed() => PictureCache.Forget(this);

    private static void Draw(SKCanvas canvas, Vector2 size, float opening)
    {
        var lamp = new Lamplight(size);
        using var paper = new Paper(canvas, PaperWorld.Camp);
        Curtain.Draw(paper, lamp.Center, lamp.Reach, opening);
        if (opening == 0) paper.Grain();
    }
}
