using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>A mood or a phrase, which goes into one of its places.</summary>
internal sealed class SayingIconPanel(IconFace face, ScrollView list, CustomizeScreen screen) : DraggedIcon(face, list, screen)
{
    private protected override bool Take(CustomizationItemData item, PointerEvent pointer) => Screen.GetPlaces(item.CustomizationItemType).Lift(item, pointer);

    private protected override void Carry(PointerEvent pointer) => Screen.GetPlaces(Item!.CustomizationItemType).Carry(pointer);

    private protected override void LetGo(PointerEvent pointer) => Screen.GetPlaces(Item!.CustomizationItemType).LetGo(pointer);
}
