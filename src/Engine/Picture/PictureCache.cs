using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Caches expensive drawings as images, painted at their display size. Other threads paint the images while the rest of the frame is
/// recorded.
/// </summary>
/// <remarks>
/// Images that haven't been shown for a while are compressed. When the cache is full, the least recently shown ones are dropped. While a
/// drawing grows, its image is stretched, then painted again at the final size.
/// </remarks>
public static class PictureCache
{
    /// <summary>
    /// Time after which an unused image is compressed, in seconds. Before that, the image can be shown again without delay.
    /// </summary>
    private const float PackDelaySeconds = 6;

    /// <summary>
    /// Maximum size of a compressed image, as a fraction of its original size. Images that compress worse, such as grainy scenery, are
    /// dropped and painted again when needed.
    /// </summary>
    private const float MaxPackedRatio = 0.25f;

    private static readonly Dictionary<(object Owner, object? Variant), LinkedListNode<Entry>> entries = [];

    /// <summary>All entries, starting with the least recently used.</summary>
    private static readonly LinkedList<Entry> byLastUse = new();

    private static LinkedListNode<Entry>? nodeBeingPacked;
    private static Task<PackedImage?>? packingTask;

    /// <summary>Maximum total size of all cached images, in bytes.</summary>
    public static long Capacity { get; set; } = 256L << 20;

    /// <summary>Current total size of all cached images, in bytes.</summary>
    public static long Size { get; private set; }

    /// <summary>Draws the cached image of a drawing. If there is none yet, the image is painted first.</summary>
    /// <param name="canvas">Canvas to draw on.</param>
    /// <param name="owner">
    /// Object that identifies the drawing. Pass the same object to <see cref="Forget"/> when the drawing has changed.
    /// </param>
    /// <param name="variant">Distinguishes several images of one owner, such as the states of a button. Compared by value.</param>
    /// <param name="bounds">Area that the drawing covers, in local canvas coordinates.</param>
    /// <param name="fullScale">
    /// Pixels per canvas unit at the drawing's normal size. The image is painted at this scale or higher, so a drawing that grows to its
    /// normal size is only painted once.
    /// </param>
    /// <param name="paint">
    /// Paints the drawing, in the same coordinates as <paramref name="bounds"/>. Runs on another thread, so it must not change any state.
    /// </param>
    /// <param name="imagePaint">Paint applied to the finished image, such as a tint. Pass null to draw the image unchanged.</param>
    public static void Draw(
        SKCanvas canvas, object owner, object? variant,
        SKRect bounds, float fullScale,
        Action<SKCanvas> paint, SKPaint? imagePaint = null) =>
        TryDraw(canvas, owner, variant, bounds, fullScale, paint, imagePaint, canPostpone: false);

