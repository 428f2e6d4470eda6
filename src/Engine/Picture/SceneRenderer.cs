using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Draws a <see cref="Stage"/>: first the world as seen by its cameras, then the screen layers on top. Only enabled components are drawn.
/// </summary>
public sealed class SceneRenderer
{
    /// <summary>Number of frames without a resize before the screen size counts as final.</summary>
    private const int FramesUntilSettled = 15;

    private readonly Stage stage;
    private readonly List<Camera> cameras = [];
    private readonly List<Drawable> drawables = [];
    private readonly List<IScreenLayer> screenLayers = [];
    private readonly List<DebugLine> debugLines = [];

    /// <summary>Reusable list for sorting the drawables. Null while it is in use.</summary>
    private List<DrawItem>? itemBuffer;

    private DrawnFrame lastFrame;
    private int? screenVersion;
    private int framesSinceResize = FramesUntilSettled;

    internal SceneRenderer(Stage stage) => this.stage = stage;

    /// <summary>Background colour, visible wherever nothing else is drawn.</summary>
    public SKColor Background { get; set; } = SKColors.Black;

    /// <summary>Whether the stage has been drawn at least once. If not, there is no need to paint images in advance.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Whether anyone can see the stage. Set this to false in a headless simulation to skip purely visual motion.</summary>
    public bool HasViewer { get; set; } = true;

    /// <summary>
    /// Whether frames are drawn continuously, as in a window. Images that aren't painted yet may then appear a few frames later. Otherwise,
    /// every frame is complete.
    /// </summary>
    public bool IsLive { get; set; }

    /// <summary>
    /// Whether all images in the most recent frame have been painted, including those behind a full-screen cover. The cover can then be
    /// removed without delaying a frame.
    /// </summary>
    public bool IsReady { get; private set; } = true;

    /// <summary>Area of the most recent frame that may differ from the previous one, in pixels.</summary>
    internal SKRectI ChangedArea { get; private set; }

    /// <summary>The enabled camera that draws on top of all others, or null if no camera is enabled.</summary>
    public Camera? MainCamera => cameras.MaxBy(c => c.Order);

    /// <summary>
    /// Draws a line in the world for debugging, for the given number of seconds of game time. Pass 0 to draw it for a single frame. Only
    /// cameras that show layer 0 draw the line.
    /// </summary>
    public void AddDebugLine(Vector3 from, Vector3 to, SKColor color, float seconds = 0) => debugLines.Add(new(from, to, color, stage.Clock.Now + seconds));

    /// <summary>Draws the current frame. The canvas must be as large as the stage's screen.</summary>
    public void Draw(SKCanvas canvas)
    {
        IsShown = true;
        ClearCacheAfterResize();
        PictureCache.PackUnseen();

        var frame = DrawAll(canvas, isWindowFrame: true);
        ChangedArea = frame.DifferenceTo(lastFrame, canvas.DeviceClipBounds);
        lastFrame = frame;
        IsReady = frame.IsComplete;
        debugLines.RemoveAll(line => line.EndTime <= stage.Clock.Now);
    }

    /// <summary>Draws the current state of the stage to a new image.</summary>
    /// <param name="scale">Size of the image, relative to the screen. For a blurred image, 0.25 is enough and many times faster.</param>
    /// <param name="blur">Blur radius (sigma), in screen pixels. 0 gives a sharp image.</param>
    /// <param name="includesLayer">Returns whether to include the given screen layer. Pass null to include all layers.</param>
    public SKImage Snapshot(float scale = 1, float blur = 0, Func<IScreenLayer, bool>? includesLayer = null)
    {
        int width = Math.Max(1, (int)(stage.Screen.Width * scale));
        int height = Math.Max(1, (int)(stage.Screen.Height * scale));
        var info = new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque);
        using var surface = SKSurface.Create(info);
        BandRenderer.Draw(surface, canvas =>
        {
            canvas.Scale((float)info.Width / stage.Screen.Width, (float)info.Height / stage.Screen.Height);
            DrawAll(canvas, includesLayer);
        });

        var sharp = surface.Snapshot();
        if (blur <= 0) return sharp;

