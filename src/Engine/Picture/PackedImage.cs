using System.IO.Compression;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>An image in a small room. Cards and buttons, whose paper has few colours, take a fiftieth of their pixels.</summary>
internal sealed class PackedImage
{
    /// <summary>Bytes that are packed together. The collector keeps the room of arrays above 85,000 bytes for long.</summary>
    private const int Strip = 64 << 10, StripRoom = 80_000;

    private readonly SKImageInfo info;
    private readonly List<byte[]> strips = [];

    private PackedImage(SKImageInfo info) => this.info = info;

    public int Bytes { get; private set; }

    private int RowsOfStrip => Math.Max(1, Strip / info.RowBytes);

    /// <returns>Null if it would take more than so many bytes.</returns>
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
