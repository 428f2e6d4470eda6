using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Tracks the mouse and all fingers, and notifies user interface elements about presses, clicks, drags and hovering.</summary>
internal sealed class PointerTracker(EventSystem events)
{
    private const int MouseButtons = 3;

    /// <summary>Distance that a pointer must move before a drag begins, in inches.</summary>
    private const float DragThreshold = 0.1f;

    /// <summary>Maximum time between the two presses of a double-click, in seconds.</summary>
    private const double DoubleClickTime = 0.3;

    private readonly PointerEvent[] mouse = [.. Enumerable.Range(0, MouseButtons).Select(button => new PointerEvent(Touch.MouseId, button))];
    private readonly Dictionary<long, PointerEvent> fingers = [];

    /// <summary>The finger that touched the screen last. It may have been lifted since.</summary>
    private PointerEvent latestFinger = new(Touch.MouseId, 0);

    /// <summary>The object under the pointer and all of its parents.</summary>
    private readonly List<SceneObject> hovered = [];

    /// <summary>Whether the player is currently using the mouse rather than a finger or a gamepad.</summary>
    private bool isMouseActive;

    public void Process(Input input)
    {
        if (input.IsPadPressed)
        {
            // A resting mouse must not hover over anything while the player uses a gamepad.
            isMouseActive = events.Stage.Platform.IsPointerVisible = false;
        }

        var inputEvents = input.Events;
        for (int i = 0; i < inputEvents.Count; i++)
        {
            switch (inputEvents[i])
            {
                // A fast mouse reports many movements per frame. Only the last one matters, unless a drag may begin: it must start at the
                // right position.
                case InputEvent.PointerMoved when i + 1 < inputEvents.Count && inputEvents[i + 1] is InputEvent.PointerMoved && !MayBeginDrag:
                    break;
                case InputEvent.PointerMoved e:
                    MoveMouse(e.Position);
                    break;
                case InputEvent.MouseButton { Button: < MouseButtons } e:
                    MoveMouse(e.Position);
                    if (e.Down) Press(mouse[e.Button]);
                    else Release(mouse[e.Button]);
                    break;
                case InputEvent.Wheel e:
                    mouse[0].Scroll = e.Steps;
                    UpdateOver(mouse[0]);
                    EventSystem.SendUp<IScrollable>(mouse[0].Over, s => s.OnScroll(mouse[0]));
                    break;
                case InputEvent.Finger e:
                    ProcessFinger(e, input);
                    break;
            }
        }

        // Elements can also move under a resting mouse.
        if (isMouseActive) UpdateOver(mouse[0]);
        UpdateHovered();
    }

    /// <summary>Ends all presses and drags without clicking anything. Called when the window loses focus.</summary>
    public void CancelAll()
    {
        foreach (var pointer in mouse.Concat(fingers.Values)) Cancel(pointer);
        fingers.Clear();
    }

    private bool MayBeginDrag => Array.Exists(mouse, static pointer => pointer is { Dragged: not null, IsDragging: false });

    private void MoveMouse(Vector2 to)
    {
        if (!isMouseActive) isMouseActive = events.Stage.Platform.IsPointerVisible = true;
        foreach (var pointer in mouse) Move(pointer, to);
    }

    private void ProcessFinger(InputEvent.Finger e, Input input)
    {
        if (e.Phase == TouchPhase.Began)
        {
            if (!input.Touches.Any(t => t.Id == e.Id)) return; // a second finger while multi-touch is off
            isMouseActive = false;
            if (fingers.TryGetValue(e.Id, out var unreleased)) Cancel(unreleased);
            var finger = fingers[e.Id] = new PointerEvent(e.Id, 0)
            {
                Position = e.Position,
                // Both halves of a double tap are separate fingers, so the second one has to know about the first.
                PressPosition = latestFinger.PressPosition,
                PressTime = latestFinger.PressTime,
                LastPressTarget = latestFinger.LastPressTarget,
                ClickCount = latestFinger.ClickCount,
            };
            latestFinger = finger;
            UpdateOver(finger);
            Press(finger);
            return;
        }

        if (!fingers.TryGetValue(e.Id, out var pointer)) return;

        Move(pointer, e.Position);

        if (e.Phase is not (TouchPhase.Ended or TouchPhase.Canceled)) return;
        if (e.Phase == TouchPhase.Ended) Release(pointer);
        else Cancel(pointer);
        fingers.Remove(e.Id);
    }

    private void UpdateOver(PointerEvent pointer) => pointer.Over = events.PointerEnabled ? events.FindFirst(pointer.Position)?.Object : null;

