using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Base class of graphics that are too expensive to draw every frame, for example because of a blurred shadow. A graphic is painted once
/// and cached as an image. It is repainted when its size changes or <see cref="Redraw"/> is called.
/// </summary>
public abstract class CachedGraphic : Graphic
{
    /// <summary>
    /// Total number of calls to <see cref="Redraw"/>, across all graphics. Static because graphics with the same <see cref="SharedKey"/>
    /// are redrawn together.
    /// </summary>
    private static int redrawCount;

    protected CachedGraphic() => Overhang = 30;             // enough for a card's shadow

    /// <summary>
    /// Current visual state of the graphic, such as "pressed" for a button. Each state has its own cached image, so switching between
    /// states costs nothing. States are compared by value.
    /// </summary>
    protected virtual object? Variant => null;

    /// <summary>
    /// Cache key shared by all graphics that look the same apart from their size and <see cref="Variant"/>. They use the same cached
    /// images, so the cards in a long list are painted once rather than a hundred times. Null if the graphic has its own images.
    /// </summary>
    public object? SharedKey { get; init; }

    /// <summary>
    /// Maximum area of a cached graphic, in square canvas units. Larger graphics are painted again whenever they are drawn. Set a limit for
    /// simple drawings, because allocating memory for a large image can take longer than a frame.
    /// </summary>
    public float MaxCachedArea { get; set; } = float.PositiveInfinity;

    /// <summary>
    /// Identifies the graphic's appearance. Constant while the graphic is cached, because <see cref="PictureCache"/> already reports any
    /// changes to the cached image.
    /// </summary>
    protected internal sealed override object? AppearanceKey => IsCached(Rect.Size) ? "" : (Variant, redrawCount);

    /// <summary>
    /// Discards the cached images of this graphic and of all others with the same <see cref="SharedKey"/>. Call this after a change that
    /// affects how the graphic looks.
    /// </summary>
    public void Redraw()
    {
        redrawCount++;
        PictureCache.Forget(SharedKey ?? this);
    }

    /// <summary>Starts painting the cached image on a background thread, before the graphic becomes visible.</summary>
    public void Prepare()
    {
        var (size, variant) = (Rect.Size, Variant);
        PictureCache.Prepare(SharedKey ?? this, GetVariantKey(size, variant), Bounds, Canvas.PixelsPerUnit, surface => Paint(surface, size, variant));
    }

    /// <summary>
    /// Paints the graphic. The origin is its top left corner, with y pointing down. This may run on a background thread, so it must not
    /// change any state.
    /// </summary>
    /// <param name="canvas">Surface to draw on, scaled to canvas units.</param>
    /// <param name="size">Size of the graphic's rectangle.</param>
    /// <param name="variant">The state to paint. Use this rather than <see cref="Variant"/>, which may have changed by now.</param>
    protected abstract void Paint(SKCanvas canvas, Vector2 size, object? variant);

    protected internal sealed override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Alpha <= 0) return;
        using var tintPaint = Tint.CreatePaint(Color, Grey);
        var variant = Variant;

        if (!IsCached(size))
        {
            if (tintPaint is not null) canvas.SaveLayer(Bounds, tintPaint);
            Paint(canvas, size, variant);
            return;
        }

        PictureCache.Draw(
            canvas, SharedKey ?? this, GetVariantKey(size, variant),
            Bounds, Canvas.PixelsPerUnit,
            surface => Paint(surface, size, variant),
            tintPaint);
    }

    protected internal override void OnDestroyed()
    {
        if (SharedKey is null) Redraw();
    }

    private bool IsCached(Vector2 size) => size.X * size.Y <= MaxCachedArea;

    private object? GetVariantKey(Vector2 size, object? variant) => SharedKey is null ? variant : (size, variant);
}
