using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Follows the mouse and every finger, and tells the elements of the user interface what becomes of them.</summary>
internal sealed class PointerTracker(EventSystem events)
{
    private const int MouseButtons = 3;

    /// <summary>Inches that a pointer may tremble before it drags.</summary>
    private const float DragThreshold = 0.1f;

    /// <summary>Seconds from one press to the next of a double click.</summary>
    private const double ClickRepeat = 0.3;

    private readonly PointerEvent[] mouse = [.. Enumerable.Range(0, MouseButtons).Select(button => new PointerEvent(Touch.MouseId, button))];
    private readonly Dictionary<long, PointerEvent> fingers = [];
    private readonly List<SceneObject> hovered = [];
    private bool hasMouse;

    public void Process(Input input)
    {
        if (input.IsPadPressed) hasMouse = events.Stage.Platform.ShowsPointer = false;      // it lies somewhere, and isn't where the player is
        var happened = input.Events;
        for (int i = 0; i < happened.Count; i++)
        {
            switch (happened[i])
            {
                // Fast mice report many small ways in a frame: the last one tells them all. Only a drag has to begin where it did.
                case InputEvent.PointerMoved when i + 1 < happened.Count && happened[i + 1] is InputEvent.PointerMoved && !MayBeginDrag:
                    break;
                case InputEvent.PointerMoved e:
                    MoveMouse(e.At);
                    break;
                case InputEvent.MouseButton { Button: < MouseButtons } e:
                    MoveMouse(e.At);
                    if (e.Down) Press(mouse[e.Button]);
                    else Release(mouse[e.Button]);
                    break;
                case InputEvent.Wheel e:
                    mouse[0].Scroll = e.Steps;
                    Look(mouse[0]);
                    EventSystem.SendUp<IScrollable>(mouse[0].Over, s => s.OnScroll(mouse[0]));
                    break;
                case InputEvent.Finger e:
                    Take(e, input);
                    break;
            }
        }
        // What lies under a resting mouse changes too.
        if (hasMouse) Look(mouse[0]);
        Hover();
    }

    /// <summary>The window has lost its player: nothing stays pressed, and nothing was clicked.</summary>
    public void CancelAll()
    {
        foreach (var pointer in mouse.Concat(fingers.Values)) Cancel(pointer);
        fingers.Clear();
    }

    private bool MayBeginDrag => Array.Exists(mouse, static pointer => pointer is { Dragged: not null, IsDragging: false });

    private void MoveMouse(Vector2 to)
    {
        if (!hasMouse) hasMouse = events.Stage.Platform.ShowsPointer = true;
        foreach (var pointer in mouse) Move(pointer, to);
    }

    private void Take(InputEvent.Finger e, Input input)
    {
        if (e.Phase == TouchPhase.Began)
        {
            if (!input.Touches.Any(t => t.Id == e.Id)) return;        // a second finger where only one counts
            hasMouse = false;
            var finger = fingers[e.Id] = new PointerEvent(e.Id, 0) { Position = e.At };
            Look(finger);
            Press(finger);
            return;
        }
        if (!fingers.TryGetValue(e.Id, out var pointer)) return;
        Move(pointer, e.At);
        if (e.Phase is not (TouchPhase.Ended or TouchPhase.Canceled)) return;
        if (e.Phase == TouchPhase.Ended) Release(pointer);
        else Cancel(pointer);
        fingers.Remove(e.Id);
    }

    private void Look(PointerEvent pointer) => pointer.Over = events.PointerEnabled ? events.FindFirst(pointer.Position)?.Object : null;

    private void Move(PointerEvent pointer, Vector2 to)
    {
        pointer.Delta = to - pointer.Position;
        pointer.Position = to;
        if (pointer.Delta == Vector2.Zero || pointer.Dragged is null) return;
        Look(pointer);
        if (!pointer.IsDragging)
        {
            float threshold = pointer.HasThreshold ? DragThreshold * events.Stage.Screen.DotsPerInch : 0;
            if (Vector2.Distance(to, pointer.PressPosition) < threshold) return;
            BeginDrag(pointer);
        }
        EventSystem.Send<IDraggable>(pointer.Dragged, d => d.OnDrag(pointer));
    }

