using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>An emoji or phrase in the wardrobe's item list, which the player can drag into a slot.</summary>
internal sealed class ChatIconPanel(IconFace face, ScrollView list, CustomizeScreen screen) : DraggedIcon(face, list, screen)
{
    /// <summary>Starts dragging the item. If the player doesn't own it, shows the same tooltip as a click instead.</summary>
    private protected override bool Take(CustomizationItemData item, PointerEvent pointer)
    {
        CustomizeScreen.MarkAsSeen(item);
        var slotPanel = Screen.GetSlotPanel(item.CustomizationItemType);
        if (item.IsOwned()) return slotPanel.BeginDrag(item, pointer);
        slotPanel.Pick(item, Object.Rect);
        return true;
    }

    private protected override void Carry(PointerEvent pointer) => Screen.GetSlotPanel(Item!.CustomizationItemType).MoveDraggedItem(pointer);

    private protected override void Drop(PointerEvent pointer) => Screen.GetSlotPanel(Item!.CustomizationItemType).EndDrag(pointer);
}