    /// <summary>Draws the cached image of a drawing. An image that isn't painted yet may be left out of this frame.</summary>
    /// <inheritdoc cref="Draw"/>
    /// <param name="canPostpone">Whether the drawing may appear in a later frame instead of delaying this one.</param>
    /// <returns>False if the image isn't painted yet and was left out of this frame.</returns>
    internal static bool TryDraw(
        SKCanvas canvas, object owner, object? variant, SKRect bounds, float fullScale, Action<SKCanvas> paint, SKPaint? imagePaint, bool canPostpone)
    {
        if (bounds.Width <= 0 || bounds.Height <= 0) return true;

        var matrix = canvas.TotalMatrix;
        float scale = MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY));
        if (scale < 1e-4f) return true;

        var entry = GetOrCreate(owner, variant, bounds, fullScale, scale, paint);
        if (canPostpone && !entry.IsPainted && FrameLayers.CanPostpone(canvas))
        {
            DeferredDrawing.MarkIncomplete();
            return false;
        }
        entry.Show(canvas, matrix, imagePaint);
        return true;
    }

    /// <summary>Starts painting the image of a drawing at its normal size, before the drawing is first shown.</summary>
    /// <inheritdoc cref="Draw"/>
    public static void Prepare(object owner, object? variant, SKRect bounds, float fullScale, Action<SKCanvas> paint)
    {
        if (bounds.Width > 0 && bounds.Height > 0) GetOrCreate(owner, variant, bounds, fullScale, fullScale, paint);
    }

    /// <summary>Removes all images of the given owner from the cache. They are painted again when they are next shown.</summary>
    public static void Forget(object owner)
    {
        for (var node = byLastUse.First; node is not null;)
        {
            var next = node.Next;
            if (node.Value.Key.Owner.Equals(owner)) Drop(node);
            node = next;
        }
    }

    /// <summary>Removes all images from the cache. They are painted again when they are next shown.</summary>
    public static void ForgetAll()
    {
        while (byLastUse.First is { } first) Drop(first);
    }

    /// <summary>Compresses images that haven't been shown for a while, one at a time on another thread. Called every frame.</summary>
    internal static void PackUnseen()
    {
        if (packingTask is { IsCompleted: false }) return;
        if (packingTask is not null) FinishPacking(nodeBeingPacked!, packingTask.GetAwaiter().GetResult());

        var node = byLastUse.First;
        while (node is { Value: { IsUnseen: true, IsPainted: false } }) node = node.Next;
        if (node is not { Value.IsUnseen: true }) return;

        var image = node.Value.Image;
        long maxBytes = (long)(node.Value.UnpackedBytes * MaxPackedRatio);
        packingTask = Task.Run(() => PackedImage.TryPack(image, maxBytes));
        nodeBeingPacked = node;
    }

    private static void FinishPacking(LinkedListNode<Entry> node, PackedImage? packed)
    {
        packingTask = null;
        nodeBeingPacked = null;
        if (node.List is null) node.Value.FreeImage();      // dropped while it was being compressed
        else if (node.Value.IsUnseen && packed is null) Drop(node);
        else if (node.Value.IsUnseen) Pack(node, packed!);
    }

    private static void Pack(LinkedListNode<Entry> node, PackedImage packed)
    {
        Size -= node.Value.Bytes;
        node.Value.Pack(packed);
        Size += node.Value.Bytes;
    }

    /// <summary>
    /// Returns the cache entry for a drawing. If there is none that fits the requested size, creates one and starts painting it.
    /// </summary>
    private static Entry GetOrCreate(object owner, object? variant, SKRect bounds, float fullScale, float scale, Action<SKCanvas> paint)
    {
        var key = (owner, variant);
        if (entries.TryGetValue(key, out var node))
        {
            if (node.Value.IsUsable(bounds, fullScale, scale))
            {
                byLastUse.Remove(node);
                byLastUse.AddLast(node);
                Size -= node.Value.Bytes;
                node.Value.MarkUsed();
                Size += node.Value.Bytes;
                return node.Value;
            }
            Drop(node);
        }

        var entry = new Entry(key, bounds, fullScale, MathF.Max(fullScale, scale), paint);
        entries[key] = byLastUse.AddLast(entry);
        Size += entry.Bytes;
        while (Size > Capacity && !byLastUse.First!.Value.IsBeingPainted) Drop(byLastUse.First);
        return entry;
    }

    private static void Drop(LinkedListNode<Entry> node)
    {
        byLastUse.Remove(node);
        entries.Remove(node.Value.Key);
        Size -= node.Value.Bytes;
        if (node != nodeBeingPacked) node.Value.FreeImage(); // an entry that is being compressed is freed afterwards
    }

    private sealed class Entry
    {
        /// <summary>
        /// Maximum number of pixels in an image, enough for two screens of 3840 x 2160. Larger drawings are painted at a lower resolution.
        /// </summary>
        private const float MaxPixels = 2 * 3840 * 2160;

        private static readonly SKSamplingOptions exact = new(SKFilterMode.Nearest);

        /// <summary>
        /// Sampling options for stretched images. SKMipmapMode.Linear takes ten times as long, because it blends two mipmap levels.
        /// </summary>
        private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Nearest);

        private static readonly SKPaint softEdges = new() { IsAntialias = true };

        private readonly SKRect bounds;
        private readonly SKImageInfo size;
        private readonly float fullScale;

        /// <summary>The highest scale that <see cref="MaxPixels"/> allows, in pixels per unit.</summary>
        private readonly float maxScale;

        /// <summary>Scale at which the image is painted, in pixels per unit.</summary>
        private readonly float scale;

        /// <summary>The painted image without its transparent margins, and its position within the untrimmed image, in pixels.</summary>
        private Lazy<(SKImage Image, SKPointI Corner)> trimmedImage;
        private Task paintingTask;
        private PackedImage? packedImage;
        private double lastUseTime;
        private float lastScale;

        public Entry((object, object?) key, SKRect bounds, float fullScale, float scale, Action<SKCanvas> paint)
        {
            maxScale = MathF.Sqrt(MaxPixels / (bounds.Width * bounds.Height));
            scale = MathF.Min(scale, maxScale);
            (Key, this.bounds, this.fullScale, this.scale) = (key, bounds, fullScale, scale);
            size = new(Math.Max(1, (int)MathF.Ceiling(bounds.Width * scale)), Math.Max(1, (int)MathF.Ceiling(bounds.Height * scale)));
            trimmedImage = new(() => Paint(paint));
            lastUseTime = Time.UnscaledNow;
            paintingTask = Task.Run(() => trimmedImage.Value);
        }

        public (object Owner, object? Variant) Key { get; }

        public bool IsPainted => trimmedImage.IsValueCreated;

        /// <summary>Whether the image is still being painted. False after an error, which allows the cache to drop the entry.</summary>
        public bool IsBeingPainted => !paintingTask.IsCompleted;

        public bool IsUnseen => Time.UnscaledNow - lastUseTime > PackDelaySeconds;

        /// <summary>The painted image without its transparent margins. Blocks until the image is painted.</summary>
        public SKImage Image => trimmedImage.Value.Image;

        /// <summary>Size of the uncompressed image, in bytes.</summary>
        public long UnpackedBytes => size.BytesSize64;

        /// <summary>Current size of the image in memory, in bytes.</summary>
        public long Bytes => packedImage?.Bytes ?? UnpackedBytes;

        /// <summary>
        /// Returns whether the image can still be used. Otherwise it must be painted again, because the drawing's bounds or normal size
        /// have changed or the image would be stretched too far.
        /// </summary>
        /// <param name="newBounds">Area that the drawing covers now.</param>
        /// <param name="newFullScale">Pixels per unit at the drawing's normal size.</param>
        /// <param name="newScale">Scale at which the drawing is about to be shown, in pixels per unit.</param>
        public bool IsUsable(SKRect newBounds, float newFullScale, float newScale)
        {
            const float maxStretchAtRest = 1.15f;
            const float maxStretchInMotion = 2;

            bool isAtRest = MathF.Abs(newScale - lastScale) < 1e-4f * newScale;
            lastScale = newScale;
            float maxStretch = isAtRest ? maxStretchAtRest : maxStretchInMotion;
            return newBounds == bounds && newFullScale == fullScale && MathF.Min(newScale, maxScale) < scale * maxStretch;
        }

        /// <summary>Replaces the image with a compressed version, which is unpacked when the image is next used.</summary>
        public void Pack(PackedImage image)
        {
            packedImage = image;
            var corner = trimmedImage.Value.Corner;
            Image.Dispose();
            trimmedImage = new(() => (image.Unpack(), corner));
        }

        /// <summary>Updates the time of last use, and starts unpacking the image if it is compressed.</summary>
        public void MarkUsed()
        {
            lastUseTime = Time.UnscaledNow;
            if (packedImage is null) return;
            packedImage = null;
            paintingTask = Task.Run(() => trimmedImage.Value);
        }

        public void Show(SKCanvas canvas, in SKMatrix matrix, SKPaint? imagePaint)
        {
            FrameLayers.Report(canvas, IsPainted ? Image : null);

            int saveCount = canvas.Save();
            bool isUnrotated = matrix.SkewX == 0 && matrix.SkewY == 0 && matrix.Persp0 == 0 && matrix.Persp1 == 0;
            bool isPixelPerfect = isUnrotated && MathF.Abs(MathF.Abs(matrix.ScaleX) - scale) < 1e-4f && MathF.Abs(matrix.ScaleY - scale) < 1e-4f;
            if (isPixelPerfect)
            {
                // Drawing one image pixel per screen pixel is the fastest way and gives a sharp result.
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
                Draw(canvas, isPixelPerfect ? exact : smooth, imagePaint ?? (isPixelPerfect ? null : softEdges));
                if (imagePaint is null && trimmedImage.Value is { Image.AlphaType: SKAlphaType.Opaque, Corner: var corner })
                    FrameLayers.ReportOpaqueArea(canvas, SKRect.Create(corner, trimmedImage.Value.Image.Info.Size));
            }
            else
            {
                if (imagePaint is not null) canvas.SaveLayer(size.Rect, imagePaint);
                DeferredDrawing.Draw(canvas, size.Rect, complete => Draw(complete, smooth, softEdges));
            }

            canvas.RestoreToCount(saveCount); // also ends the layer opened for imagePaint
        }

        /// <summary>Frees the image. An image that is still being painted is left to the garbage collector.</summary>
        public void FreeImage()
        {
            if (IsPainted) Image.Dispose();
        }

        private void Draw(SKCanvas canvas, SKSamplingOptions sampling, SKPaint? imagePaint)
        {
            var (image, corner) = trimmedImage.Value;
            canvas.DrawImage(image, corner.X, corner.Y, sampling, imagePaint);
        }

        private (SKImage Image, SKPointI Corner) Paint(Action<SKCanvas> paint)
        {
            using var surface = SKSurface.Create(size)
                ?? throw new InvalidOperationException($"Can't create a picture of {size.Width} x {size.Height} pixels.");
            BandRenderer.Draw(surface, canvas =>
            {
                canvas.Scale(scale);
                canvas.Translate(-bounds.Left, -bounds.Top);
                paint(canvas);
            });
            return (surface.Trim(out var corner), corner);
        }
    }
}
