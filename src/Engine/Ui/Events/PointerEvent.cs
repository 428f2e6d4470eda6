using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// State of a mouse button or finger, passed to all pointer callbacks. Callbacks from press to release receive the same object.
/// </summary>
public sealed class PointerEvent
{
    internal PointerEvent(long id, int button) => (Id, Button) = (id, button);

    /// <summary>ID of the finger, as in <see cref="Touch.Id"/>, or <see cref="Touch.MouseId"/> for the mouse.</summary>
    public long Id { get; }

    /// <summary>Mouse button: 0 is left, 1 is right and 2 is middle. Always 0 for fingers.</summary>
    public int Button { get; }

    /// <summary>Current screen position, in pixels; y points up.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Screen position of the latest press, in pixels; y points up.</summary>
    public Vector2 PressPosition { get; internal set; }

    /// <summary>Movement since the previous update, in pixels; y points up.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary><see cref="Delta"/> converted to canvas units, for a canvas that fills the window.</summary>
    public Vector2 CanvasDelta => Delta / Canvas.PixelsPerUnit;

    /// <summary>Mouse wheel movement in steps. Positive y is away from the player, and positive x is to the right.</summary>
    public Vector2 Scroll { get; internal set; }

    /// <summary>Number of quick successive clicks on the same element: 1 for a single click, 2 for a double-click, and so on.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>
    /// Whether this is probably the second half of a double-click on another element, which has since disappeared or moved away.
    /// </summary>
    public bool IsStrayClick { get; internal set; }

    /// <summary>The topmost object under the pointer, or null if there is none.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>The object that is currently pressed, or null.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that is being dragged, or that will be dragged if the pointer moves far enough.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Whether releasing the pointer over the pressed element counts as a click. Becomes false when a drag begins.</summary>
    public bool CanClick { get; set; }

    /// <summary>
    /// Whether the pointer has to move a short distance before a drag begins. Set this to false in
    /// <see cref="IDraggable.OnDragPossible"/> to start the drag immediately.
    /// </summary>
    public bool HasDragThreshold { get; set; }

    /// <summary>When the latest press happened, as a value of <see cref="Clock.InputNow"/>.</summary>
    internal double PressTime { get; set; }

    /// <summary>The object that was under the pointer at the latest press.</summary>
    internal SceneObject? LastPressTarget { get; set; }

    /// <summary>The object that will be clicked if the pointer is released over it.</summary>
    internal SceneObject? ClickTarget { get; set; }
}
