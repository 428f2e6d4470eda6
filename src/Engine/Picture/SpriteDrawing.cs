using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Draws a sprite in the world.</summary>
public sealed class SpriteDrawing : Drawable
{
    private Sprite? sprite;

    /// <summary>The sprite to draw. Setting it also sets <see cref="Drawable.PixelsPerUnit"/> to the sprite's value.</summary>
    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            sprite = value;
            if (value is not null) PixelsPerUnit = value.PixelsPerUnit;
        }
    }

    /// <summary>Tint applied to the sprite. White leaves the colours unchanged, and the alpha value sets the opacity.</summary>
    public SKColor Color { get; set; } = SKColors.White;

    protected internal override void Draw(SKCanvas canvas)
    {
        if (sprite is null || Color.Alpha == 0) return;
        var (size, pivot) = (sprite.Size, sprite.Pivot);
        var area = SKRect.Create(-pivot.X * size.X, (pivot.Y - 1) * size.Y, size.X, size.Y);
        if (Color == SKColors.White)
        {
            sprite.Draw(canvas, area, fullScale: 0);
            return;
        }

        using var tint = SKColorFilter.CreateBlendMode(Color.WithAlpha(255), SKBlendMode.Modulate);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White.WithAlpha(Color.Alpha), ColorFilter = tint };
        sprite.Draw(canvas, area, fullScale: 0, paint);
    }
}
