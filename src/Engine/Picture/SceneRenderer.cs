using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>What a stage shows: the world as its cameras see it, and over it the screen layers. Drawables, cameras and screen layers are in it as long as they run.</summary>
public sealed class SceneRenderer
{
    private const int FramesUntilSettled = 15;

    private readonly Stage stage;
    private readonly List<Camera> cameras = [];
    private readonly List<Drawable> drawables = [];
    private readonly List<IScreenLayer> screenLayers = [];
    private readonly List<DebugLine> debugLines = [];
    private List<Turn>? turnBuffer;
    private SeenFrame last;
    private int? screenVersion;
    private int framesOfThisSize = FramesUntilSettled;

    internal SceneRenderer(Stage stage) => this.stage = stage;

    /// <summary>Shows where nothing is drawn.</summary>
    public SKColor Background { get; set; } = SKColors.Black;

    /// <summary>Somebody looks at it: what will be seen can be painted beforehand.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Switched off where nobody will ever look: what only moves for the eye may then stand still.</summary>
    public bool IsWanted { get; set; } = true;

    /// <summary>Frame follows frame, as in a window: a small thing that isn't painted yet may come with the next one. Else each is complete.</summary>
    public bool IsLive { get; set; }

    /// <summary>What covers everything can go without holding up a frame: all that lies below it is painted.</summary>
    public bool IsReady { get; private set; } = true;

    /// <summary>Where the last frame differs from the one before, in pixels.</summary>
    internal SKRectI Changed { get; private set; }

    /// <summary>The topmost camera that is switched on.</summary>
    public Camera? MainCamera => cameras.MaxBy(c => c.Order);

    /// <summary>A line in the world for developers, for so many seconds of game time; cameras that see layer 0 show it.</summary>
    public void AddDebugLine(Vector3 from, Vector3 to, SKColor color, float seconds = 0) => debugLines.Add(new(from, to, color, stage.Clock.Now + seconds));

    /// <summary>Draws the current moment; the canvas is as large as the stage's screen.</summary>
    public void Draw(SKCanvas canvas)
    {
        IsShown = true;
        FollowScreen();
        PictureCache.PackUnseen();
        var frame = DrawAll(canvas, isFrame: true);
        (Changed, last, IsReady) = (frame.DifferenceTo(last, canvas.DeviceClipBounds), frame, frame.IsComplete);
        debugLines.RemoveAll(line => line.Until <= stage.Clock.Now);
    }

    /// <summary>The current moment as an image of its own, drawn anew.</summary>
    /// <param name="scale">Size of the image compared with the screen. A quarter is enough for a blurred one, and many times faster.</param>
    /// <param name="blur">In pixels of the screen.</param>
    /// <param name="shows">Says which screen layers are in it; all if null.</param>
    public SKImage Snapshot(float scale = 1, float blur = 0, Func<IScreenLayer, bool>? shows = null)
    {
        var info = new SKImageInfo(Math.Max(1, (int)(stage.Screen.Width * scale)), Math.Max(1, (int)(stage.Screen.Height * scale)), SKColorType.Bgra8888, SKAlphaType.Opaque);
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

    /// <summary>While the window is dragged to another size, kept pictures are stretched; then they are painted anew to fit it.</summary>
    private void FollowScreen()
    {
        screenVersion ??= stage.Screen.Version;
        if (screenVersion != stage.Screen.Version) (screenVersion, framesOfThisSize) = (stage.Screen.Version, 0);
        else if (++framesOfThisSize == FramesUntilSettled) PictureCache.ForgetAll();
    }

    private SeenFrame DrawAll(SKCanvas canvas, Func<IScreenLayer, bool>? shows = null, bool isFrame = false)
    {
        var sheets = new FrameLayers(canvas, isFrame, canWait: isFrame && IsLive);
        sheets.Add(DrawCameras);
        foreach (var layer in screenLayers.Where(shows ?? (static _ => true)).OrderBy(l => l.SortingLayer).ThenBy(l => l.SortingOrder))
        {
            sheets.Add(sheet =>
            {
                if (layer is not Canvas) FrameLayers.Move(sheet);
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

    /// <summary>Draws what a camera sees into a rectangle of the canvas: later sorting layers over earlier ones, then by order, then the near over the far, then the young over the old.</summary>
    internal void DrawWorld(SKCanvas canvas, Camera camera, SKRect place)
    {
        var turns = turnBuffer ?? [];
        turnBuffer = null;                                       // a drawable may have another camera draw meanwhile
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
                Guarded(canvas, () => { canvas.Concat(flat); turn.Drawable.Draw(canvas); }, turn.Drawable);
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
