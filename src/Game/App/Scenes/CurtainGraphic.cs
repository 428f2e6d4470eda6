using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>The <see cref="Curtain"/> over its whole rectangle.</summary>
internal sealed class CurtainGraphic : Graphic
{
    /// <summary>Where the lamp hangs in the drawings that it covers, from their middle.</summary>
    private static readonly Vector2 lamp = new(0, -70);

    /// <summary>0 is shut, 1 is open.</summary>
    public float Opening { get; set; }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Opening > 0) Draw(canvas, size, Opening * Opening);
        else KeptPictures.Draw(canvas, this, null, Bounds, Canvas.PixelsPerUnit, surface => Draw(surface, size, 0));
    }

    protected override void OnDestroyed() => KeptPictures.Forget(this);

    private static void Draw(SKCanvas canvas, Vector2 size, float opening)
    {
        var middle = size / 2 + lamp * PaperGround.ScaleIn(size);
        float reach = Vector2.Max(middle, size - middle).Length();
        using var paper = new Paper(canvas, PaperWorld.Camp);
        Curtain.Draw(paper, new(middle.X, middle.Y), reach, opening);
        if (opening == 0) paper.Grain();
    }
}
