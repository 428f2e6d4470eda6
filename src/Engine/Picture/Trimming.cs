using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelthorn.Engine;

internal static class Trimming
{
    /// <summary>Smaller pictures are drawn quickly as they are.</summary>
    private const int SmallArea = 300 * 300;

    /// <summary>What was drawn, as an image that is quick to draw: without empty margins, and known to have no holes if it has none.</summary>
    /// <param name="cut">How much was left out at the left and at the top.</param>
    public static SKImage Trim(this SKSurface surface, out SKPointI cut)
    {
        cut = default;
        using var pixels = surface.PeekPixels();
        if (pixels is not { BytesPerPixel: 4 } || pixels.Width * pixels.Height < SmallArea) return surface.Snapshot();
        var all = MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan());
        int stride = pixels.RowBytes / 4, left = pixels.Width, right = 0, top = -1, bottom = 0;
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
        if (top < 0) (left, top, right, bottom) = (0, 0, 1, 1);
        cut = new(left, top);

        bool solid = true;
        for (int y = top; solid && y < bottom; y++)
            solid = !all.Slice(y * stride + left, right - left).ContainsAnyInRange(0u, 0xFEFFFFFFu);       // the highest byte is alpha
        if (!solid && right - left == pixels.Width && bottom - top == pixels.Height) return surface.Snapshot();
        using var part = pixels.ExtractSubset(new SKRectI(left, top, right, bottom))!;
        using var typed = part.WithAlphaType(solid ? SKAlphaType.Opaque : SKAlphaType.Premul);
        return SKImage.FromPixelCopy(typed);
    }
}
