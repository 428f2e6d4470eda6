using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;

namespace Morvek.Common;

public static class TextureExtensions
{
    /// <summary>Creates a sprite from an entire image, with its pivot in the centre.</summary>
    public static Sprite ToSprite(this SKImage texture, float pixelsPerUnit) => texture.ToSprite(new Vector2(0.5f), pixelsPerUnit);

    /// <summary>Creates a sprite from an entire image.</summary>
    /// <param name="texture">The image to show.</param>
    /// <param name="pivot">
    /// Point of the image that is placed at the object's position, from (0, 0) at the bottom left to (1, 1) at the top right.
    /// </param>
    /// <param name="pixelsPerUnit">Number of image pixels per world unit.</param>
    public static Sprite ToSprite(this SKImage texture, Vector2 pivot, float pixelsPerUnit) => new(texture) { Pivot = pivot, PixelsPerUnit = pixelsPerUnit };

    /// <summary>Copies an image to a bitmap with readable and writable pixels.</summary>
    public static SKBitmap CopyToReadableTexture(this SKImage texture) => SKBitmap.FromImage(texture);
}
