using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Draws a stage: first the world as its cameras see it, then the screen layers on top. Only enabled components are drawn.
/// </summary>
public sealed class SceneRenderer
{
    /// <summary>Number of frames after a resize until the new screen size counts as final.</summary>
    private const int FramesUntilSettled = 15;

    private readonly Stage stage;
    private readonly List<Camera> cameras = [];
    private readonly List<Drawable> drawables = [];
    private readonly List<IScreenLayer> screenLayers = [];
    private readonly List<DebugLine> debugLines = [];

    /// <summary>List that is reused every frame to sort the drawables. Null while it is in use.</summary>
    private List<Turn>? turnBuffer;

    private SeenFrame last;
    private int? screenVersion;
    private int framesOfThisSize = FramesUntilSettled;

    internal SceneRenderer(Stage stage) => this.stage = stage;

    /// <summary>Background colour, visible wherever nothing else is drawn.</summary>
    public SKColor Background { get; set; } = SKColors.Black;

    /// <summary>Whether the stage has been drawn at least once. If not, there is no need to paint pictures in advance.</summary>
    public bool IsShown { get; private set; }

    /// <summary>
    /// Whether anybody can see the stage. Set this to false in a simulation that isn't displayed, to skip purely visual motion.
    /// </summary>
    public bool IsWanted { get; set; } = true;

    /// <summary>
    /// Whether frames follow each other continuously, as in a window. Small pictures that aren't painted yet may then appear a few frames
    /// later. Otherwise, every frame is complete.
    /// </summary>
    public bool IsLive { get; set; }

    /// <summary>
    /// Whether everything in the last frame is painted, even if a full-screen cover hides it. The cover can then be removed without
    /// delaying a frame.
    /// </summary>
    public bool IsReady { get; private set; } = true;

    /// <summary>Area in which the last frame differs from the one before, in pixels.</summary>
    internal SKRectI Changed { get; private set; }

    /// <summary>The enabled camera that draws on top of all others.</summary>
    public Camera? MainCamera => cameras.MaxBy(c => c.Order);

    /// <summary>
    /// Draws a line in the world for debugging, for a number of seconds of game time. 0 seconds show it for one frame. Only cameras that
    /// show layer 0 draw the line.
    /// </summary>
    public void AddDebugLine(Vector3 from, Vector3 to, SKColor color, float seconds = 0) => debugLines.Add(new(from, to, color, stage.Clock.Now + seconds));

    /// <summary>Draws the current frame. The canvas must be as large as the stage's screen.</summary>
    public void Draw(SKCanvas canvas)
    {
        IsShown = true;
        FollowScreen();
        PictureCache.PackUnseen();

        var frame = DrawAll(canvas, isFrame: true);
        Changed = frame.DifferenceTo(last, canvas.DeviceClipBounds);
        last = frame;
        IsReady = frame.IsComplete;
        debugLines.RemoveAll(line => line.Until <= stage.Clock.Now);
    }

