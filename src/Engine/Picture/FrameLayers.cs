using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Records a frame in layers, from bottom to top. Layers behind an opaque full-screen image are skipped, and the frame doesn't wait for
/// their images. The drawing code also reports the state that its output depends on, which is used to find the areas that need to be
/// redrawn.
/// </summary>
/// <param name="canvas">Canvas that the finished layers are drawn on.</param>
/// <param name="isWindowFrame">Whether to compare the frame with the previous one. Pass false for a snapshot.</param>
/// <param name="canPostpone">Whether images that aren't painted yet may be left out, because another frame follows immediately.</param>
internal sealed class FrameLayers(SKCanvas canvas, bool isWindowFrame, bool canPostpone)
{
    private static FrameLayers? current;

    private readonly bool isWindowFrame = isWindowFrame, canPostpone = canPostpone;
    private readonly List<FrameLayer> layers = [];
    private readonly SKRectI frameArea = canvas.DeviceClipBounds;
    private int lowestVisible;

    /// <summary>
    /// Number of semi-transparent groups that contain the UI element being drawn. Inside such a group, even an opaque image doesn't hide
    /// the layers below.
    /// </summary>
    public static int TransparentGroupCount { get; set; }

    /// <summary>Records a layer on top of the previous ones.</summary>
    public void Add(Action<SKCanvas> draw)
    {
        var layer = new FrameLayer(frameArea);
        layers.Add(layer);
        current = this;
        TransparentGroupCount = 0;
        layer.Canvas.SetMatrix(canvas.TotalMatrix);
        draw(layer.Canvas);
        current = null;
    }

    /// <summary>Returns whether an image that isn't painted yet may be left out of the frame that this canvas records.</summary>
    public static bool CanPostpone(SKCanvas canvas) => FindLayer(canvas) is not null && current!.canPostpone;

    /// <summary>Reports that an opaque image was drawn. If the image fills the frame, the layers below aren't drawn.</summary>
    /// <param name="canvas">Canvas that the image was drawn on.</param>
    /// <param name="area">Area that the image covers, in local canvas coordinates.</param>
    public static void ReportOpaqueArea(SKCanvas canvas, SKRect area)
    {
        if (TransparentGroupCount > 0 || FindLayer(canvas) is null || !canvas.IsClipRect) return;
        var frameArea = current!.frameArea;
        if (canvas.DeviceClipBounds == frameArea && canvas.TotalMatrix.MapRect(area).Contains(frameArea))
            current.lowestVisible = current.layers.Count - 1;
    }

    /// <summary>Reports a value that affects the drawing. If it has changed since the previous frame, the whole frame is redrawn.</summary>
    public static void Report<T>(SKCanvas canvas, T value) => FindLayer(canvas)?.StateHash.Add(value);

    /// <summary>
    /// Reports the appearance of a graphic. If it has changed since the previous frame, the graphic's area is marked as moving, which means
    /// that it may look different in the next frame.
    /// </summary>
    /// <param name="canvas">Canvas that the graphic is drawn on.</param>
    /// <param name="graphic">The graphic that is about to be drawn.</param>
    /// <param name="lookHash">Hash of everything that affects the graphic's appearance.</param>
    public static void Report(SKCanvas canvas, Graphic graphic, int lookHash)
    {
        if (FindLayer(canvas) is not { } layer || !current!.isWindowFrame) return;
        if (graphic.LastDrawnHash == lookHash) layer.StateHash.Add(lookHash);
        else layer.MovingArea = Unite(layer.MovingArea, ToPixels(current.frameArea, canvas.TotalMatrix.MapRect(graphic.MaxBounds)));
        graphic.LastDrawnHash = lookHash;
    }

    /// <summary>Marks the whole frame as moving, which means that it may look different in the next frame.</summary>
    public static void MarkAllMoving(SKCanvas canvas)
    {
        if (FindLayer(canvas) is { } layer) layer.MovingArea = current!.frameArea;
    }

    /// <summary>Draws content that may look different every frame. Only the area that the content covers is marked as moving.</summary>
    public static void DrawMoving(SKCanvas canvas, Action<SKCanvas> draw)
    {
        if (FindLayer(canvas) is not { } layer)
        {
            draw(canvas);
            return;
        }

        using var recorder = new SKPictureRecorder();
        // The R-tree limits CullRect to the area that is actually drawn.
        var recordingCanvas = recorder.BeginRecording(current!.frameArea, useRTree: true);
        recordingCanvas.SetMatrix(canvas.TotalMatrix);
        draw(recordingCanvas);
        using var picture = recorder.EndRecording();

        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawPicture(picture);
        canvas.Restore();
        layer.MovingArea = Unite(layer.MovingArea, ToPixels(current.frameArea, picture.CullRect));
    }

    /// <summary>Returns the smallest rectangle that contains both rectangles. Empty rectangles are ignored.</summary>
    public static SKRectI Unite(SKRectI a, SKRectI b)
    {
        if (a.IsEmpty) return b;
        return b.IsEmpty ? a : SKRectI.Union(a, b);
    }

    /// <summary>Draws the visible layers and ends the frame. Returns a summary for comparison with the next frame.</summary>
    public DrawnFrame Finish()
    {
        var hash = new HashCode();
        var movingArea = SKRectI.Empty;

        canvas.Save();
        canvas.ResetMatrix();
        for (int i = 0; i < layers.Count; i++)
        {
            using var recorder = layers[i].Recorder;
            if (i < lowestVisible) continue;

            using var picture = recorder.EndRecording();
            canvas.DrawPicture(picture);

            hash.Add(i);
            hash.Add(layers[i].StateHash.ToHashCode());
            movingArea = Unite(movingArea, layers[i].MovingArea);
        }

        canvas.Restore();
        return new(hash.ToHashCode(), movingArea, IsComplete: !DeferredDrawing.EndFrame());
    }

    /// <summary>Rounds an area outwards to whole pixels and clips it to the frame.</summary>
    private static SKRectI ToPixels(SKRectI frameArea, SKRect area)
    {
        area.Inflate(1, 1);                                 // cached images snap to whole pixels
        return SKRectI.Intersect(frameArea, SKRectI.Ceiling(area, outwards: true));
    }

    /// <summary>Returns the layer that is being recorded on this canvas, or null if there is none.</summary>
    private static FrameLayer? FindLayer(SKCanvas canvas) => current?.layers[^1] is { } layer && layer.Canvas == canvas ? layer : null;

    private sealed class FrameLayer
    {
        /// <summary>
        /// Hash of all state reported for this layer. It must be a field, because HashCode is a mutable struct.
        /// </summary>
        public HashCode StateHash;

        public FrameLayer(SKRectI whole) => Canvas = Recorder.BeginRecording(whole);

        public SKPictureRecorder Recorder { get; } = new();

        public SKCanvas Canvas { get; }

        /// <summary>Area that may look different in the next frame, in pixels.</summary>
        public SKRectI MovingArea { get; set; }
    }
}
