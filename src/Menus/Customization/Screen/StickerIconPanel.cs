using Kelthorn.Engine;

namespace Kelthorn.Customization;

/// <summary>A sticker in the wardrobe's list, which can be dragged onto the flag.</summary>
public sealed class StickerIconPanel : DraggedIcon
{
    internal StickerIconPanel(IconFace face, ScrollView list, CustomizeScreen screen) : base(face, list, screen) { }

    private protected override bool Take(CustomizationItemData item, PointerEvent pointer) => Screen.TakeSticker((StickerData)item, pointer);

    private protected override void Carry(PointerEvent pointer) => Screen.StickerEditor.Carry(pointer);

    private protected override void Drop(PointerEvent pointer) => Screen.StickerEditor.Drop(pointer);
}
