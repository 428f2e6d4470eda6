using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Caches expensive drawings as images, at the size at which they are shown. Other threads paint them in parallel while the rest of the
/// frame is recorded. Pictures that haven't been shown for a while are compressed. When the cache is full, it drops the least recently
/// shown pictures. While a drawing grows, its picture is stretched, and it is painted again at the final size.
/// </summary>
public static class PictureCache
{
    /// <summary>Time after which an unused picture is compressed, in seconds. Before that, it can be shown again without delay.</summary>
    private const float UntilPacked = 6;

    /// <summary>
    /// Maximum size of a compressed picture, as a fraction of its original size. Pictures that compress worse, such as grainy scenery, are
    /// dropped and painted again when needed.
    /// </summary>
    private const float MaxPackedRatio = 0.25f;

    private static readonly Dictionary<(object Owner, object? Variant), LinkedListNode<Entry>> all = [];

    /// <summary>All entries, starting with the least recently used.</summary>
    private static readonly LinkedList<Entry> byAge = new();

    private static LinkedListNode<Entry>? beingPacked;
    private static Task<PackedImage?>? packing;

    /// <summary>Maximum total size of all pictures, in bytes.</summary>
    public static long Room { get; set; } = 256L << 20;

    /// <summary>Current total size of all pictures, in bytes.</summary>
    public static long Size { get; private set; }

    /// <summary>Shows a drawing from the cache, and paints it first if necessary.</summary>
    /// <param name="canvas">Canvas to draw on.</param>
    /// <param name="owner">Identifies the drawing. When the drawing has changed, pass the same object to <see cref="Forget"/>.</param>
    /// <param name="variant">Distinguishes several pictures of one owner, such as the states of a button. Compared by value.</param>
    /// <param name="bounds">Area that the drawing covers, in the canvas's current units.</param>
    /// <param name="fullScale">
    /// Pixels per unit at the drawing's normal size. The picture is painted at least at this scale, so that it needn't be painted again
    /// while the drawing grows to its normal size.
    /// </param>
    /// <param name="paint">
    /// Paints the drawing in the canvas's current units. Runs on another thread, so it must not change any state.
    /// </param>
    /// <param name="through">Paint for the finished picture, such as a tint. Pass null to show the picture unchanged.</param>
    public static void Draw(SKCanvas canvas, object owner, object? variant, SKRect bounds, float fullScale, Action<SKCanvas> paint, SKPaint? through = null) =>
        TryDraw(canvas, owner, variant, bounds, fullScale, paint, through, mayBeLate: false);

    /// <summary>Shows a drawing from the cache. If it isn't painted yet, it may be left out of this frame.</summary>
    /// <inheritdoc cref="Draw"/>
    /// <param name="mayBeLate">Whether the drawing may appear in a later frame, so that no frame has to wait for it.</param>
    /// <returns>False if the drawing isn't painted yet and was left out of this frame.</returns>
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

    /// <summary>Starts painting a drawing at its normal size, before it is shown.</summary>
    /// <inheritdoc cref="Draw"/>
    public static void Prepare(object owner, object? variant, SKRect bounds, float fullScale, Action<SKCanvas> paint)
    {
        if (bounds.Width > 0 && bounds.Height > 0) Find(owner, variant, bounds, fullScale, fullScale, paint);
    }

    /// <summary>Removes all pictures of an owner, so that they are painted again when they are next shown.</summary>
    public static void Forget(object owner)
    {
        for (var node = byAge.First; node is not null;)
        {
            var next = node.Next;
            if (node.Value.Key.Owner.Equals(owner)) Drop(node);
            node = next;
        }
    }

    /// <summary>Removes all pictures, so that they are painted again when they are next shown.</summary>
    public static void ForgetAll()
    {
        while (byAge.First is { } first) Drop(first);
    }

    /// <summary>Compresses pictures that haven't been shown for a while, one at a time on another thread. Called every frame.</summary>
    internal static void PackUnseen()
    {
        if (packing is { IsCompleted: false }) return;
        if (packing is not null) FinishPacking(beingPacked!, packing.GetAwaiter().GetResult());

        var node = byAge.First;
        while (node is { Value: { IsUnseen: true, IsPainted: false } }) node = node.Next;
        if (node is not { Value.IsUnseen: true }) return;

        var image = node.Value.Image;
        long most = (long)(node.Value.PaintedBytes * MaxPackedRatio);
        packing = Task.Run(() => PackedImage.TryPack(image, most));
        beingPacked = node;
    }

    private static void FinishPacking(LinkedListNode<Entry> node, PackedImage? packed)
    {
        packing = null;
        beingPacked = null;
        if (node.List is null) node.Value.Forget();             // dropped while it was being compressed
        else if (node.Value.IsUnseen && packed is null) Drop(node);
        else if (node.Value.IsUnseen) Pack(node, packed!);
    }

