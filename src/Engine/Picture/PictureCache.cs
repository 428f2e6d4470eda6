using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Drawings that are costly are painted once, at the size in which they are seen, and then shown as pictures. Other threads paint them, all at the same time,
/// while the rest of the frame is drawn.
/// Those that nobody sees for a while are packed, and those that were not seen for longest go when all of them together take too much room.
/// While something grows or a camera nears it, its picture is stretched; it is painted anew when the new size has come.
/// </summary>
public static class PictureCache
{
    /// <summary>Seconds that a picture stays as it is for whoever turns back soon.</summary>
    private const float UntilPacked = 6;

    /// <summary>What takes more than this part of its room when it is packed goes: scenery is full of grain, and soon painted anew.</summary>
    private const float MaxPackedRatio = 0.25f;

    private static readonly Dictionary<(object Owner, object? Variant), LinkedListNode<Entry>> all = [];
    private static readonly LinkedList<Entry> byAge = new();
    private static LinkedListNode<Entry>? beingPacked;
    private static Task<PackedImage?>? packing;

    /// <summary>Bytes that all pictures may take together.</summary>
    public static long Room { get; set; } = 256L << 20;

    /// <summary>Bytes that they take now.</summary>
    public static long Size { get; private set; }

    /// <summary>Shows what <paramref name="paint"/> draws, from a picture if there is one.</summary>
    /// <param name="owner">Whose picture it is; <see cref="Forget"/> it when it no longer shows what it should.</param>
    /// <param name="variant">Tells apart several pictures of one owner, such as the states of a button. Compared by value.</param>
    /// <param name="bounds">What the drawing covers, in the canvas's current units.</param>
    /// <param name="fullScale">Pixels to a unit when it is at rest: while it grows to that size its picture stays the same.</param>
    /// <param name="paint">Draws it in the canvas's current units. It runs on another thread: it reads, and changes nothing.</param>
    /// <param name="through">Colours it on the way to the canvas.</param>
    public static void Draw(SKCanvas canvas, object owner, object? variant, SKRect bounds, float fullScale, Action<SKCanvas> paint, SKPaint? through = null) =>
        TryDraw(canvas, owner, variant, bounds, fullScale, paint, through, mayBeLate: false);

