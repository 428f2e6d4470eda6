using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// The layers of a picture, from the lowest up. Each is taken down by itself: what lies below an image that fills the whole picture is neither drawn nor waited for.
/// While it is taken down, whoever draws also tells what it shows, so that a frame like the one before needn't be drawn.
/// </summary>
/// <param name="canvas">Where all of them come in the end.</param>
/// <param name="isFrame">It is for the window, where the last one was.</param>
/// <param name="canWait">The next one follows at once: small things may be missing for a moment.</param>
internal sealed class FrameLayers(SKCanvas canvas, bool isFrame, bool canWait)
{
    private static FrameLayers? current;

    private readonly bool isFrame = isFrame, canWait = canWait;
    private readonly List<FrameLayer> taken = [];
    private readonly SKRectI whole = canvas.DeviceClipBounds;
    private int lowest;

    /// <summary>While it isn't 0, all that is drawn becomes part of something that one can see through.</summary>
    public static int Fading { get; set; }

    public void Add(Action<SKCanvas> draw)
    {
        var sheet = new FrameLayer(whole);
        taken.Add(sheet);
        (current, Fading) = (this, 0);
        sheet.Canvas.SetMatrix(canvas.TotalMatrix);
        draw(sheet.Canvas);
        current = null;
    }

    /// <summary>Whether what is drawn on this canvas can follow in the next frame, if it isn't painted yet.</summary>
    public static bool CanWait(SKCanvas canvas) => Find(canvas) is not null && current!.canWait;

    /// <summary>An image without holes was drawn into this rectangle of the canvas's current units.</summary>
    public static void Cover(SKCanvas canvas, SKRect place)
    {
        if (Fading > 0 || Find(canvas) is null || !canvas.IsClipRect) return;
        var whole = current!.whole;
        if (canvas.DeviceClipBounds == whole && canvas.TotalMatrix.MapRect(place).Contains(whole)) current.lowest = current.taken.Count - 1;
    }

    /// <summary>What is drawn looks as long the same as this is equal.</summary>
    public static void Tell<T>(SKCanvas canvas, T look) => Find(canvas)?.Look.Add(look);

    /// <summary>A graphic that is seen as in the last frame counts as a part of what stays, and any other one as moving.</summary>
    public static void Tell(SKCanvas canvas, Graphic graphic, int seen)
    {
        if (Find(canvas) is not { } sheet || !current!.isFrame) return;
        if (graphic.LastSeen == seen) sheet.Look.Add(seen);
        else sheet.Moving = Unite(sheet.Moving, Within(current.whole, canvas.TotalMatrix.MapRect(graphic.Reach)));
        graphic.LastSeen = seen;
    }

    /// <summary>All may look otherwise in the next frame without anybody telling.</summary>
    public static void Move(SKCanvas canvas)
    {
        if (Find(canvas) is { } sheet) sheet.Moving = current!.whole;
    }

    /// <summary>What is drawn may look otherwise in the next frame without anybody telling, and only that.</summary>
    public static void DrawMoving(SKCanvas canvas, Action<SKCanvas> draw)
    {
        if (Find(canvas) is not { } sheet)
        {
            draw(canvas);
            return;
        }
        using var recorder = new SKPictureRecorder();
        var own = recorder.BeginRecording(current!.whole, useRTree: true);          // with it the picture knows how far it reaches
        own.SetMatrix(canvas.TotalMatrix);
        draw(own);
        using var picture = recorder.EndRecording();
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawPicture(picture);
        canvas.Restore();
        sheet.Moving = Unite(sheet.Moving, Within(current.whole, picture.CullRect));
    }

    public static SKRectI Unite(SKRectI a, SKRectI b) => a.IsEmpty ? b : b.IsEmpty ? a : SKRectI.Union(a, b);

    /// <summary>Draws what can be seen.</summary>
    public SeenFrame Finish()
    {
        var look = new HashCode();
        var moving = SKRectI.Empty;
        canvas.Save();
        canvas.ResetMatrix();
        for (int i = 0; i < taken.Count; i++)
        {
            using var recorder = taken[i].Recorder;
            if (i < lowest) continue;
            using var picture = recorder.EndRecording();
            canvas.DrawPicture(picture);
            look.Add(i);
            look.Add(taken[i].Look.ToHashCode());
            moving = Unite(moving, taken[i].Moving);
        }
        canvas.Restore();
        return new(look.ToHashCode(), moving, IsComplete: !DeferredDrawing.Forget());
    }

    private static SKRectI Within(SKRectI whole, SKRect place)
    {
        place.Inflate(1, 1);                                // kept pictures are shown at whole pixels
        return SKRectI.Intersect(whole, SKRectI.Ceiling(place, outwards: true));
    }

    private static FrameLayer? Find(SKCanvas canvas) => current?.taken[^1] is { } sheet && sheet.Canvas == canvas ? sheet : null;

    private sealed class FrameLayer
    {
        /// <summary>Changed in place.</summary>
        public HashCode Look;

        public FrameLayer(SKRectI whole) => Canvas = Recorder.BeginRecording(whole);

        public SKPictureRecorder Recorder { get; } = new();

        public SKCanvas Canvas { get; }

        public SKRectI Moving { get; set; }
    }
}
