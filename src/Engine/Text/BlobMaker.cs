using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Joins shaped words into one blob, with as few changes of font as there can be.</summary>
internal sealed class BlobMaker : IDisposable
{
    private readonly SKTextBlobBuilder builder = new();
    private readonly List<ushort> glyphs = [];
    private readonly List<SKPoint> points = [];
    private FontFace? face;
    private float size;

    public void Add(GlyphRun stretch, float x, float size)
    {
        if (stretch.Face != face || size != this.size) EndRun();
        (face, this.size) = (stretch.Face, size);
        glyphs.AddRange(stretch.Glyphs);
        foreach (var point in stretch.Points) points.Add(new(x + point.X * size, point.Y * size));
    }

    /// <summary>None if nothing was to be seen.</summary>
    public SKTextBlob? Done()
    {
        EndRun();
        return builder.Build();
    }

    private void EndRun()
    {
        if (glyphs.Count == 0) return;
        using var font = face!.Font(size);
        builder.AddPositionedRun(CollectionsMarshal.AsSpan(glyphs), font, CollectionsMarshal.AsSpan(points));
        glyphs.Clear();
        points.Clear();
    }

    public void Dispose() => builder.Dispose();
}