    /// <param name="mayBeLate">No frame waits for it.</param>
    /// <returns>False if it isn't painted yet, and comes with one of the next frames.</returns>
    internal static bool TryDraw(
        SKCanvas canvas, object owner, object? variant, SKRect bounds, float fullScale, Action<SKCanvas> paint, SKPaint? through, bool mayBeLate)
    {
        if (bounds.Width <= 0 || bounds.Height <= 0) return true;
        var matrix = canvas.TotalMatrix;
        float scale = MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY));
        if (scale < 1e-4f) return true;
        var kept = Find(owner, variant, bounds, fullScale, scale, paint);
        if (mayBeLate && !kept.IsPainted && FrameLayers.CanWait(canvas))
        {
            DeferredDrawing.LeaveOut();
            return false;
        }
        kept.Show(canvas, matrix, through);
        return true;
    }

    /// <summary>Begins to paint what will be shown at rest.</summary>
    /// <inheritdoc cref="Draw"/>
    public static void Prepare(object owner, object? variant, SKRect bounds, float fullScale, Action<SKCanvas> paint)
    {
        if (bounds.Width > 0 && bounds.Height > 0) Find(owner, variant, bounds, fullScale, fullScale, paint);
    }

    /// <summary>Its pictures are painted anew when they are next seen.</summary>
    public static void Forget(object owner)
    {
        for (var node = byAge.First; node is not null;)
        {
            var next = node.Next;
            if (node.Value.Key.Owner.Equals(owner)) Drop(node);
            node = next;
        }
    }

    /// <summary>All pictures are painted anew when they are next seen.</summary>
    public static void ForgetAll()
    {
        while (byAge.First is { } first) Drop(first);
    }

    /// <summary>Packs what nobody has seen for a while, one picture after the other, on another thread.</summary>
    internal static void PackUnseen()
    {
        if (packing is { IsCompleted: false }) return;
        if (packing is not null) FinishPacking(beingPacked!, packing.GetAwaiter().GetResult());
        var node = byAge.First;
        while (node is { Value: { IsUnseen: true, IsPainted: false } }) node = node.Next;
        if (node is not { Value.IsUnseen: true }) return;
        var (image, most) = (node.Value.Image, (long)(node.Value.PaintedBytes * MaxPackedRatio));
        (packing, beingPacked) = (Task.Run(() => PackedImage.TryPack(image, most)), node);
    }

    private static void FinishPacking(LinkedListNode<Entry> node, PackedImage? packed)
    {
        (packing, beingPacked) = (null, null);
        if (node.List is null) node.Value.Forget();             // it went meanwhile
        else if (node.Value.IsUnseen && packed is null) Drop(node);
        else if (node.Value.IsUnseen) Pack(node, packed!);
    }

    private static void Pack(LinkedListNode<Entry> node, PackedImage packed)
    {
        Size -= node.Value.Bytes;
        node.Value.Pack(packed);
        Size += node.Value.Bytes;
    }

    private static Entry Find(object owner, object? variant, SKRect bounds, float fullScale, float scale, Action<SKCanvas> paint)
    {
        var key = (owner, variant);
        if (all.TryGetValue(key, out var node))
        {
            if (node.Value.Serves(bounds, fullScale, scale))
            {
                byAge.Remove(node);
                byAge.AddLast(node);
                Size -= node.Value.Bytes;
                node.Value.See();
                Size += node.Value.Bytes;
                return node.Value;
            }
            Drop(node);
        }
        var kept = new Entry(key, bounds, fullScale, MathF.Max(fullScale, scale), paint);
        all[key] = byAge.AddLast(kept);
        Size += kept.Bytes;
        while (Size > Room && !byAge.First!.Value.IsBeingPainted) Drop(byAge.First);
        return kept;
    }

    private static void Drop(LinkedListNode<Entry> node)
    {
        byAge.Remove(node);
        all.Remove(node.Value.Key);
        Size -= node.Value.Bytes;
        if (node != beingPacked) node.Value.Forget();
    }

    private sealed class Entry
    {
        /// <summary>Of one picture: two screens of 3840 x 2160. Something larger is not quite sharp from near by.</summary>
        private const float MaxPixels = 2 * 3840 * 2160;

        /// <summary>Mixing two reduced images, as SKMipmapMode.Linear does, takes ten times as long.</summary>
        private static readonly SKSamplingOptions exact = new(SKFilterMode.Nearest), smooth = new(SKFilterMode.Linear, SKMipmapMode.Nearest);
        private static readonly SKPaint softEdges = new() { IsAntialias = true };
        private readonly SKRect bounds;
        private readonly SKImageInfo size;
        private readonly float fullScale, finest, scale;
        private Lazy<(SKImage Image, SKPointI Corner)> painted;
        private Task painting;
        private PackedImage? packed;
        private double seenAt;
        private float lastSeen;

        public Entry((object, object?) key, SKRect bounds, float fullScale, float scale, Action<SKCanvas> paint)
        {
            finest = MathF.Sqrt(MaxPixels / (bounds.Width * bounds.Height));
            scale = MathF.Min(scale, finest);
            (Key, this.bounds, this.fullScale, this.scale) = (key, bounds, fullScale, scale);
            size = new(Math.Max(1, (int)MathF.Ceiling(bounds.Width * scale)), Math.Max(1, (int)MathF.Ceiling(bounds.Height * scale)));
            painted = new(() => Paint(paint));
            seenAt = Time.UnscaledNow;
            painting = Task.Run(() => painted.Value);
        }

        public (object Owner, object? Variant) Key { get; }

        public bool IsPainted => painted.IsValueCreated;

        /// <summary>Not one that has failed: it may go.</summary>
        public bool IsBeingPainted => !painting.IsCompleted;

        public bool IsUnseen => Time.UnscaledNow - seenAt > UntilPacked;

        public SKImage Image => painted.Value.Image;

        public long PaintedBytes => size.BytesSize64;

        public long Bytes => packed?.Bytes ?? PaintedBytes;

        /// <summary>Good enough unless it covers something else, the window has changed, or it is seen clearly larger than it was painted.</summary>
        public bool Serves(SKRect wanted, float wantedFullScale, float seen)
        {
            bool still = MathF.Abs(seen - lastSeen) < 1e-4f * seen;
            lastSeen = seen;
            return wanted == bounds && wantedFullScale == fullScale && MathF.Min(seen, finest) < scale * (still ? 1.15f : 2);
        }

        public void Pack(PackedImage image)
        {
            packed = image;
            var corner = painted.Value.Corner;
            Image.Dispose();
            painted = new(() => (image.Unpack(), corner));
        }

        /// <summary>Begins to unpack it if it was packed.</summary>
        public void See()
        {
            seenAt = Time.UnscaledNow;
            if (packed is null) return;
            packed = null;
            painting = Task.Run(() => painted.Value);
        }

        public void Show(SKCanvas canvas, in SKMatrix matrix, SKPaint? through)
        {
            FrameLayers.Tell(canvas, IsPainted ? Image : null);
            canvas.Save();
            bool upright = matrix.SkewX == 0 && matrix.SkewY == 0 && matrix.Persp0 == 0 && matrix.Persp1 == 0;
            bool fits = upright && MathF.Abs(MathF.Abs(matrix.ScaleX) - scale) < 1e-4f && MathF.Abs(matrix.ScaleY - scale) < 1e-4f;
            if (fits)
            {
                // Pixel on pixel: sharp, and the cheapest way to draw an image.
                var at = matrix.MapPoint(bounds.Location);
                canvas.SetMatrix(SKMatrix.CreateScaleTranslation(MathF.Sign(matrix.ScaleX), 1, MathF.Round(at.X), MathF.Round(at.Y)));
            }
            else
            {
                canvas.Translate(bounds.Left, bounds.Top);
                canvas.Scale(1 / scale);
            }
            if (IsPainted)
            {
                Draw(canvas, fits ? exact : smooth, through ?? (fits ? null : softEdges));
                if (through is null && painted.Value is { Image.AlphaType: SKAlphaType.Opaque, Corner: var corner }) FrameLayers.Cover(canvas, SKRect.Create(corner, painted.Value.Image.Info.Size));
            }
            else
            {
                if (through is not null) canvas.SaveLayer(size.Rect, through);
                DeferredDrawing.Draw(canvas, size.Rect, complete => Draw(complete, smooth, softEdges));
            }
            canvas.Restore();
        }

        /// <summary>One that is still being painted is left to the collector.</summary>
        public void Forget()
        {
            if (IsPainted) Image.Dispose();
        }

        private void Draw(SKCanvas canvas, SKSamplingOptions sampling, SKPaint? through)
        {
            var (image, corner) = painted.Value;
            canvas.DrawImage(image, corner.X, corner.Y, sampling, through);
        }

        private (SKImage Image, SKPointI Corner) Paint(Action<SKCanvas> paint)
        {
            using var surface = SKSurface.Create(size) ?? throw new InvalidOperationException($"There is no room for a picture of {size.Width} x {size.Height}.");
            Bands.Draw(surface, canvas =>
            {
                canvas.Scale(scale);
                canvas.Translate(-bounds.Left, -bounds.Top);
                paint(canvas);
            });
            return (surface.Trim(out var corner), corner);
        }
    }
}