    private static void Pack(LinkedListNode<Entry> node, PackedImage packed)
    {
        Size -= node.Value.Bytes;
        node.Value.Pack(packed);
        Size += node.Value.Bytes;
    }

    /// <summary>Returns the entry of a drawing. If there is none that fits the requested size, creates one and starts painting.</summary>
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
        if (node != beingPacked) node.Value.Forget();           // an entry that is being compressed is freed afterwards
    }

    private sealed class Entry
    {
        /// <summary>
        /// Maximum size of a picture, in pixels: two screens of 3840 x 2160. Larger drawings are painted at a lower resolution.
        /// </summary>
        private const float MaxPixels = 2 * 3840 * 2160;

        private static readonly SKSamplingOptions exact = new(SKFilterMode.Nearest);

        /// <summary>
        /// Sampling for stretched pictures. SKMipmapMode.Linear takes ten times as long, because it blends two reduced images.
        /// </summary>
        private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Nearest);

        private static readonly SKPaint softEdges = new() { IsAntialias = true };

        private readonly SKRect bounds;
        private readonly SKImageInfo size;
        private readonly float fullScale;

        /// <summary>The highest scale that <see cref="MaxPixels"/> allows, in pixels per unit.</summary>
        private readonly float finest;

        /// <summary>Scale at which the picture is painted, in pixels per unit.</summary>
        private readonly float scale;

        /// <summary>The painted image without its transparent margins, and its position within the untrimmed picture, in pixels.</summary>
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

        /// <summary>Whether the picture is still being painted. False if that has failed, so that the entry can be dropped.</summary>
        public bool IsBeingPainted => !painting.IsCompleted;

        public bool IsUnseen => Time.UnscaledNow - seenAt > UntilPacked;

        /// <summary>The painted image without its transparent margins. Blocks until the image is painted.</summary>
        public SKImage Image => painted.Value.Image;

        /// <summary>Size of the picture without compression, in bytes.</summary>
        public long PaintedBytes => size.BytesSize64;

        /// <summary>Current size of the picture in memory, in bytes.</summary>
        public long Bytes => packed?.Bytes ?? PaintedBytes;

        /// <summary>
        /// Returns whether the picture can still be used. It can't if the drawing has new bounds or a new normal size, or if the picture
        /// would be stretched too far.
        /// </summary>
        /// <param name="wanted">Area that the drawing covers now.</param>
        /// <param name="wantedFullScale">Pixels per unit at the drawing's normal size.</param>
        /// <param name="seen">Pixels per unit at which the drawing is about to be shown.</param>
        public bool Serves(SKRect wanted, float wantedFullScale, float seen)
        {
            const float maxStretchAtRest = 1.15f;
            const float maxStretchInMotion = 2;

            bool still = MathF.Abs(seen - lastSeen) < 1e-4f * seen;
            lastSeen = seen;
            float maxStretch = still ? maxStretchAtRest : maxStretchInMotion;
            return wanted == bounds && wantedFullScale == fullScale && MathF.Min(seen, finest) < scale * maxStretch;
        }

        /// <summary>Replaces the image with a compressed version, which is unpacked when the picture is next used.</summary>
        public void Pack(PackedImage image)
        {
            packed = image;
            var corner = painted.Value.Corner;
            Image.Dispose();
            painted = new(() => (image.Unpack(), corner));
        }

        /// <summary>Marks the picture as just used. Starts to unpack the image if it is compressed.</summary>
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

            int saveCount = canvas.Save();
            bool upright = matrix.SkewX == 0 && matrix.SkewY == 0 && matrix.Persp0 == 0 && matrix.Persp1 == 0;
            bool fits = upright && MathF.Abs(MathF.Abs(matrix.ScaleX) - scale) < 1e-4f && MathF.Abs(matrix.ScaleY - scale) < 1e-4f;
            if (fits)
            {
                // One image pixel per screen pixel is sharp, and the fastest way to draw an image.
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
                if (through is null && painted.Value is { Image.AlphaType: SKAlphaType.Opaque, Corner: var corner })
                    FrameLayers.Cover(canvas, SKRect.Create(corner, painted.Value.Image.Info.Size));
            }
            else
            {
                if (through is not null) canvas.SaveLayer(size.Rect, through);
                DeferredDrawing.Draw(canvas, size.Rect, complete => Draw(complete, smooth, softEdges));
            }

            canvas.RestoreToCount(saveCount); // also ends the layer
        }

        /// <summary>Frees the image. An image that is still being painted is left to the garbage collector.</summary>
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
            using var surface = SKSurface.Create(size)
                ?? throw new InvalidOperationException($"Can't create a picture of {size.Width} x {size.Height} pixels.");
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
