using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Brings what the player does to the elements of the user interface: the pointer to what lies under it, keys and game pads to the selected element.
/// There is one to a stage; it comes with the first canvas and outlives scenes. An <see cref="InputModule"/> tells it what to listen to.
/// </summary>
[StepOrder(-1000)]
public sealed class EventSystem : Component
{
    private static EventSystem? current;

    private readonly List<InputModule> modules = [];
    private readonly List<PointerHit> found = [];
    private InputModule? module;
    private SceneObject? selected;
    private long blockedUntil = -1;

    public EventSystem() => Pointers = new PointerTracker(this);

    public static EventSystem Current => current.Alive() ?? Make();

    internal PointerTracker Pointers { get; }

    /// <summary>The element that keys act on; null also when it has gone or was switched off.</summary>
    public SceneObject? Selected => selected is { IsDestroyed: false, IsActive: true } ? selected : null;

    /// <summary>What a direction key selects when nothing is selected; otherwise it is what stands first on the screen.</summary>
    public SceneObject? FirstSelected { get; set; }

    /// <summary>Tells what confirming may take while nothing is selected: the one thing that a page wants the player to do next.</summary>
    public Func<Selectable, bool> IsNextStep { get; set; } = static _ => false;

    /// <summary>Tells what may be pressed or reached at all just now; the rest looks and acts switched off.</summary>
    public Func<Selectable, bool> IsOpen { get; set; } = static _ => true;

    /// <summary>Whether keys and game pads act on the user interface.</summary>
    public bool SendsNavigation { get; set; } = true;

    /// <summary>The selection was made with keys, so it is marked on the screen.</summary>
    public bool ShowsFocus { get; internal set; }

    /// <summary>Draws the mark round the selected element, from its upper left corner, in canvas units.</summary>
    public Action<SKCanvas, Vector2> FocusMark { get; set; } = DrawOutline;

    /// <summary>Whether pointer, keys and game pads act on the user interface at all. Switching it on also ends a block of the pointer.</summary>
    public bool TakesInput
    {
        get;
        set { field = value; if (value) blockedUntil = -1; }
    } = true;

    /// <summary>Whether the pointer reaches anything just now.</summary>
    public bool PointerEnabled => TakesInput && Stage.Clock.Frame > blockedUntil;

    /// <summary>Keeps the pointer away for the next so many frames. While it is kept away already, nothing changes.</summary>
    public void BlockPointer(int frames)
    {
        if (PointerEnabled) blockedUntil = Stage.Clock.Frame + frames;
    }

    public void Select(SceneObject? element)
    {
        if (element == Selected) return;
        var former = Selected;
        selected = element;
        Send<ISelectable>(former, s => s.OnDeselect());
        Send<ISelectable>(element, s => s.OnSelect());
    }

    /// <summary>What takes the pointer at a point (pixels, y up), topmost first.</summary>
    public List<PointerHit> FindAll(Vector2 pixels)
    {
        List<PointerHit> hits = [];
        PointerSearch.Run(pixels, hits, firstOnly: false);
        return hits;
    }

    public PointerHit? FindFirst(Vector2 pixels)
    {
        found.Clear();
        PointerSearch.Run(pixels, found, firstOnly: true);
        return found.Count > 0 ? found[0] : null;
    }

    /// <summary>Whether a point (pixels, y up) lies on the user interface rather than on the world behind it.</summary>
    public bool IsOver(Vector2 pixels) => FindFirst(pixels) is not null;

    /// <summary>Calls every running component of an object that answers to T; false if none does.</summary>
    public static bool Send<T>(SceneObject? to, Action<T> call) where T : class
    {
        if (!to.IsAlive()) return false;
        bool any = false;
        foreach (var component in to.Components.ToArray())
        {
            if (component is not T handler || !component.IsRunning) continue;
            any = true;
            component.Guarded(() => call(handler));
        }
        return any;
    }

    /// <summary>The nearest object, from this one upwards, with a running component that answers to T.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        for (var at = from.Alive()?.Transform; at is not null; at = at.Parent)
        {
            var components = at.Object.Components;
            for (int i = 0; i < components.Count; i++)
                if (components[i] is T && components[i].IsRunning) return at.Object;
        }
        return null;
    }

    /// <summary>Calls the nearest object that answers to T, and returns it.</summary>
    public static SceneObject? SendUp<T>(SceneObject? from, Action<T> call) where T : class
    {
        var handler = FindHandler<T>(from);
        Send(handler, call);
        return handler;
    }

    internal void Register(InputModule newcomer) => modules.Add(newcomer);

    internal void Unregister(InputModule leaving) => modules.Remove(leaving);

    protected internal override void OnCreated() => current = this;

    protected internal override void OnFrame()
    {
        selected = Selected;                                // what has gone stays unselected when it comes back
        var next = modules.FindLast(m => m.IsSupported);
        if (module != next) module.Alive()?.Deactivate();
        module = next;
        module?.Process();
    }

    protected internal override void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus) Pointers.CancelAll();
    }

    private RectTransform? Marked => Selected?.Get<Selectable>()?.Face ?? Selected?.Rect;

    private static EventSystem Make()
    {
        var carrier = new SceneObject("Events");
        carrier.Keep();
        current = carrier.Add<EventSystem>();
        carrier.Add<StandardInput>();
        return current;
    }

    internal static void DrawFocus(SKCanvas canvas, RectTransform rect)
    {
        if (current is not { ShowsFocus: true } events || events.Marked != rect) return;
        canvas.Save();
        canvas.Concat(Canvas.ToPixels(rect));
        FrameLayers.Tell(canvas, (canvas.TotalMatrix, rect.Size));
        events.FocusMark(canvas, rect.Size);
        canvas.Restore();
    }

    private static void DrawOutline(SKCanvas canvas, Vector2 size)
    {
        using var pen = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 10, Color = SKColors.Black.WithAlpha(150) };
        var outline = SKRect.Create(-9, -9, size.X + 18, size.Y + 18);
        canvas.DrawRoundRect(outline, 28, 28, pen);
        (pen.StrokeWidth, pen.Color) = (5, SKColors.White);
        canvas.DrawRoundRect(outline, 28, 28, pen);
    }
}