        using (sharp)
        using (var filter = SKImageFilter.CreateBlur(blur * scale, blur * scale, SKShaderTileMode.Clamp))
        using (var paint = new SKPaint { ImageFilter = filter })
        {
            surface.Canvas.DrawImage(sharp, 0, 0, SKSamplingOptions.Default, paint);
            return surface.Snapshot();
        }
    }

    internal void Register(Component component)
    {
        if (component is Drawable drawable) drawables.Add(drawable);
        if (component is Camera camera) cameras.Add(camera);
        if (component is IScreenLayer layer) screenLayers.Add(layer);
    }

    internal void Unregister(Component component)
    {
        if (component is Drawable drawable) drawables.Remove(drawable);
        if (component is Camera camera) cameras.Remove(camera);
        if (component is IScreenLayer layer) screenLayers.Remove(layer);
    }

    /// <summary>
    /// Clears the picture cache once the screen size is final after a resize. While the player is resizing the window, cached images are
    /// only stretched.
    /// </summary>
    private void ClearCacheAfterResize()
    {
        screenVersion ??= stage.Screen.Version;
        if (screenVersion != stage.Screen.Version)
        {
            screenVersion = stage.Screen.Version;
            framesSinceResize = 0;
        }
        else if (++framesSinceResize == FramesUntilSettled)
        {
            PictureCache.ForgetAll();
        }
    }

    private DrawnFrame DrawAll(SKCanvas canvas, Func<IScreenLayer, bool>? includesLayer = null, bool isWindowFrame = false)
    {
        var frameLayers = new FrameLayers(canvas, isWindowFrame, canPostpone: isWindowFrame && IsLive);
        frameLayers.Add(DrawCameras);

        var layers = screenLayers.Where(includesLayer ?? (static _ => true)).OrderBy(l => l.SortingLayer).ThenBy(l => l.SortingOrder);
        foreach (var layer in layers)
        {
            frameLayers.Add(layerCanvas =>
            {
                if (layer is not Canvas) FrameLayers.MarkAllMoving(layerCanvas); // other layers don't report what they depend on
                DrawSafely(layerCanvas, () => layer.Draw(layerCanvas), layer as Component);
            });
        }

        return frameLayers.Finish();
    }

    private void DrawCameras(SKCanvas canvas)
    {
        canvas.Clear(Background);
        FrameLayers.Report(canvas, Background);
        foreach (var camera in cameras.OrderBy(c => c.Order))
        {
            var area = camera.PixelArea;
            var canvasArea = SKRect.Create(area.Left, stage.Screen.Height - area.Top, area.Width, area.Height);
            if (canvasArea.Width >= 1 && canvasArea.Height >= 1) DrawWorld(canvas, camera, canvasArea);
        }
    }

    /// <summary>
    /// Draws a camera's view into a rectangle of the canvas. Drawables are sorted by sorting layer, then by sorting order, then by distance
    /// from the camera, with the nearest on top. At the same distance, the newest is on top.
    /// </summary>
    internal void DrawWorld(SKCanvas canvas, Camera camera, SKRect area)
    {
        var items = itemBuffer ?? [];
        itemBuffer = null;                                  // a drawable may draw another camera's view, which then needs its own list
        var projection = camera.GetCanvasMatrix(area);

        foreach (var drawable in drawables)
        {
            if (!camera.Sees(drawable.Object.Layer)) continue;
            var localToWorld = drawable.LocalToWorld;
            float depth = Vector3.Dot(localToWorld.Translation - camera.Transform.Position, camera.Transform.Forward);
            items.Add(new(drawable, localToWorld, MathF.Round(depth, 4)));
        }

        items.Sort();
        if (items.Count + debugLines.Count > 0) FrameLayers.MarkAllMoving(canvas);

        int saveCount = canvas.Save();
        canvas.ClipRect(area);
        foreach (var item in items)
        {
            float unit = 1 / item.Drawable.PixelsPerUnit;
            if ((Matrix4x4.CreateScale(unit, -unit, 1) * item.LocalToWorld * projection).Flatten(out var flat))
            {
                DrawSafely(canvas, () =>
                {
                    canvas.Concat(flat);
                    item.Drawable.Draw(canvas);
                }, item.Drawable);
            }
        }

        if (camera.Sees(0)) DrawDebugLines(canvas, projection);
        canvas.RestoreToCount(saveCount);

        items.Clear();
        itemBuffer = items;
    }

    private void DrawDebugLines(SKCanvas canvas, Matrix4x4 projection)
    {
        if (debugLines.Count == 0) return;

        using var paint = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 2 };
        foreach (var line in debugLines)
        {
            var (a, b) = (Vector4.Transform(new Vector4(line.From, 1), projection), Vector4.Transform(new Vector4(line.To, 1), projection));
            if (a.W <= 0 || b.W <= 0) continue;
            paint.Color = line.Color;
            canvas.DrawLine(a.X / a.W, a.Y / a.W, b.X / b.W, b.Y / b.W, paint);
        }
    }

    /// <summary>Calls a draw function and then restores the canvas state. Exceptions are logged and don't reach the caller.</summary>
    private static void DrawSafely(SKCanvas canvas, Action draw, Component? component)
    {
        int saveCount = canvas.Save();
        try { draw(); }
        catch (Exception error) { Log.Exception(error, component); }
        canvas.RestoreToCount(saveCount);
    }

    private readonly record struct DebugLine(Vector3 From, Vector3 To, SKColor Color, double EndTime);

    private readonly record struct DrawItem(Drawable Drawable, Matrix4x4 LocalToWorld, float Depth) : IComparable<DrawItem>
    {
        public int CompareTo(DrawItem other)
        {
            var (a, b) = (Drawable, other.Drawable);
            if (a.SortingLayer != b.SortingLayer) return a.SortingLayer - b.SortingLayer;
            if (a.SortingOrder != b.SortingOrder) return a.SortingOrder.CompareTo(b.SortingOrder);
            if (Depth != other.Depth) return other.Depth.CompareTo(Depth);
            return a.CreationNumber.CompareTo(b.CreationNumber);
        }
    }
}
