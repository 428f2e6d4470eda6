using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A drawing like that of a <see cref="PaperGround"/> which can change its world while it is seen: the new one is painted on another thread and comes when it is done.
/// </summary>
public sealed class WorldGround : Graphic
{
    private const float FadeSeconds = 0.15f;

    private Sheet? shown, next;
    private float fading;

    public PaperWorld World { get; set; } = PaperWorld.Camp;

    public required Action<Paper> Painter { get; init; }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (shown?.Size != size) Begin(size);
        shown!.Draw(canvas);
        if (next is null || !next.Picture.IsReady) return;
        using var faint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * fading)) };
        canvas.SaveLayer(faint);
        next.Draw(canvas);
        canvas.Restore();
    }

    protected override void OnFrame()
    {
        if (shown is null) return;
        if ((next ?? shown).World != World)
        {
            next?.Picture.Dispose();
            next = shown.World == World ? null : new(World, shown.Size, Painter);
            fading = 0;
        }
        if (next is not { Picture.IsReady: true }) return;
        fading += Time.UnscaledDelta / FadeSeconds;
        if (fading < 1) return;
        shown.Picture.Dispose();
        (shown, next) = (next, null);
    }

    protected override void OnDisabled() => Forget();

    private void Begin(Vector2 size)
    {
        Forget();
        shown = new(World, size, Painter);
    }

    private void Forget()
    {
        shown?.Picture.Dispose();
        next?.Picture.Dispose();
        shown = next = null;
    }

    /// <summary>The drawing in the paper of one world.</summary>
    private sealed class Sheet
    {
        private readonly float scale;

        public Sheet(PaperWorld world, Vector2 size, Action<Paper> painter)
        {
            (World, Size, scale) = (world, size, PaperGround.ScaleIn(size));
            var half = size / 2 / scale;
            Picture = new(new(Style.W / 2 - half.X, Style.H / 2 - half.Y, Style.W / 2 + half.X, Style.H / 2 + half.Y), canvas =>
            {
                using var paper = new Paper(canvas, world);
                painter(paper);
            });
            Picture.Prepare(scale * Canvas.PixelsPerUnit);
        }

        public PaperWorld World { get; }

        public Vector2 Size { get; }

        public PreparedPicture Picture { get; }

        public void Draw(SKCanvas canvas)
        {
            canvas.Save();
            canvas.Translate(Size.X / 2, Size.Y / 2);
            canvas.Scale(scale);
            canvas.Translate(-Style.W / 2, -Style.H / 2);
            Picture.Draw(canvas);
            canvas.Restore();
        }
    }
}
