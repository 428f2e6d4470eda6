using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Base class of controls that the player can press with the pointer, or select with keys or a gamepad. To receive pointer input, a control
/// needs a graphic with <see cref="Graphic.IsPointerTarget"/> set, on its own object or a descendant.
/// </summary>
public abstract class Selectable : Component, IHoverable, IPressable, ISelectable, INavigable
{
    /// <summary>Neighbours set by <see cref="SetNeighbour"/>, keyed by direction.</summary>
    private readonly Dictionary<Vector2, Selectable?> neighbours = [];

    private bool isOver;

    public RectTransform Rect => Object.Rect;

    /// <summary>
    /// Rectangle that the focus mark surrounds while this control is selected. Override this for a control with a moving part, so that the
    /// mark follows that part.
    /// </summary>
    protected internal virtual RectTransform FocusRect => Rect;

    /// <summary>Whether this control is enabled. A <see cref="CanvasGroup"/> above it can also disable it.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>
    /// Whether the player can currently use this control. Takes canvas groups and <see cref="EventSystem.CanUse"/> into account.
    /// </summary>
    public bool IsInteractable => IsRunning && IsAvailable;

    public bool IsPressed { get; private set; }

    public bool IsSelected => EventSystem.Current.Selected == Object;

    /// <summary>Whether the player can select this control with keys, a gamepad or the pointer.</summary>
    public bool IsNavigable { get; set; } = true;

    /// <summary>Current visual state, which the control's graphics should reflect.</summary>
    public ControlState State => !IsAvailable ? ControlState.Off
        : IsPressed && isOver ? ControlState.Pressed
        : isOver || IsPressed ? ControlState.Hover
        : ControlState.Rest;

    private bool IsAvailable => Interactable && CanvasGroup.IsInteractableAt(Transform) && EventSystem.Current.CanUse(this);

    internal bool CanBeSelected => IsNavigable && IsInteractable;

    /// <summary>
    /// Sets which control is selected when the player navigates from this one in a direction. By default, it is the nearest control in that
    /// direction.
    /// </summary>
    /// <param name="direction">Unit vector that points left, right, up or down.</param>
    /// <param name="next">Control to select, or null to keep this one selected.</param>
    public void SetNeighbour(Vector2 direction, Selectable? next) => neighbours[direction] = next;

    public void Select() => EventSystem.Current.Select(Object);

    public virtual void OnPointerEnter(PointerEvent pointer) => isOver = true;

    public virtual void OnPointerExit(PointerEvent pointer) => isOver = false;

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button != 0 || !IsInteractable) return;
        IsPressed = true;
        if (IsNavigable) Select();
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.Button == 0) IsPressed = false;
    }

    public virtual void OnSelect() { }

    public virtual void OnDeselect() { }

    public virtual void OnMove(Vector2 direction)
    {
        var next = neighbours.TryGetValue(direction, out var chosen) ? chosen : Navigation.GetNext(this, direction);
        if (next is not { IsDestroyed: false, CanBeSelected: true }) return;

        next.Select();
        next.Object.GetInParents<ScrollView>()?.Reveal(next.Rect);
    }

    protected internal override void OnDisabled() => isOver = IsPressed = false;
}
