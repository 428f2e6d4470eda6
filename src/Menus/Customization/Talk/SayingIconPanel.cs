using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>An emoji or phrase in the wardrobe's list, which can be dragged into a slot.</summary>
internal sealed class SayingIconPanel(IconFace face, ScrollView list, CustomizeScreen screen) : DraggedIcon(face, list, screen)
{
    /// <summary>
    /// Starts to drag the item into a slot. If the player doesn't own the item, a tooltip says so, just as after a click.
    /// </summary>
    private protected override bool Take(CustomizationItemData item, PointerEvent pointer)
    {
        var places = Screen.GetPlaces(item.CustomizationItemType);
        if (item.IsOwned()) return places.Lift(item, pointer);
        places.Pick(item, Object.Rect);
        return true;
    }

    private protected override void Carry(PointerEvent pointer) => Screen.GetPlaces(Item!.CustomizationItemType).Carry(pointer);

    private protected override void Drop(PointerEvent pointer) => Screen.GetPlaces(Item!.CustomizationItemType).EndDrag(pointer);
}
