using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A background like <see cref="PaperBackground"/>, but its drawing and world can change while it is visible. The new picture is painted on
/// another thread and then fades in.
/// </summary>
public sealed class WorldBackground : Graphic
{
    private const float FadeSeconds = 0.15f;

    /// <summary>The visible picture.</summary>
    private PreparedBackground? shown;

    /// <summary>The picture that is being painted or faded in, or null if nothing has changed.</summary>
    private PreparedBackground? next;

    /// <summary>Opacity of <see cref="next"/>, from 0 to 1.</summary>
    private float fading;

    public PaperWorld World { get; set; } = PaperWorld.Camp;

    public required Action<Paper> Painter { get; set; }

    /// <summary>
    /// Constant unless a new picture is being painted or faded in. The prepared picture reports changes of its image itself.
    /// </summary>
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

    /// <summary>Whether a picture shows the current drawing and world.</summary>
    private bool IsWanted(PreparedBackground ground) => ground.World == World && ground.Painter == Painter;

    /// <summary>Starts to paint the background in a new size.</summary>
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
