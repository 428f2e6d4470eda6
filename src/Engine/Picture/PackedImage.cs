using System.IO.Compression;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>An image that is stored in compressed form. Cards and buttons have few colours and shrink to about 2 % of their size.</summary>
internal sealed class PackedImage
{
    /// <summary>Uncompressed size of a strip, in bytes. Each strip contains whole rows of the image and is compressed separately.</summary>
    private const int Strip = 64 << 10;

    /// <summary>
    /// Initial size of the compression buffer, in bytes. The garbage collector keeps arrays above 85,000 bytes for a long time.
    /// </summary>
    private const int StripRoom = 80_000;

    private readonly SKImageInfo info;
    /// <summary>Compressed strips, from top to bottom.</summary>
    private readonly List<byte[]> strips = [];

    private PackedImage(SKImageInfo info) => this.info = info;

    /// <summary>Compressed size, in bytes.</summary>
    public int Bytes { get; private set; }

    private int RowsOfStrip => Math.Max(1, Strip / info.RowBytes);

    /// <summary>Compresses an image. Returns null if the result would be larger than <paramref name="most"/> bytes.</summary>
    public static PackedImage? TryPack(SKImage image, long most)
    {
        var packed = new PackedImage(image.Info);
        using var pixels = image.PeekPixels();
        using var room = new MemoryStream(StripRoom);

        for (int top = 0; top < pixels.Height; top += packed.RowsOfStrip)
        {
            room.SetLength(0);
            using (var packing = new ZLibStream(room, CompressionLevel.Fastest, leaveOpen: true))
            {
                foreach (int y in packed.RowsFrom(top)) packing.Write(Row(pixels, y));
            }

            packed.strips.Add(room.ToArray());
            packed.Bytes += packed.strips[^1].Length;
            if (packed.Bytes > most) return null;
        }

        return packed;
    }

    public SKImage Unpack()
    {
        using var surface = SKSurface.Create(info);
        using var pixels = surface.PeekPixels();
        for (int i = 0; i < strips.Count; i++)
        {
            using var unpacking = new ZLibStream(new MemoryStream(strips[i]), CompressionMode.Decompress);
            foreach (int y in RowsFrom(i * RowsOfStrip)) unpacking.ReadExactly(Row(pixels, y));
        }
        return surface.Snapshot();
    }

    private IEnumerable<int> RowsFrom(int top) => Enumerable.Range(top, Math.Min(RowsOfStrip, info.Height - top));

    private static Span<byte> Row(SKPixmap pixels, int y) => pixels.GetPixelSpan<byte>().Slice(y * pixels.RowBytes, pixels.Info.RowBytes);
}
