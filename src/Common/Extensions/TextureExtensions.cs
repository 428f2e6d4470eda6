using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;

namespace Morvek.Common;

public static class TextureExtensions
{
    /// <summary>A sprite of the whole image that stands on its middle.</summary>
    public static Sprite ToSprite(this SKImage texture, float pixelsPerUnit) => texture.ToSprite(new Vector2(0.5f), pixelsPerUnit);

    /// <param name="texture">What it shows.</param>
    /// <param name="pivot">The point (0 to 1, y up) that stands where the sprite is placed.</param>
    /// <param name="pixelsPerUnit">How many pixels make a unit of the world.</param>
    public static Sprite ToSprite(this SKImage texture, Vector2 pivot, float pixelsPerUnit) => new(texture) { Pivot = pivot, PixelsPerUnit = pixelsPerUnit };

    /// <summary>Pixels of one's own, to read and to change.</summary>
    public static SKBitmap CopyToReadableTexture(this SKImage texture) => SKBitmap.FromImage(texture);
}
