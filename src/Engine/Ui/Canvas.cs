using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// The ground on which a tree of rectangles stands, flat on the screen. One without a canvas above it fills the window and is measured anew whenever
/// that changes: it is as many units high as the window's shape asks for, and as wide as the window allows. One below another canvas is drawn in its
/// place, or, with <see cref="HasOwnSorting"/>, in an order of its own. Only those that carry a <see cref="Raycaster"/> take the pointer.
/// </summary>
/// <remarks>
/// The middle of the screen is the origin of the world in which all canvases lie, and the screen is <see cref="WorldHeight"/> units of that world high.
/// </remarks>
public sealed class Canvas : Component, IScreenLayer
{
    public const float WorldHeight = 10;

    private const float WideAspect = 0.5625f;
    private static readonly List<Canvas> running = [];

    /// <summary>Those that are there now, oldest first.</summary>
    internal static IReadOnlyList<Canvas> Running => running;

    /// <summary>Gives a nested canvas its own place in the order of drawing; it is no longer clipped by masks above it.</summary>
    public bool HasOwnSorting { get; set; }

    public SortingLayer SortingLayer { get; set; }

    public int SortingOrder { get; set; }

    public RectTransform Rect => Object.Rect;

    /// <summary>The nearest canvas above this one.</summary>
    public Canvas? Parent => Transform.Parent?.Object.GetInParents<Canvas>();

    /// <summary>Drawn on its own, not as a part of another canvas.</summary>
    public bool IsLayer => HasOwnSorting || Parent is null;

    /// <summary>The order of drawing: what comes later lies over what comes earlier, also on other canvases.</summary>
    public static IComparer<Transform> DrawingOrder { get; } = Comparer<Transform>.Create(static (a, b) => PlaceOf(a).AsSpan().SequenceCompareTo(PlaceOf(b)));

    /// <summary>How many units high a canvas is in a window of this height by width: 1080 in wide ones, more in those that are squarer.</summary>
    public static float ReferenceHeight(float aspect) => Math.Clamp((aspect / WideAspect - 1) * 700 + 1080, 1080, 2000);

    /// <summary>A new canvas that fills the window and takes the pointer.</summary>
    public static Canvas Create(string name = "Canvas", SortingLayer layer = SortingLayer.Default, int order = 0)
    {
        var ground = new SceneObject(name, rect: true);
        var canvas = ground.Add(new Canvas { SortingLayer = layer, SortingOrder = order });
        ground.Add<Raycaster>();
        canvas.Fit();
        return canvas;
    }

    protected internal override void OnCreated()
    {
        Listen(() => Stage.Screen.Resized += Fit, () => Stage.Screen.Resized -= Fit);
        Fit();
    }

    protected internal override void OnEnabled()
    {
        running.Add(this);
        _ = EventSystem.Current;             // it comes with the first canvas
    }

    protected internal override void OnDisabled()
    {
        running.Remove(this);
    }

    /// <summary>Its layer's place, then its own within the tree.</summary>
    private static int[] PlaceOf(Transform at)
    {
        var layer = at.Object.GetInParents<Canvas>();
        while (layer is { IsLayer: false }) layer = layer.Parent;
        var place = new Stack<int>();
        for (var step = at; step is not null && step != layer?.Transform; step = step.Parent) place.Push(step.SiblingIndex);
        return layer is null ? [.. place] : [(int)layer.SortingLayer, layer.SortingOrder, running.IndexOf(layer), .. place];
    }

    private void Fit()
    {
        if (Parent is not null) return;
        var screen = Stage.Screen;
        float height = ReferenceHeight(1 / screen.Aspect);
        Rect.SizeDelta = new(height * screen.Aspect, height);
        Rect.LocalScale = new(new Vector2(WorldHeight / height), 1);
    }

    /// <summary>Pixels to a unit of a canvas that fills the window.</summary>
    public static float PixelsPerUnit => Screen.Height / ReferenceHeight(1 / Screen.Aspect);

    /// <summary>From pixels of the screen, y up, to the world in which canvases lie.</summary>
    public static Vector3 ToWorld(Vector2 pixels) => new((pixels - Screen.Size / 2) * (WorldHeight / Screen.Height), 0);

    /// <summary>From the world in which canvases lie to pixels of the screen, y up.</summary>
    public static Vector2 ToPixels(Vector3 world) => new Vector2(world.X, world.Y) * (Screen.Height / WorldHeight) + Screen.Size / 2;

    /// <summary>Where on the screen the middle of something is, in pixels, y up.</summary>
    public static Vector2 MiddleOf(RectTransform rect) => ToPixels(rect.ToWorld(new(rect.Rect.Center, 0)));

    /// <summary>From pixels of the screen to a rectangle's own space, whose origin is its pivot. A rectangle seen edge-on has none: then the result is far away.</summary>
    public static Vector2 ToLocal(RectTransform rect, Vector2 pixels)
    {
        var world = ToWorld(pixels);
        return Matrix3x2.Invert(Flat(rect.World), out var back) ? Vector2.Transform(new(world.X, world.Y), back) : new(float.MaxValue);
    }

    /// <summary>What is seen of a transform from straight ahead.</summary>
    private static Matrix3x2 Flat(in Matrix4x4 m) => new(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);

    /// <summary>From a rectangle's upper left corner, y down and in its own units, to pixels from the screen's upper left corner.</summary>
    internal static SKMatrix ToPixels(RectTransform rect)
    {
        var m = rect.World;
        var own = rect.Rect;
        float k = Screen.Height / WorldHeight;
        return new SKMatrix(
            Tidy(k * m.M11), -k * m.M21, k * (own.Left * m.M11 + own.Top * m.M21 + m.M41) + Screen.Width / 2f,
            -k * m.M12, Tidy(k * m.M22), Screen.Height / 2f - k * (own.Left * m.M12 + own.Top * m.M22 + m.M42),
            0, 0, 1);
    }

    /// <summary>Letters are kept by their exact size, so equal sizes must not differ in the last digit.</summary>
    private static float Tidy(float scale) => MathF.Round(scale, 5);

    private static Screen Screen => Stage.Current.Screen;

    void IScreenLayer.Draw(SKCanvas canvas)
    {
        if (IsLayer) CanvasPainter.Draw(canvas, this);
    }
}
