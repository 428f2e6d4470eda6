using System.IO.Compression;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// An image that is compressed in memory, without loss. UI images such as cards and buttons have few colours and shrink to about 2% of
/// their size.
/// </summary>
internal sealed class PackedImage
{
    /// <summary>
    /// Approximate uncompressed size of a strip, in bytes. A strip is a group of image rows that is compressed separately.
    /// </summary>
    private const int StripBytes = 64 << 10;

    /// <summary>
    /// Initial size of the compression buffer, in bytes. Arrays of 85,000 bytes or more go to the large object heap, which is rarely
    /// collected.
    /// </summary>
    private const int BufferBytes = 80_000;

    private readonly SKImageInfo info;

    /// <summary>Compressed strips, from top to bottom.</summary>
    private readonly List<byte[]> strips = [];

    private PackedImage(SKImageInfo info) => this.info = info;

    /// <summary>Compressed size, in bytes.</summary>
    public int Bytes { get; private set; }

    private int RowsPerStrip => Math.Max(1, StripBytes / info.RowBytes);

    /// <summary>Compresses an image. Returns null if the result would be larger than <paramref name="maxBytes"/> bytes.</summary>
    public static PackedImage? TryPack(SKImage image, long maxBytes)
    {
        var packed = new PackedImage(image.Info);
        using var pixels = image.PeekPixels();
        using var buffer = new MemoryStream(BufferBytes);

        for (int top = 0; top < pixels.Height; top += packed.RowsPerStrip)
        {
            buffer.SetLength(0);
            using (var compressor = new ZLibStream(buffer, CompressionLevel.Fastest, leaveOpen: true))
            {
                foreach (int y in packed.GetStripRows(top)) compressor.Write(Row(pixels, y));
            }

            packed.strips.Add(buffer.ToArray());
            packed.Bytes += packed.strips[^1].Length;
            if (packed.Bytes > maxBytes) return null;
        }

        return packed;
    }

    public SKImage Unpack()
    {
        using var surface = SKSurface.Create(info);
        using var pixels = surface.PeekPixels();
        for (int i = 0; i < strips.Count; i++)
        {
            using var decompressor = new ZLibStream(new MemoryStream(strips[i]), CompressionMode.Decompress);
            foreach (int y in GetStripRows(i * RowsPerStrip)) decompressor.ReadExactly(Row(pixels, y));
        }
        return surface.Snapshot();
    }

    private IEnumerable<int> GetStripRows(int top) => Enumerable.Range(top, Math.Min(RowsPerStrip, info.Height - top));

    private static Span<byte> Row(SKPixmap pixels, int y) => pixels.GetPixelSpan<byte>().Slice(y * pixels.RowBytes, pixels.Info.RowBytes);
}