    private static void BeginDrag(PointerEvent pointer)
    {
        pointer.IsDragging = true;
        pointer.CanClick = false;
        if (pointer.Pressed != pointer.Dragged) LetGo(pointer);
        EventSystem.Send<IDraggable>(pointer.Dragged, d => d.OnBeginDrag(pointer));
    }

    private void Press(PointerEvent pointer)
    {
        Look(pointer);
        events.ShowsFocus = false;
        if (EventSystem.FindHandler<ISelectable>(pointer.Over) != events.Selected) events.Select(null);

        pointer.ClickTarget = EventSystem.FindHandler<IClickable>(pointer.Over);
        pointer.Pressed = EventSystem.FindHandler<IPressable>(pointer.Over);
        pointer.Dragged = EventSystem.FindHandler<IDraggable>(pointer.Over);
        double now = events.Stage.Clock.UnscaledNow;
        bool isSoon = now - pointer.PressTime < ClickRepeat, again = isSoon && pointer.Over is not null && pointer.Over == pointer.LastPressed;
        pointer.ClickCount = again ? pointer.ClickCount + 1 : 1;
        pointer.IsStray = isSoon && !again && Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold * events.Stage.Screen.DotsPerInch;
        (pointer.LastPressed, pointer.PressTime, pointer.PressPosition) = (pointer.Over, now, pointer.Position);
        (pointer.CanClick, pointer.HasThreshold, pointer.IsDragging, pointer.Delta) = (true, true, false, default);

        EventSystem.Send<IPressable>(pointer.Pressed, p => p.OnPointerDown(pointer));
        EventSystem.Send<IDraggable>(pointer.Dragged, d => d.OnDragPossible(pointer));
    }

    private void Release(PointerEvent pointer)
    {
        Look(pointer);
        bool wasClicked = pointer.CanClick && pointer.ClickTarget is not null && EventSystem.FindHandler<IClickable>(pointer.Over) == pointer.ClickTarget;
        LetGo(pointer);
        if (wasClicked) EventSystem.Send<IClickable>(pointer.ClickTarget, c => c.OnPointerClick(pointer));
        else if (pointer.IsDragging) EventSystem.SendUp<IDropTarget>(pointer.Over, d => d.OnDrop(pointer));
        EndDrag(pointer);
        // Keys go on acting on what the player types in, and on nothing else that was clicked.
        if (EventSystem.FindHandler<ISelectionUpdate>(events.Selected) != events.Selected) events.Select(null);
    }

    private static void Cancel(PointerEvent pointer)
    {
        LetGo(pointer);
        EndDrag(pointer);
    }

    private static void LetGo(PointerEvent pointer)
    {
        var pressed = pointer.Pressed;
        pointer.Pressed = null;
        EventSystem.Send<IPressable>(pressed, p => p.OnPointerUp(pointer));
    }

    private static void EndDrag(PointerEvent pointer)
    {
        if (pointer.IsDragging) EventSystem.Send<IDraggable>(pointer.Dragged, d => d.OnEndDrag(pointer));
        (pointer.IsDragging, pointer.CanClick, pointer.Dragged, pointer.ClickTarget) = (false, false, null, null);
    }

    /// <summary>Tells all that the pointer has come over or has left; a finger is over things only while it is down.</summary>
    private void Hover()
    {
        var pointer = fingers.Count > 0 ? fingers.Values.First() : mouse[0];
        var over = hasMouse || fingers.Count > 0 ? pointer.Over.Alive() : null;
        for (int i = hovered.Count - 1; i >= 0; i--)
        {
            var left = hovered[i];
            if (left.IsAlive() && over is not null && over.Transform.IsBelow(left.Transform)) continue;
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
