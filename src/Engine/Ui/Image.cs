using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Displays a sprite, or a plain rectangle if no sprite is set. A new sprite may take several frames to render. Until then, the previous
/// one stays visible.
/// </summary>
public class Image : Graphic
{
    private Sprite? lastShownSprite;

    public Image() => IsPointerTarget = true;

    public Sprite? Sprite
    {
        get;
        set
        {
            field = value;
            if (value is null) lastShownSprite = null;
            value?.Prepare(Canvas.PixelsPerUnit);
        }
    }

    /// <summary>Whether the sprite keeps its aspect ratio. If false, it is stretched to fill the rectangle.</summary>
    public bool KeepsAspectRatio { get; set; } = true;

    /// <summary>Visible fraction of the image, from 0 to 1. <see cref="Fill"/> decides which part is visible.</summary>
    public float FillAmount { get; set; } = 1;

    public ImageFill Fill { get; set; }

    protected internal override SKRect MaxBounds
    {
        get
        {
            var reach = Bounds;
            float overhang = Sprite is null ? 0 : Sprite.Overhang * MathF.Max(Rect.Width / Sprite.Size.X, Rect.Height / Sprite.Size.Y);
            reach.Inflate(overhang, overhang);
            return reach;
        }
    }

    protected internal override object? AppearanceKey => (Sprite, KeepsAspectRatio, FillAmount, Fill);

    protected internal override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (FillAmount <= 0 || Alpha <= 0) return;

        if (FillAmount < 1) ClipFill(canvas, size);
        if (Sprite is null)
        {
            using var plain = new SKPaint { ColorF = Color.Clamp(), IsAntialias = true };
            canvas.DrawRect(0, 0, size.X, size.Y, plain);
            return;
        }

        using var tintPaint = Tint.CreatePaint(Color, Grey);
        if (Sprite.TryDraw(canvas, FitSprite(Sprite.Size, size), Canvas.PixelsPerUnit, tintPaint, canPostpone: Sprite != lastShownSprite))
        {
            lastShownSprite = Sprite;
        }
        else if (lastShownSprite is { Image: null })
        {
            lastShownSprite.Draw(canvas, FitSprite(lastShownSprite.Size, size), Canvas.PixelsPerUnit, tintPaint);
        }
    }

    private SKRect FitSprite(Vector2 spriteSize, Vector2 availableSize)
    {
        if (!KeepsAspectRatio) return new(0, 0, availableSize.X, availableSize.Y);
        var fitted = spriteSize * MathF.Min(availableSize.X / spriteSize.X, availableSize.Y / spriteSize.Y);
        var corner = (availableSize - fitted) / 2;
        return SKRect.Create(corner.X, corner.Y, fitted.X, fitted.Y);
    }

    private void ClipFill(SKCanvas canvas, Vector2 size)
    {
        switch (Fill)
        {
            case ImageFill.Horizontal:
                canvas.ClipRect(new(-Overhang, -Overhang, size.X * FillAmount, size.Y + Overhang), antialias: true);
                break;

            case ImageFill.Vertical:
                canvas.ClipRect(new(-Overhang, size.Y * (1 - FillAmount), size.X + Overhang, size.Y + Overhang), antialias: true);
                break;

            default:
                float radius = size.Length();               // extends beyond every corner
                using (var outline = new SKPathBuilder())
                {
                    outline.MoveTo(size.X / 2, size.Y / 2);
                    outline.ArcTo(SKRect.Create(size.X / 2 - radius, size.Y / 2 - radius, 2 * radius, 2 * radius), -90, 360 * FillAmount, false);
                    outline.Close();
                    using var slice = outline.Detach();
                    canvas.ClipPath(slice, antialias: true);
                }
                break;
        }
    }
}