    private void Move(PointerEvent pointer, Vector2 to)
    {
        pointer.Delta = to - pointer.Position;
        pointer.Position = to;
        if (pointer.Delta == Vector2.Zero || pointer.Dragged is null) return;

        UpdateOver(pointer);
        if (!pointer.IsDragging)
        {
            float threshold = pointer.HasDragThreshold ? DragThreshold * events.Stage.Screen.DotsPerInch : 0;
            if (Vector2.Distance(to, pointer.PressPosition) < threshold) return;
            BeginDrag(pointer);
        }
        EventSystem.Send<IDraggable>(pointer.Dragged, d => d.OnDrag(pointer));
    }

    private static void BeginDrag(PointerEvent pointer)
    {
        pointer.IsDragging = true;
        pointer.CanClick = false;
        if (pointer.Pressed != pointer.Dragged) EndPress(pointer);
        EventSystem.Send<IDraggable>(pointer.Dragged, d => d.OnBeginDrag(pointer));
    }

    private void Press(PointerEvent pointer)
    {
        UpdateOver(pointer);
        events.ShowsFocus = false;
        if (EventSystem.FindHandler<ISelectable>(pointer.Over) != events.Selected) events.Select(null);

        pointer.ClickTarget = EventSystem.FindHandler<IClickable>(pointer.Over);
        pointer.Pressed = EventSystem.FindHandler<IPressable>(pointer.Over);
        pointer.Dragged = EventSystem.FindHandler<IDraggable>(pointer.Over);

        double now = events.Stage.Clock.InputNow;
        bool isSoon = now - pointer.PressTime < DoubleClickTime;
        bool isSameElement = isSoon && pointer.Over is not null && pointer.Over == pointer.LastPressTarget;
        bool isNear = Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold * events.Stage.Screen.DotsPerInch;
        pointer.ClickCount = isSameElement ? pointer.ClickCount + 1 : 1;
        pointer.IsStrayClick = isSoon && !isSameElement && isNear;

        pointer.LastPressTarget = pointer.Over;
        pointer.PressTime = now;
        pointer.PressPosition = pointer.Position;
        pointer.CanClick = true;
        pointer.HasDragThreshold = true;
        pointer.IsDragging = false;
        pointer.Delta = default;

        EventSystem.Send<IPressable>(pointer.Pressed, p => p.OnPointerDown(pointer));
        EventSystem.Send<IDraggable>(pointer.Dragged, d => d.OnDragPossible(pointer));
    }

    private void Release(PointerEvent pointer)
    {
        UpdateOver(pointer);
        var target = pointer.ClickTarget;
        bool wasClicked = pointer.CanClick && target is not null && EventSystem.FindHandler<IClickable>(pointer.Over) == target;
        EndPress(pointer);
        if (wasClicked) EventSystem.Send<IClickable>(pointer.ClickTarget, c => c.OnPointerClick(pointer));
        else if (pointer.IsDragging) EventSystem.SendUp<IDropTarget>(pointer.Over, d => d.OnDrop(pointer));
        EndDrag(pointer);

        // After a click, only an element that accepts typing stays selected.
        if (EventSystem.FindHandler<ISelectionUpdate>(events.Selected) != events.Selected) events.Select(null);
    }

    private static void Cancel(PointerEvent pointer)
    {
        EndPress(pointer);
        EndDrag(pointer);
    }

    /// <summary>Ends the press and notifies the pressed object.</summary>
    private static void EndPress(PointerEvent pointer)
    {
        var pressed = pointer.Pressed;
        pointer.Pressed = null;
        EventSystem.Send<IPressable>(pressed, p => p.OnPointerUp(pointer));
    }

    private static void EndDrag(PointerEvent pointer)
    {
        if (pointer.IsDragging) EventSystem.Send<IDraggable>(pointer.Dragged, d => d.OnEndDrag(pointer));
        pointer.IsDragging = false;
        pointer.CanClick = false;
        pointer.Dragged = null;
        pointer.ClickTarget = null;
    }

    /// <summary>Notifies objects that the pointer has entered or left. Fingers only hover while they touch the screen.</summary>
    private void UpdateHovered()
    {
        var pointer = fingers.Count > 0 ? fingers.Values.First() : mouse[0];
        var over = isMouseActive || fingers.Count > 0 ? pointer.Over.Alive() : null;

        for (int i = hovered.Count - 1; i >= 0; i--)
        {
            var left = hovered[i];
            if (left.IsAlive() && over is not null && over.Transform.IsWithin(left.Transform)) continue;
            hovered.RemoveAt(i);
            EventSystem.Send<IHoverable>(left, h => h.OnPointerExit(pointer));
        }

        for (var at = over?.Transform; at is not null; at = at.Parent)
        {
            if (hovered.Contains(at.Object)) continue;
            hovered.Add(at.Object);
            EventSystem.Send<IHoverable>(at.Object, h => h.OnPointerEnter(pointer));
        }
    }
}
