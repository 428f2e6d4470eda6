using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A drawing like that of a <see cref="PaperBackground"/> which can change, or change its world, while it is seen: the new one is painted on another thread and comes when it
/// is done.
/// </summary>
public sealed class WorldBackground : Graphic
{
    private const float FadeSeconds = 0.15f;

    private PreparedBackground? shown, next;
    private float fading;

    public PaperWorld World { get; set; } = PaperWorld.Camp;

    public required Action<Paper> Painter { get; set; }

    /// <summary>The kept picture tells by itself what it is.</summary>
    protected override object? Look => next is null ? "" : null;

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (shown?.Size != size) Begin(size);
        shown!.Draw(canvas);
        if (next is null || !next.IsReady) return;
        using var faint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * fading)) };
        canvas.SaveLayer(faint);
        next.Draw(canvas);
        canvas.Restore();
    }

    protected override void OnFrame()
    {
        if (shown is null) return;
        if (!IsWanted(next ?? shown))
        {
            next?.Dispose();
            next = IsWanted(shown) ? null : new(World, shown.Size, Painter);
            fading = 0;
        }
        if (next is not { IsReady: true }) return;
        fading += Time.UnscaledDelta / FadeSeconds;
        if (fading < 1) return;
        shown.Dispose();
        (shown, next) = (next, null);
    }

    protected override void OnDisabled() => Forget();

    private bool IsWanted(PreparedBackground ground) => ground.World == World && ground.Painter == Painter;

    private void Begin(Vector2 size)
    {
        Forget();
        shown = new(World, size, Painter);
    }

    private void Forget()
    {
        shown?.Dispose();
        next?.Dispose();
        shown = next = null;
    }
}
