using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// A graphic whose drawing is too dear for every frame, as blurred shadows are: it is painted once and then shown as a picture. It is painted anew
/// when its size changes, and when you call <see cref="Redraw"/> because something else did that it shows.
/// </summary>
public abstract class CachedGraphic : Graphic
{
    /// <summary>Of all that look alike, wherever they are.</summary>
    private static int redraws;

    protected CachedGraphic() => Overhang = 30;               // a card's shadow

    /// <summary>
    /// Each value has a picture of its own, so that going back and forth between them costs nothing: return the state of a button, for example. Compared by value,
    /// and handed to whoever paints.
    /// </summary>
    protected virtual object? Variant => null;

    /// <summary>
    /// All that have an equal value here look alike, but for their size and <see cref="Variant"/>, and share their pictures: the cards of a long list
    /// are then painted once instead of a hundred times.
    /// </summary>
    public object? SharedKey { get; init; }

    /// <summary>
    /// Square units above which it is drawn anew in every frame after all, for what takes little time: fresh memory for a large picture can take longer than a
    /// frame.
    /// </summary>
    public float MaxCachedPixels { get; set; } = float.PositiveInfinity;

    /// <summary>A kept picture tells by itself what it is.</summary>
    protected internal sealed override object? Look => IsKept(Rect.Size) ? "" : (Variant, redraws);

    /// <summary>What it shows has changed: paints it anew before it is next seen, and with it all that look alike.</summary>
    public void Redraw()
    {
        redraws++;
        PictureCache.Forget(SharedKey ?? this);
    }

    /// <summary>Other threads begin to paint what it will show, before it is seen.</summary>
    public void Prepare()
    {
        var (size, variant) = (Rect.Size, Variant);
        PictureCache.Prepare(SharedKey ?? this, KeyOf(size, variant), Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, size, variant));
    }

    /// <summary>Draws from the upper left corner of its rectangle, y down, in canvas units. It runs on another thread: it reads, and changes nothing.</summary>
    /// <param name="variant">The <see cref="Variant"/> whose picture it will be. The living one may be another by now: don't look at it.</param>
    protected abstract void Paint(SKCanvas canvas, Vector2 size, object? variant);

    protected internal sealed override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Alpha <= 0) return;
        using var through = Tint.Of(Color, Grey);
        var variant = Variant;
        if (!IsKept(size))
        {
            if (through is not null) canvas.SaveLayer(Bounds, through);
            Paint(canvas, size, variant);
            return;
        }
        PictureCache.Draw(canvas, SharedKey ?? this, KeyOf(size, variant), Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, size, variant), through);
    }

    protected internal override void OnDestroyed()
    {
        if (SharedKey is null) Redraw();
    }

    private bool IsKept(Vector2 size) => size.X * size.Y <= MaxCachedPixels;

    private object? KeyOf(Vector2 size, object? variant) => SharedKey is null ? variant : (size, variant);
}
