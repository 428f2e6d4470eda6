using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>A mood or a phrase, which goes into one of its places.</summary>
internal sealed class SayingIconPanel(IconFace face, ScrollView list, CustomizeScreen screen) : DraggedIcon(face, list, screen)
{
    /// <summary>Whoever pulls at one that he doesn't have is told so, as when he presses it.</summary>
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
