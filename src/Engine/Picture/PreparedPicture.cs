using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// An expensive drawing that doesn't change, such as scenery. Other threads paint images of it in advance, at all sizes that will be
/// needed. Unlike <see cref="PictureCache"/>, this never delays a frame while the camera zooms in.
/// </summary>
/// <param name="bounds">Area that the drawing covers, in its own coordinates.</param>
/// <param name="paint">Paints the drawing, in the same coordinates as <paramref name="bounds"/>. Runs on other threads.</param>
/// <param name="isLowPriority">
/// Whether the drawing won't be needed soon. If so, each image is painted on a single CPU core, which leaves the others free to draw
/// frames.
/// </param>
public sealed class PreparedPicture(SKRect bounds, Action<SKCanvas> paint, bool isLowPriority = false) : IDisposable
{
    /// <summary>
    /// Speed above which a stretched image is drawn without smoothing, in pixels per frame. Drawing then takes a quarter of the time, and
    /// the difference isn't noticeable in fast motion.
    /// </summary>
    private const float FastMotionPixels = 4;

    private static readonly SKSamplingOptions exact = new(SKFilterMode.Nearest);

    /// <summary>
    /// Sampling options for stretched images, without mipmaps. SKMipmapMode.Linear takes ten times as long, because it blends two mipmap
    /// levels.
    /// </summary>
    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);

    private static readonly SKPaint softEdges = new() { IsAntialias = true };

    private float[] scales = [];
    private SKMatrix lastMatrix;
    private Task<Image[]>? paintingTask;
    private Image[] images = [];

    /// <summary>Whether the picture can be drawn without waiting for other threads.</summary>
    public bool IsReady => images.Length > 0 || paintingTask is { IsCompleted: true };

    /// <summary>
    /// Starts painting images of the drawing at the given scales. Previous images are shown until the new ones are complete. Further calls
    /// have no effect until the new images have been shown.
    /// </summary>
    /// <param name="requestedScales">
    /// Scales at which the drawing should be perfectly sharp, in pixels per unit, from smallest to largest.
    /// </param>
    public void Prepare(params ReadOnlySpan<float> requestedScales)
    {
        if (paintingTask is not null || requestedScales.SequenceEqual(scales)) return;
        scales = [.. requestedScales];
        paintingTask = Task.WhenAll(Array.ConvertAll(scales, size => Task.Run(() => new Image(bounds, size, paint, isLowPriority))));
    }

    /// <summary>
    /// Draws the picture in local canvas coordinates. If no image is painted yet, the frame waits for it, unless the picture is hidden.
    /// </summary>
    public void Draw(SKCanvas canvas)
    {
        if (IsReady)
        {
            Show(canvas);
            return;
        }

        var matrix = canvas.TotalMatrix;
        canvas.Save();
        canvas.ResetMatrix();
        DeferredDrawing.Draw(canvas, canvas.DeviceClipBounds, complete =>
        {
            complete.SetMatrix(matrix);
            Show(complete);
        });
        canvas.Restore();
    }

    /// <summary>
    /// Draws the picture in local canvas coordinates. If no image is painted yet, the picture may be left out of this frame.
    /// </summary>
    /// <returns>False if the picture was left out.</returns>
    public bool TryDraw(SKCanvas canvas)
    {
        if (!IsReady && FrameLayers.CanPostpone(canvas))
        {
            DeferredDrawing.MarkIncomplete();
            return false;
        }
        Draw(canvas);
        return true;
    }

    private void Show(SKCanvas canvas)
    {
        if (paintingTask is not null && (images.Length == 0 || paintingTask.IsCompleted)) UseNewImages(paintingTask);

        var matrix = canvas.TotalMatrix;
        float currentScale = MathF.Abs(matrix.ScaleY);
        var image = Array.Find(images, i => i.Scale > currentScale * 0.98f) ?? images[^1];

        bool isFast = IsFast(matrix);
        FrameLayers.Report(canvas, (image, isFast));
        image.Show(canvas, matrix, currentScale, isFast ? exact : smooth);
        lastMatrix = matrix;
    }

    public void Dispose()
    {
        paintingTask?.ContinueWith(static done => Free(done.Result), TaskContinuationOptions.OnlyOnRanToCompletion);
        paintingTask = null;
        Free(images);
        images = [];
    }

    /// <summary>Returns whether the picture has moved quickly since it was last drawn.</summary>
    private bool IsFast(in SKMatrix matrix)
    {
        float distance = MathF.Abs(matrix.TransX - lastMatrix.TransX) + MathF.Abs(matrix.TransY - lastMatrix.TransY);
        bool isSameView = MathF.Abs(matrix.ScaleY - lastMatrix.ScaleY) < 0.1f * matrix.ScaleY;          // another camera may show it at a different scale
        return distance > FastMotionPixels && isSameView;
    }

    private void UseNewImages(Task<Image[]> task)
    {
        paintingTask = null;
        var former = images;
        images = task.GetAwaiter().GetResult();
        Free(former);
    }

    private static void Free(Image[] images)
    {
        foreach (var image in images) image.Picture.Dispose();
    }

    /// <summary>An image of the drawing, painted at one scale.</summary>
    private sealed class Image
    {
        /// <summary>Top left corner of the trimmed image, in the drawing's coordinates.</summary>
        private readonly SKPoint corner;

        public Image(SKRect bounds, float scale, Action<SKCanvas> paint, bool isLowPriority)
        {
            Scale = scale;
            var size = new SKImageInfo((int)MathF.Ceiling(bounds.Width * scale), (int)MathF.Ceiling(bounds.Height * scale));
            using var surface = SKSurface.Create(size)
                ?? throw new InvalidOperationException($"Can't create a picture of {size.Width} x {size.Height} pixels.");
            if (isLowPriority) Draw(surface.Canvas);
            else BandRenderer.Draw(surface, Draw, isBackgroundWork: true);

            Picture = surface.Trim(out var cut);
            corner = new(bounds.Left + cut.X / scale, bounds.Top + cut.Y / scale);

            void Draw(SKCanvas canvas)
            {
                canvas.Scale(scale);
                canvas.Translate(-bounds.Left, -bounds.Top);
                paint(canvas);
            }
        }

        /// <summary>Number of image pixels per unit of the drawing.</summary>
        public float Scale { get; }

        public SKImage Picture { get; }

        public void Show(SKCanvas canvas, in SKMatrix matrix, float currentScale, SKSamplingOptions stretchedSampling)
        {
            if (MathF.Abs(currentScale - Scale) > 1e-3f * Scale || matrix.SkewX != 0 || matrix.SkewY != 0)
            {
                canvas.DrawImage(Picture, SKRect.Create(corner.X, corner.Y, Picture.Width / Scale, Picture.Height / Scale), stretchedSampling, softEdges);
                return;
            }

            // Drawing one image pixel per screen pixel is the fastest way and gives a sharp result.
            var at = matrix.MapPoint(corner);
            canvas.Save();
            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(MathF.Sign(matrix.ScaleX), 1, MathF.Round(at.X), MathF.Round(at.Y)));
            canvas.DrawImage(Picture, 0, 0, exact, null);
            if (Picture.AlphaType == SKAlphaType.Opaque) FrameLayers.ReportOpaqueArea(canvas, Picture.Info.Rect);
            canvas.Restore();
        }
    }
}
