using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>What the player can press, or reach with keys. It takes the pointer through the graphics on its object and below that are targets.</summary>
public abstract class Selectable : Component, IHoverable, IPressable, ISelectable, INavigable
{
    private readonly Dictionary<Vector2, Selectable?> neighbours = [];
    private bool isOver;

    public RectTransform Rect => Object.Rect;

    /// <summary>What the mark of the keys lies round: a part that moves by itself takes the mark with it.</summary>
    protected internal virtual RectTransform Face => Rect;

    /// <summary>Its own switch; groups above can switch it off too.</summary>
    public bool Interactable { get; set; } = true;

    public bool IsInteractable => IsRunning && IsOn;

    public bool IsPressed { get; private set; }

    public bool IsSelected => EventSystem.Current.Selected == Object;

    /// <summary>Whether keys can reach it.</summary>
    public bool IsNavigable { get; set; } = true;

    /// <summary>What graphics ask to know how to look.</summary>
    public ControlState State => !IsOn ? ControlState.Off
        : IsPressed && isOver ? ControlState.Pressed
        : isOver || IsPressed ? ControlState.Hover
        : ControlState.Rest;

    private bool IsOn => Interactable && CanvasGroup.IsInteractableAt(Transform) && EventSystem.Current.IsOpen(this);

    internal bool CanBeSelected => IsNavigable && IsInteractable;

    /// <summary>Says where a direction key goes from here, instead of to the nearest element; null keeps the selection where it is.</summary>
    /// <param name="direction">One of the four directions, of length 1.</param>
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
        var next = neighbours.TryGetValue(direction, out var told) ? told : Navigation.Next(this, direction);
        if (next is not { IsDestroyed: false, CanBeSelected: true }) return;
        next.Select();
        next.Object.GetInParents<ScrollView>()?.Reveal(next.Rect);
    }

    protected internal override void OnDisabled() => isOver = IsPressed = false;
}
