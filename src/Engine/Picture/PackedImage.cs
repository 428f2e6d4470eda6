using System.IO.Compression;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>An image in a small room. Cards and buttons, whose paper has few colours, take a fiftieth of their pixels.</summary>
internal sealed class PackedImage
{
    /// <summary>Of a strip: several threads unpack an image.</summary>
    private const int Rows = 64;

    private readonly SKImageInfo info;
    private readonly byte[][] strips;

    public PackedImage(SKImage image)
    {
        info = image.Info;
        using var pixels = image.PeekPixels();
        strips = [.. Enumerable.Range(0, (info.Height + Rows - 1) / Rows).Select(i => Pack(pixels, i))];
        Bytes = strips.Sum(static s => s.Length);
    }

    public int Bytes { get; }

    public SKImage Unpack()
    {
        using var surface = SKSurface.Create(info);
        using var pixels = surface.PeekPixels();
        Parallel.For(0, strips.Length, i =>
        {
            using var unpacking = new ZLibStream(new MemoryStream(strips[i]), CompressionMode.Decompress);
            foreach (int y in RowsOf(i)) unpacking.ReadExactly(Row(pixels, y));
        });
        return surface.Snapshot();
    }

    private byte[] Pack(SKPixmap pixels, int strip)
    {
        using var packed = new MemoryStream();
        using (var packing = new ZLibStream(packed, CompressionLevel.Fastest))
        {
            foreach (int y in RowsOf(strip)) packing.Write(Row(pixels, y));
        }
        return packed.ToArray();
    }

    private IEnumerable<int> RowsOf(int strip) => Enumerable.Range(strip * Rows, Math.Min(Rows, info.Height - strip * Rows));

    private static Span<byte> Row(SKPixmap pixels, int y) => pixels.GetPixelSpan<byte>().Slice(y * pixels.RowBytes, pixels.Info.RowBytes);
}
