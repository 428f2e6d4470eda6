using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Combines shaped words into Skia text blobs for drawing, with as few font changes as possible.</summary>
internal sealed class BlobMaker : IDisposable
{
    private readonly SKTextBlobBuilder builder = new();
    private readonly List<ushort> glyphs = [];
    private readonly List<SKPoint> points = [];
    private FontFace? face;
    private float size;

    public void Add(GlyphRun run, float x, float size)
    {
        if (run.Face != face || size != this.size) EndRun();
        (face, this.size) = (run.Face, size);
        glyphs.AddRange(run.Glyphs);
        foreach (var point in run.Points) points.Add(new(x + point.X * size, point.Y * size));
    }

    /// <summary>Returns a blob of all glyphs added since the previous call, or null if there is nothing to draw.</summary>
    public SKTextBlob? Build()
    {
        EndRun();
        return builder.Build();
    }

    private void EndRun()
    {
        if (glyphs.Count == 0) return;
        using var font = face!.CreateFont(size);
        builder.AddPositionedRun(CollectionsMarshal.AsSpan(glyphs), font, CollectionsMarshal.AsSpan(points));
        glyphs.Clear();
        points.Clear();
    }

    public void Dispose() => builder.Dispose();
}
