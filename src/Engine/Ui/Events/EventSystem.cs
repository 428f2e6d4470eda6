using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Sends pointer input to the element under the pointer, and keyboard and gamepad input to the selected element. Persists across scene
/// changes. The active <see cref="InputModule"/> decides which devices are used.
/// </summary>
[StepOrder(-1000)]
public sealed class EventSystem : Component
{
    private static EventSystem? current;

    private readonly List<InputModule> modules = [];

    /// <summary>List reused by every call to <see cref="FindFirst"/>.</summary>
    private readonly List<PointerHit> hitBuffer = [];

    private InputModule? module;
    private SceneObject? selected;

    /// <summary>Index of the final frame in which pointer input is blocked.</summary>
    private long lastBlockedFrame = -1;

    public EventSystem() => Pointers = new PointerTracker(this);

    /// <summary>Event system of the current stage. Created on first use.</summary>
    public static EventSystem Current => current.Alive() ?? Make();

    internal PointerTracker Pointers { get; }

    /// <summary>
    /// The element that receives keyboard and gamepad input, or null. Destroying or deactivating an element also deselects it.
    /// </summary>
    public SceneObject? Selected => selected is { IsDestroyed: false, IsActive: true } ? selected : null;

    /// <summary>
    /// The element to select first when the player starts using keys or a gamepad. If null, the element nearest the top left is selected.
    /// </summary>
    public SceneObject? FirstSelected { get; set; }

    /// <summary>
    /// Decides whether a control is the page's default action, such as a "Continue" button. If nothing is selected, the confirm key presses
    /// this control.
    /// </summary>
    public Func<Selectable, bool> IsNextStep { get; set; } = static _ => false;

    /// <summary>
    /// Decides whether the player may currently use a control. If not, the control looks and behaves as if it were disabled.
    /// </summary>
    public Func<Selectable, bool> CanUse { get; set; } = static _ => true;

    /// <summary>Whether the player can navigate the user interface with keys and gamepads.</summary>
    public bool SendsNavigation { get; set; } = true;

    /// <summary>
    /// Whether the selected element has a visible focus mark. True once the player uses keys or a gamepad, false after a click or touch.
    /// </summary>
    public bool ShowsFocus { get; internal set; }

    /// <summary>
    /// Draws the focus mark around the selected element. Receives a canvas with its origin at the element's top left corner, and the
    /// element's size in canvas units.
    /// </summary>
    public Action<SKCanvas, Vector2> FocusMark { get; set; } = DrawOutline;

    /// <summary>
    /// Whether the user interface accepts pointer input and navigation. Setting this to true also cancels <see cref="BlockPointer"/>.
    /// </summary>
    public bool TakesInput
    {
        get;
        set
        {
            field = value;
            if (value) lastBlockedFrame = -1;
        }
    } = true;

    /// <summary>Whether the user interface currently accepts pointer input.</summary>
    public bool PointerEnabled => TakesInput && Stage.Clock.Frame > lastBlockedFrame;

    /// <summary>
    /// Ignores pointer input for the rest of this frame and the given number of further frames. Does nothing if pointer input is already
    /// blocked.
    /// </summary>
    public void BlockPointer(int frames)
    {
        if (PointerEnabled) lastBlockedFrame = Stage.Clock.Frame + frames;
    }

    public void Select(SceneObject? element)
    {
        if (element == Selected) return;
        var former = Selected;
        selected = element;
        Send<ISelectable>(former, s => s.OnDeselect());
        Send<ISelectable>(element, s => s.OnSelect());
    }

    /// <summary>Returns all elements at a screen position that react to the pointer, topmost first.</summary>
    /// <param name="pixels">Screen position in pixels; y points up.</param>
    public List<PointerHit> FindAll(Vector2 pixels)
    {
        List<PointerHit> hits = [];
        PointerSearch.Run(pixels, hits, firstOnly: false);
        return hits;
    }

    /// <summary>Returns the topmost element at a screen position that reacts to the pointer, or null if there is none.</summary>
    /// <param name="pixels">Screen position in pixels; y points up.</param>
    public PointerHit? FindFirst(Vector2 pixels)
    {
        hitBuffer.Clear();
        PointerSearch.Run(pixels, hitBuffer, firstOnly: true);
        return hitBuffer.Count > 0 ? hitBuffer[0] : null;
    }

    /// <summary>Whether a screen position is over the user interface rather than the game world.</summary>
    /// <param name="pixels">Screen position in pixels; y points up.</param>
    public bool IsOver(Vector2 pixels) => FindFirst(pixels) is not null;

    /// <summary>
    /// Invokes a callback on each enabled component of an object that implements <typeparamref name="T"/>. Returns whether there were any.
    /// </summary>
    public static bool Send<T>(SceneObject? to, Action<T> call) where T : class
    {
        if (!to.IsAlive()) return false;
        bool any = false;
        foreach (var component in to.Components.ToArray())
        {
            if (component is not T handler || !component.IsRunning) continue;
            any = true;
            component.RunGuarded(() => call(handler));
        }
        return any;
    }

    /// <summary>
    /// Searches an object and then its parents for an enabled component that implements <typeparamref name="T"/>. Returns the first object
    /// that has one, or null.
    /// </summary>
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

    /// <summary>
    /// Invokes a callback on the nearest handler, searching an object and then its parents. Returns the handler's object, or null if there
    /// is none.
    /// </summary>
    public static SceneObject? SendUp<T>(SceneObject? from, Action<T> call) where T : class
    {
        var handler = FindHandler<T>(from);
        Send(handler, call);
        return handler;
    }

    internal void Register(InputModule newModule) => modules.Add(newModule);

    internal void Unregister(InputModule oldModule) => modules.Remove(oldModule);

    protected internal override void OnCreated() => current = this;

    protected internal override void OnFrame()
    {
        selected = Selected; // prevents a deactivated element from being selected again when it is reactivated
        var next = modules.FindLast(m => m.IsSupported);
        if (module != next) module.Alive()?.Deactivate();
        module = next;
        module?.Process();
    }

    protected internal override void OnFocusChanged(bool hasFocus)
    {
        if (!hasFocus) Pointers.CancelAll();
    }

    /// <summary>The rectangle to draw the focus mark around.</summary>
    private RectTransform? FocusRect => Selected?.Get<Selectable>()?.FocusRect ?? Selected?.Rect;

    private static EventSystem Make()
    {
        var carrier = new SceneObject("Events");
        carrier.MakePersistent();
        current = carrier.Add<EventSystem>();
        carrier.Add<StandardInput>();
        return current;
    }

    /// <summary>Draws the focus mark around a rectangle if that rectangle has the focus.</summary>
    internal static void DrawFocus(SKCanvas canvas, RectTransform rect)
    {
        if (current is not { ShowsFocus: true } events || events.FocusRect != rect) return;

        canvas.Save();
        canvas.Concat(Canvas.ToPixels(rect));
        FrameLayers.Report(canvas, (canvas.TotalMatrix, rect.Size));
        events.FocusMark(canvas, rect.Size);
        canvas.Restore();
    }

    private static void DrawOutline(SKCanvas canvas, Vector2 size)
    {
        using var pen = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 10, Color = SKColors.Black.WithAlpha(150) };
        var outline = SKRect.Create(-9, -9, size.X + 18, size.Y + 18);
        canvas.DrawRoundRect(outline, 28, 28, pen);
        pen.StrokeWidth = 5;
        pen.Color = SKColors.White;
        canvas.DrawRoundRect(outline, 28, 28, pen);
    }
}