    /// <summary>Draws the current state of the stage to a new image.</summary>
    /// <param name="scale">
    /// Size of the image, relative to the screen. A blurred image only needs a quarter, which is many times faster.
    /// </param>
    /// <param name="blur">Blur radius (sigma), in screen pixels. 0 gives a sharp image.</param>
    /// <param name="shows">Returns whether to include a screen layer. Pass null to include all of them.</param>
    public SKImage Snapshot(float scale = 1, float blur = 0, Func<IScreenLayer, bool>? shows = null)
    {
        int width = Math.Max(1, (int)(stage.Screen.Width * scale));
        int height = Math.Max(1, (int)(stage.Screen.Height * scale));
        var info = new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Opaque);
        using var surface = SKSurface.Create(info);
        Bands.Draw(surface, canvas =>
        {
            canvas.Scale((float)info.Width / stage.Screen.Width, (float)info.Height / stage.Screen.Height);
            DrawAll(canvas, shows);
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

    internal void Enlist(Component component)
    {
        if (component is Drawable drawable) drawables.Add(drawable);
        if (component is Camera camera) cameras.Add(camera);
        if (component is IScreenLayer layer) screenLayers.Add(layer);
    }

    internal void Dismiss(Component component)
    {
        if (component is Drawable drawable) drawables.Remove(drawable);
        if (component is Camera camera) cameras.Remove(camera);
        if (component is IScreenLayer layer) screenLayers.Remove(layer);
    }

    /// <summary>
    /// Clears the picture cache once the screen size is final after a resize. While the player is resizing the window, cached pictures are
    /// only stretched.
    /// </summary>
    private void FollowScreen()
    {
        screenVersion ??= stage.Screen.Version;
        if (screenVersion != stage.Screen.Version)
        {
            screenVersion = stage.Screen.Version;
            framesOfThisSize = 0;
        }
        else if (++framesOfThisSize == FramesUntilSettled)
        {
            PictureCache.ForgetAll();
        }
    }

    private SeenFrame DrawAll(SKCanvas canvas, Func<IScreenLayer, bool>? shows = null, bool isFrame = false)
    {
        var sheets = new FrameLayers(canvas, isFrame, canWait: isFrame && IsLive);
        sheets.Add(DrawCameras);

        var layers = screenLayers.Where(shows ?? (static _ => true)).OrderBy(l => l.SortingLayer).ThenBy(l => l.SortingOrder);
        foreach (var layer in layers)
        {
            sheets.Add(sheet =>
            {
                if (layer is not Canvas) FrameLayers.Move(sheet);       // other layers don't report what they depend on
                Guarded(sheet, () => layer.Draw(sheet), layer as Component);
            });
        }

        return sheets.Finish();
    }

    private void DrawCameras(SKCanvas canvas)
    {
        canvas.Clear(Background);
        FrameLayers.Tell(canvas, Background);
        foreach (var camera in cameras.OrderBy(c => c.Order))
        {
            var area = camera.PixelArea;
            var place = SKRect.Create(area.Left, stage.Screen.Height - area.Top, area.Width, area.Height);
            if (place.Width >= 1 && place.Height >= 1) DrawWorld(canvas, camera, place);
        }
    }

    /// <summary>
    /// Draws the view of a camera into a rectangle of the canvas. Drawables are sorted by sorting layer, then by sorting order. Within the
    /// same order, the nearest is on top, and at equal distance the newest.
    /// </summary>
    internal void DrawWorld(SKCanvas canvas, Camera camera, SKRect place)
    {
        var turns = turnBuffer ?? [];
        turnBuffer = null;                                       // a drawable may make another camera draw, which then needs its own list
        var way = camera.OnCanvas(place);

        foreach (var drawable in drawables)
        {
            if (!camera.Sees(drawable.Object.Layer)) continue;
            var plane = drawable.Plane;
            float depth = Vector3.Dot(plane.Translation - camera.Transform.Position, camera.Transform.Forward);
            turns.Add(new(drawable, plane, MathF.Round(depth, 4)));
        }

        turns.Sort();
        if (turns.Count + debugLines.Count > 0) FrameLayers.Move(canvas);

        int before = canvas.Save();
        canvas.ClipRect(place);
        foreach (var turn in turns)
        {
            float unit = 1 / turn.Drawable.PixelsPerUnit;
            if ((Matrix4x4.CreateScale(unit, -unit, 1) * turn.Plane * way).Flatten(out var flat))
            {
                Guarded(canvas, () =>
                {
                    canvas.Concat(flat);
                    turn.Drawable.Draw(canvas);
                }, turn.Drawable);
            }
        }

        if (camera.Sees(0)) DrawDebugLines(canvas, way);
        canvas.RestoreToCount(before);

        turns.Clear();
        turnBuffer = turns;
    }

    private void DrawDebugLines(SKCanvas canvas, Matrix4x4 way)
    {
        if (debugLines.Count == 0) return;

        using var paint = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 2 };
        foreach (var line in debugLines)
        {
            var (a, b) = (Vector4.Transform(new Vector4(line.From, 1), way), Vector4.Transform(new Vector4(line.To, 1), way));
            if (a.W <= 0 || b.W <= 0) continue;
            paint.Color = line.Color;
            canvas.DrawLine(a.X / a.W, a.Y / a.W, b.X / b.W, b.Y / b.W, paint);
        }
    }

    /// <summary>Calls a draw function and then restores the canvas state. An exception is logged and doesn't reach the caller.</summary>
    private static void Guarded(SKCanvas canvas, Action draw, Component? what)
    {
        int before = canvas.Save();
        try { draw(); }
        catch (Exception error) { Log.Exception(error, what); }
        canvas.RestoreToCount(before);
    }

    private readonly record struct DebugLine(Vector3 From, Vector3 To, SKColor Color, double Until);

    private readonly record struct Turn(Drawable Drawable, Matrix4x4 Plane, float Depth) : IComparable<Turn>
    {
        public int CompareTo(Turn other)
        {
            var (a, b) = (Drawable, other.Drawable);
            if (a.SortingLayer != b.SortingLayer) return a.SortingLayer - b.SortingLayer;
            if (a.SortingOrder != b.SortingOrder) return a.SortingOrder.CompareTo(b.SortingOrder);
            if (Depth != other.Depth) return other.Depth.CompareTo(Depth);
            return a.CreationNumber.CompareTo(b.CreationNumber);
        }
    }
}
