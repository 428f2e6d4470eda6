using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelthorn.Engine;

internal static class Trimming
{
    /// <summary>Minimum number of pixels for an image to be trimmed. Smaller images are drawn quickly anyway.</summary>
    private const int MinPixels = 300 * 300;

    /// <summary>
    /// Returns the content of a surface as an image optimised for fast drawing. Transparent margins are cut off, and an image without
    /// transparent pixels is marked as opaque.
    /// </summary>
    /// <param name="surface">Surface that the image was painted on.</param>
    /// <param name="trimmedMargin">Receives the size of the margins cut off on the left (x) and at the top (y), in pixels.</param>
    public static SKImage Trim(this SKSurface surface, out SKPointI trimmedMargin)
    {
        trimmedMargin = default;
        using var pixels = surface.PeekPixels();
        if (pixels is not { BytesPerPixel: 4 } || pixels.Width * pixels.Height < MinPixels) return surface.Snapshot();

        var all = MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan());
        int stride = pixels.RowBytes / 4;
        int left = pixels.Width, right = 0;
        int top = -1, bottom = 0;
        for (int y = 0; y < pixels.Height; y++)
        {
            var row = all.Slice(y * stride, pixels.Width);
            int first = row.IndexOfAnyExcept(0u);
            if (first < 0) continue;
            if (top < 0) top = y;
            bottom = y + 1;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1);
        }

        if (top < 0)                                        // all pixels are transparent: keep one
        {
            left = top = 0;
            right = bottom = 1;
        }
        trimmedMargin = new(left, top);

        bool isOpaque = true;
        for (int y = top; isOpaque && y < bottom; y++)
            isOpaque = !all.Slice(y * stride + left, right - left).ContainsAnyInRange(0u, 0xFEFFFFFFu); // alpha is the highest byte
        if (!isOpaque && right - left == pixels.Width && bottom - top == pixels.Height) return surface.Snapshot();

        using var trimmedPixels = pixels.ExtractSubset(new SKRectI(left, top, right, bottom))!;
        using var typed = trimmedPixels.WithAlphaType(isOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul);
        return SKImage.FromPixelCopy(typed);
    }
}
