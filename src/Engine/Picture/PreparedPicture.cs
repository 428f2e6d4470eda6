using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// A costly drawing that doesn't change. Other threads paint it beforehand, each size of it apart, and it is shown as an image. For scenery: unlike
/// <see cref="PictureCache"/> it never holds up a frame while something comes nearer.
/// </summary>
/// <param name="bounds">What the drawing covers, in its own units.</param>
/// <param name="paint">Draws it in its own units; it runs on another thread.</param>
/// <param name="isFarOff">It won't be seen soon: a single processor paints it, and the others are left to the frames that are shown meanwhile.</param>
public sealed class PreparedPicture(SKRect bounds, Action<SKCanvas> paint, bool isFarOff = false) : IDisposable
{
    /// <summary>Mixing two reduced images, as SKMipmapMode.Linear does, takes ten times as long.</summary>
    private static readonly SKSamplingOptions exact = new(SKFilterMode.Nearest), smooth = new(SKFilterMode.Linear);
    private static readonly SKPaint softEdges = new() { IsAntialias = true };

    /// <summary>Pixels in a frame. Of what moves faster nobody sees the edges, and it is drawn four times as fast.</summary>
    private const float Blurring = 4;

    private float[] scales = [];
    private SKMatrix last;
    private Task<Image[]>? painting;
    private Image[] images = [];

    /// <summary>Drawing it now doesn't wait.</summary>
    public bool IsReady => images.Length > 0 || painting is { IsCompleted: true };

    /// <summary>Begins to paint it. If it was painted for other sizes, those are shown until the new ones are there.</summary>
    /// <param name="wanted">Pixels to a unit, from the smallest to the largest size in which it is seen at rest.</param>
    public void Prepare(params ReadOnlySpan<float> wanted)
    {
        if (painting is not null || wanted.SequenceEqual(scales)) return;
        scales = [.. wanted];
        painting = Task.WhenAll(Array.ConvertAll(scales, size => Task.Run(() => new Image(bounds, size, paint, isFarOff))));
    }

    /// <summary>Shows it in the canvas's current units. Only the first time the frame waits for those who paint, if it can be seen at all.</summary>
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

    /// <summary>As <see cref="Draw"/>, but where frame follows frame none waits for it.</summary>
    /// <returns>False if it isn't painted yet, and comes with one of the next frames.</returns>
    public bool TryDraw(SKCanvas canvas)
    {
        if (!IsReady && FrameLayers.CanWait(canvas))
        {
            DeferredDrawing.LeaveOut();
            return false;
        }
        Draw(canvas);
        return true;
    }

    private void Show(SKCanvas canvas)
    {
        if (painting is not null && (images.Length == 0 || painting.IsCompleted)) TakeOver(painting);
        var matrix = canvas.TotalMatrix;
        float seen = MathF.Abs(matrix.ScaleY);
        var image = Array.Find(images, i => i.Scale > seen * 0.98f) ?? images[^1];
        bool isFast = IsFast(matrix);
        FrameLayers.Tell(canvas, (image, isFast));
        image.Show(canvas, matrix, seen, isFast ? exact : smooth);
        last = matrix;
    }

    public void Dispose()
    {
        painting?.ContinueWith(static done => Free(done.Result), TaskContinuationOptions.OnlyOnRanToCompletion);
        painting = null;
        Free(images);
        images = [];
    }

    private bool IsFast(in SKMatrix now)
    {
        float way = MathF.Abs(now.TransX - last.TransX) + MathF.Abs(now.TransY - last.TransY);
        return way > Blurring && MathF.Abs(now.ScaleY - last.ScaleY) < 0.1f * now.ScaleY;          // else it is another view, such as a small one
    }

    private void TakeOver(Task<Image[]> done)
    {
        painting = null;
        var former = images;
        images = done.GetAwaiter().GetResult();
        Free(former);
    }

    private static void Free(Image[] images)
    {
        foreach (var image in images) image.Picture.Dispose();
    }

    /// <summary>The drawing in one size.</summary>
    private sealed class Image
    {
        private readonly SKPoint corner;

        public Image(SKRect bounds, float scale, Action<SKCanvas> paint, bool isFarOff)
        {
            Scale = scale;
            var size = new SKImageInfo((int)MathF.Ceiling(bounds.Width * scale), (int)MathF.Ceiling(bounds.Height * scale));
            using var surface = SKSurface.Create(size) ?? throw new InvalidOperationException($"There is no room for a picture of {size.Width} x {size.Height}.");
            if (isFarOff) Draw(surface.Canvas);
            else Bands.Draw(surface, Draw, hasTime: true);
            Picture = surface.Trim(out var cut);
            corner = new(bounds.Left + cut.X / scale, bounds.Top + cut.Y / scale);

            void Draw(SKCanvas canvas)
            {
                canvas.Scale(scale);
                canvas.Translate(-bounds.Left, -bounds.Top);
                paint(canvas);
            }
        }

        public float Scale { get; }

        public SKImage Picture { get; }

        public void Show(SKCanvas canvas, in SKMatrix matrix, float seen, SKSamplingOptions stretched)
        {
            if (MathF.Abs(seen - Scale) > 1e-3f * Scale || matrix.SkewX != 0 || matrix.SkewY != 0)
            {
                canvas.DrawImage(Picture, SKRect.Create(corner.X, corner.Y, Picture.Width / Scale, Picture.Height / Scale), stretched, softEdges);
                return;
            }
            // Pixel on pixel: sharp, and the cheapest way to draw an image.
            var at = matrix.MapPoint(corner);
            canvas.Save();
            canvas.SetMatrix(SKMatrix.CreateScaleTranslation(MathF.Sign(matrix.ScaleX), 1, MathF.Round(at.X), MathF.Round(at.Y)));
            canvas.DrawImage(Picture, 0, 0, exact, null);
            if (Picture.AlphaType == SKAlphaType.Opaque) FrameLayers.Cover(canvas, Picture.Info.Rect);
            canvas.Restore();
        }
    }
}
