using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Records a frame in layers, from bottom to top. Layers below an opaque image that fills the frame are neither drawn nor waited for. While
/// recording, the drawing code also reports everything that its output depends on. This shows which areas have to be drawn again.
/// </summary>
/// <param name="canvas">Canvas that the finished layers are drawn on.</param>
/// <param name="isFrame">Whether to compare the frame with the previous one. Pass false for a snapshot.</param>
/// <param name="canWait">Whether another frame follows immediately. Small pictures that aren't painted yet may then be left out.</param>
internal sealed class FrameLayers(SKCanvas canvas, bool isFrame, bool canWait)
{
    private static FrameLayers? current;

    private readonly bool isFrame = isFrame, canWait = canWait;
    private readonly List<FrameLayer> taken = [];
    private readonly SKRectI whole = canvas.DeviceClipBounds;
    private int lowest;

    /// <summary>
    /// Number of semi-transparent groups that contain the current drawing. Unless this is 0, even an opaque image doesn't hide the layers
    /// below.
    /// </summary>
    public static int Fading { get; set; }

    /// <summary>Records a layer on top of the previous ones.</summary>
    public void Add(Action<SKCanvas> draw)
    {
        var sheet = new FrameLayer(whole);
        taken.Add(sheet);
        current = this;
        Fading = 0;
        sheet.Canvas.SetMatrix(canvas.TotalMatrix);
        draw(sheet.Canvas);
        current = null;
    }

    /// <summary>Returns whether a picture on this canvas may be left out of the frame if it isn't painted yet.</summary>
    public static bool CanWait(SKCanvas canvas) => Find(canvas) is not null && current!.canWait;

    /// <summary>Reports that an opaque image was drawn. If the image fills the frame, the layers below aren't drawn.</summary>
    /// <param name="canvas">Canvas that the image was drawn on.</param>
    /// <param name="place">Area of the image, in the canvas's current units.</param>
    public static void Cover(SKCanvas canvas, SKRect place)
    {
        if (Fading > 0 || Find(canvas) is null || !canvas.IsClipRect) return;
        var whole = current!.whole;
        if (canvas.DeviceClipBounds == whole && canvas.TotalMatrix.MapRect(place).Contains(whole))
            current.lowest = current.taken.Count - 1;
    }

    /// <summary>Reports a value that affects the drawing. If it differs from the previous frame, the whole frame is drawn again.</summary>
    public static void Tell<T>(SKCanvas canvas, T look) => Find(canvas)?.Look.Add(look);

    /// <summary>
    /// Reports how a graphic looks. If this has changed since the previous frame, the area of the graphic is marked as moving.
    /// </summary>
    /// <param name="canvas">Canvas that the graphic is drawn on.</param>
    /// <param name="graphic">The graphic that is about to be drawn.</param>
    /// <param name="seen">Hash of everything that affects how the graphic looks.</param>
    public static void Tell(SKCanvas canvas, Graphic graphic, int seen)
    {
        if (Find(canvas) is not { } sheet || !current!.isFrame) return;
        if (graphic.LastSeen == seen) sheet.Look.Add(seen);
        else sheet.Moving = Unite(sheet.Moving, Within(current.whole, canvas.TotalMatrix.MapRect(graphic.Reach)));
        graphic.LastSeen = seen;
    }

    /// <summary>Marks the whole frame as moving, which means that it may look different in the next frame.</summary>
    public static void Move(SKCanvas canvas)
    {
        if (Find(canvas) is { } sheet) sheet.Moving = current!.whole;
    }

    /// <summary>Draws something that may look different in every frame. Only the area that it covers is marked as moving.</summary>
    public static void DrawMoving(SKCanvas canvas, Action<SKCanvas> draw)
    {
        if (Find(canvas) is not { } sheet)
        {
            draw(canvas);
            return;
        }

        using var recorder = new SKPictureRecorder();
        var own = recorder.BeginRecording(current!.whole, useRTree: true);          // the R-tree limits CullRect to the area that is really drawn
        own.SetMatrix(canvas.TotalMatrix);
        draw(own);
        using var picture = recorder.EndRecording();

        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawPicture(picture);
        canvas.Restore();
        sheet.Moving = Unite(sheet.Moving, Within(current.whole, picture.CullRect));
    }

    /// <summary>Returns the smallest rectangle that contains both rectangles. An empty rectangle is ignored.</summary>
    public static SKRectI Unite(SKRectI a, SKRectI b)
    {
        if (a.IsEmpty) return b;
        return b.IsEmpty ? a : SKRectI.Union(a, b);
    }

    /// <summary>Draws the visible layers and ends the frame.</summary>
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

    /// <summary>Rounds an area outwards to whole pixels and limits it to the frame.</summary>
    private static SKRectI Within(SKRectI whole, SKRect place)
    {
        place.Inflate(1, 1);                                // cached pictures snap to whole pixels
        return SKRectI.Intersect(whole, SKRectI.Ceiling(place, outwards: true));
    }

    /// <summary>Returns the layer that is being recorded on this canvas, or null if there is none.</summary>
    private static FrameLayer? Find(SKCanvas canvas) => current?.taken[^1] is { } sheet && sheet.Canvas == canvas ? sheet : null;

    private sealed class FrameLayer
    {
        /// <summary>Hash of everything that was reported for this layer. This is a field, because HashCode is a mutable struct.</summary>
        public HashCode Look;

        public FrameLayer(SKRectI whole) => Canvas = Recorder.BeginRecording(whole);

        public SKPictureRecorder Recorder { get; } = new();

        public SKCanvas Canvas { get; }

        /// <summary>Area that may look different in the next frame, in pixels.</summary>
        public SKRectI Moving { get; set; }
    }
}
