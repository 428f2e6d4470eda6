using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>Base class for items that can be dragged sideways out of the wardrobe's list. Vertical drags scroll the list.</summary>
public abstract class DraggedIcon : IconPanel, IDraggable
{
    private readonly ScrollView list;
    private bool isItemTaken;

    internal DraggedIcon(IconFace face, ScrollView list, CustomizeScreen screen) : base(face) => (this.list, Screen) = (list, screen);

    private protected CustomizeScreen Screen { get; }

    private bool CanDrag => !Screen.IsInputLocked;

    public void OnDragPossible(PointerEvent pointer) => list.OnDragPossible(pointer);

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (!CanDrag) return;
        isItemTaken = DragIcon.IsSideways(pointer) && Item is not null && Take(Item, pointer);
        if (!isItemTaken) list.OnBeginDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (isItemTaken) Carry(pointer);
        else if (CanDrag) list.OnDrag(pointer);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (isItemTaken) Drop(pointer);
        else list.OnEndDrag(pointer);
        isItemTaken = false;
    }

    /// <summary>Called when the player starts dragging the item sideways. Return false to scroll the list instead.</summary>
    private protected abstract bool Take(CustomizationItemData item, PointerEvent pointer);

    private protected abstract void Carry(PointerEvent pointer);

    private protected abstract void Drop(PointerEvent pointer);
}
