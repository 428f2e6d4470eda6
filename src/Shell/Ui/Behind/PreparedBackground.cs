using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A menu background that is painted in advance on other threads. Like <see cref="PaperBackground"/>, but with a fixed size and visual
/// theme.
/// </summary>
internal sealed class PreparedBackground : IDisposable
{
    private readonly float scale;
    private readonly PreparedPicture picture;

    public PreparedBackground(PaperWorld world, Vector2 size, Action<Paper> painter)
    {
        (World, Size, Painter) = (world, size, painter);
        scale = PaperBackground.GetScale(size);
        var half = size / 2 / scale;
        picture = new(new(Style.W / 2 - half.X, Style.H / 2 - half.Y, Style.W / 2 + half.X, Style.H / 2 + half.Y), canvas =>
        {
            using var paper = new Paper(canvas, world) { Width = 2 * half.X };
            painter(paper);
        });
        picture.Prepare(scale * Canvas.PixelsPerUnit);
    }

    public PaperWorld World { get; }

    public Vector2 Size { get; }

    public Action<Paper> Painter { get; }

    /// <summary>Whether the background can be drawn without waiting for other threads.</summary>
    public bool IsReady => picture.IsReady;

    public void Draw(SKCanvas canvas)
    {
        canvas.Save();
        canvas.Translate(Size.X / 2, Size.Y / 2);
        canvas.Scale(scale);
        canvas.Translate(-Style.W / 2, -Style.H / 2);
        picture.Draw(canvas);
        canvas.Restore();
    }

    public void Dispose() => picture.Dispose();
}
