using System.IO.Compression;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>An image in a small room. Cards and buttons, whose paper has few colours, take a fiftieth of their pixels.</summary>
internal sealed class PackedImage
{
    private readonly SKImageInfo info;
    private readonly byte[] packed;

    public PackedImage(SKImage image)
    {
        info = image.Info;
        using var pixels = image.PeekPixels();
        using var all = new MemoryStream();
        using (var packing = new ZLibStream(all, CompressionLevel.Fastest))
        {
            for (int y = 0; y < info.Height; y++) packing.Write(Row(pixels, y));
        }
        packed = all.ToArray();
    }

    public int Bytes => packed.Length;

    public SKImage Unpack()
    {
        using var surface = SKSurface.Create(info);
        using var pixels = surface.PeekPixels();
        using var unpacking = new ZLibStream(new MemoryStream(packed), CompressionMode.Decompress);
        for (int y = 0; y < info.Height; y++) unpacking.ReadExactly(Row(pixels, y));
        return surface.Snapshot();
    }

    private static Span<byte> Row(SKPixmap pixels, int y) => pixels.GetPixelSpan<byte>().Slice(y * pixels.RowBytes, pixels.Info.RowBytes);
}
