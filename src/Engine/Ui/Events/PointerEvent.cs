using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>What the mouse or a finger does on the user interface. The same object accompanies it from press to release.</summary>
public sealed class PointerEvent
{
    internal PointerEvent(long id, int button) => (Id, Button) = (id, button);

    /// <summary>The finger, see <see cref="Touch.Id"/>; the mouse has the id of the touch it makes.</summary>
    public long Id { get; }

    /// <summary>The mouse button: 0 left, 1 right, 2 middle. Fingers have 0.</summary>
    public int Button { get; }

    /// <summary>Pixels of the screen, y up, as all lengths here.</summary>
    public Vector2 Position { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The way since the last call.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary><see cref="Delta"/> in units of a canvas that fills the window.</summary>
    public Vector2 CanvasDelta => Delta / Canvas.PixelsPerUnit;

    /// <summary>Wheel steps: y away from the player, x to the right.</summary>
    public Vector2 Scroll { get; internal set; }

    /// <summary>1 for a click, 2 for the second one soon after it on the same element, and so on.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>The press came at once after another one that went to something else: half a double click on what lay here before.</summary>
    public bool IsStray { get; internal set; }

    /// <summary>What lies under it now.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>What was pressed and has not been released.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>What is being dragged, or would be if the pointer moved far enough.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Whether letting go over the pressed element is a click; no longer once a drag has begun.</summary>
    public bool CanClick { get; set; }

    /// <summary>Whether a drag begins only after some way. Switch it off in <see cref="IDraggable.OnDragPossible"/>.</summary>
    public bool HasThreshold { get; set; }

    internal double PressTime { get; set; }

    internal SceneObject? LastPressed { get; set; }

    /// <summary>What was under the press and answers to clicks.</summary>
    internal SceneObject? ClickTarget { get; set; }
}
