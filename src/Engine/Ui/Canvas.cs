using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// The root of a tree of UI elements. A canvas without a parent canvas fills the window and adapts to its aspect ratio. A nested canvas is
/// drawn as part of its parent, unless <see cref="HasOwnSorting"/> is set. Only a canvas with a <see cref="Raycaster"/> reacts to the
/// pointer.
/// </summary>
/// <remarks>
/// All canvases lie in the same world space, whose origin is the centre of the screen. The screen is <see cref="WorldHeight"/> units high.
/// </remarks>
public sealed class Canvas : Component, IScreenLayer
{
    /// <summary>Height of the screen in the world space shared by all canvases.</summary>
    public const float WorldHeight = 10;

    /// <summary>Aspect ratio of a 16:9 window, as height divided by width.</summary>
    private const float WideAspect = 0.5625f;
    private static readonly List<Canvas> running = [];

    /// <summary>All enabled canvases, in the order in which they were enabled.</summary>
    internal static IReadOnlyList<Canvas> Running => running;

    /// <summary>
    /// Whether a nested canvas uses its own sorting layer and order, rather than being drawn as part of its parent. If so, masks above it
    /// don't clip it.
    /// </summary>
    public bool HasOwnSorting { get; set; }

    public SortingLayer SortingLayer { get; set; }

    public int SortingOrder { get; set; }

    public RectTransform Rect => Object.Rect;

    /// <summary>The nearest canvas above this one in the hierarchy, or null.</summary>
    public Canvas? Parent => Transform.Parent?.Object.GetInParents<Canvas>();

    /// <summary>Whether the canvas is drawn separately rather than as part of its parent.</summary>
    public bool IsLayer => HasOwnSorting || Parent is null;

    /// <summary>
    /// Compares elements by drawing order, even across canvases. Elements that compare as greater are drawn later, on top of the others.
    /// </summary>
    public static IComparer<Transform> DrawingOrder { get; } =
        Comparer<Transform>.Create(static (a, b) => GetSortKey(a).AsSpan().SequenceCompareTo(GetSortKey(b)));

    /// <summary>
    /// Returns the height of a full-window canvas, in canvas units. It is 1080 for windows of 16:9 or wider, and up to 2000 for narrower
    /// ones.
    /// </summary>
    /// <param name="aspect">Height of the window divided by its width.</param>
    public static float ReferenceHeight(float aspect) => Math.Clamp((aspect / WideAspect - 1) * 700 + 1080, 1080, 2000);

    /// <summary>Creates a canvas that fills the window and reacts to the pointer.</summary>
    public static Canvas Create(string name = "Canvas", SortingLayer layer = SortingLayer.Default, int order = 0)
    {
        var root = new SceneObject(name, rect: true);
        var canvas = root.Add(new Canvas { SortingLayer = layer, SortingOrder = order });
        root.Add<Raycaster>();
        canvas.FitToWindow();
        return canvas;
    }

    protected internal override void OnCreated()
    {
        Listen(() => Stage.Screen.Resized += FitToWindow, () => Stage.Screen.Resized -= FitToWindow);
        FitToWindow();
    }

    protected internal override void OnEnabled()
    {
        running.Add(this);
        _ = EventSystem.Current;                            // the first canvas also creates the event system
    }

    protected internal override void OnDisabled()
    {
        running.Remove(this);
    }

    /// <summary>
    /// Returns an element's sort key: the sorting layer and order of its canvas, then the sibling index at each level of the hierarchy.
    /// </summary>
    private static int[] GetSortKey(Transform element)
    {
        var layer = element.Object.GetInParents<Canvas>();
        while (layer is { IsLayer: false }) layer = layer.Parent;

        var siblingIndices = new Stack<int>();
        for (var step = element; step is not null && step != layer?.Transform; step = step.Parent) siblingIndices.Push(step.SiblingIndex);

        return layer is null ? [.. siblingIndices] : [(int)layer.SortingLayer, layer.SortingOrder, running.IndexOf(layer), .. siblingIndices];
    }

    private void FitToWindow()
    {
        if (Parent is not null) return;

        var screen = Stage.Screen;
        float height = ReferenceHeight(1 / screen.Aspect);
        Rect.SizeDelta = new(height * screen.Aspect, height);
        Rect.LocalScale = new(new Vector2(WorldHeight / height), 1);
    }

    /// <summary>Number of screen pixels per canvas unit, for a canvas that fills the window.</summary>
    public static float PixelsPerUnit => Screen.Height / ReferenceHeight(1 / Screen.Aspect);

    /// <summary>Converts a screen position in pixels to the world space shared by all canvases. In both, y points up.</summary>
    public static Vector3 ToWorld(Vector2 pixels) => new((pixels - Screen.Size / 2) * (WorldHeight / Screen.Height), 0);

    /// <summary>
    /// Converts a position in the world space shared by all canvases to a screen position in pixels. In both, y points up.
    /// </summary>
    public static Vector2 ToPixels(Vector3 world) => new Vector2(world.X, world.Y) * (Screen.Height / WorldHeight) + Screen.Size / 2;

    /// <summary>Returns the screen position of a rectangle's centre, in pixels, with y pointing up.</summary>
    public static Vector2 CenterOf(RectTransform rect) => ToPixels(rect.ToWorld(new(rect.Rect.Center, 0)));

    /// <summary>
    /// Converts a screen position, in pixels with y pointing up, to a rectangle's local space, whose origin is its pivot. Returns a point
    /// far away if the rectangle is seen edge-on.
    /// </summary>
    public static Vector2 ToLocal(RectTransform rect, Vector2 pixels)
    {
        var world = ToWorld(pixels);
        return Matrix3x2.Invert(Flatten(rect.WorldMatrix), out var inverse) ? Vector2.Transform(new(world.X, world.Y), inverse) : new(float.MaxValue);
    }

    /// <summary>Converts a 3D transform to 2D by dropping the z axis.</summary>
    private static Matrix3x2 Flatten(in Matrix4x4 m) => new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);

    /// <summary>
    /// Returns the matrix that converts positions within a rectangle to screen pixels. Both spaces have their origin at the top left, with
    /// y pointing down.
    /// </summary>
    internal static SKMatrix ToPixels(RectTransform rect)
    {
        var m = rect.WorldMatrix;
        var bounds = rect.Rect;
        float pixelsPerWorldUnit = Screen.Height / WorldHeight;
        return new SKMatrix(
            RoundScale(pixelsPerWorldUnit * m.M11),
            -pixelsPerWorldUnit * m.M21,
            pixelsPerWorldUnit * (bounds.Left * m.M11 + bounds.Top * m.M21 + m.M41) + Screen.Width / 2f,
            -pixelsPerWorldUnit * m.M12,
            RoundScale(pixelsPerWorldUnit * m.M22),
            Screen.Height / 2f - pixelsPerWorldUnit * (bounds.Left * m.M12 + bounds.Top * m.M22 + m.M42),
            0, 0, 1);
    }

    /// <summary>
    /// Rounds a scale factor. Glyphs are cached by their exact size, so rounding errors would cause them to be rendered again.
    /// </summary>
    private static float RoundScale(float scale) => MathF.Round(scale, 5);

    private static Screen Screen => Stage.Current.Screen;

    void IScreenLayer.Draw(SKCanvas canvas)
    {
        if (IsLayer) CanvasPainter.Draw(canvas, this);
    }
}
