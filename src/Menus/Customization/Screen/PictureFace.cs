using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>Shows an item in the wardrobe's list as a framed image with a glow in its rarity colour.</summary>
internal sealed class PictureFace(PaperSlot slot, Image picture, SceneObject newBadge, SceneObject wornMark) : IconFace(slot)
{
    public static IconFace Build(PageMaker make, RectTransform parent)
    {
        var slot = make.Paper.Slot(parent, lit: true);
        slot.Object.Add<ClickSound>();
        var picture = new SceneObject("Picture", slot.Inside).Add(new Image { IsPointerTarget = false });
        picture.Rect.Stretch();
        var newBadge = AddNewBadge(make, slot.Inside);
        var wornMark = AddTick(make, slot.Inside, PaperControls.CornerMarkSize);
        wornMark.Rect.Anchor(0, 0).AnchoredPosition = new(PaperControls.CornerMarkSize / 2);
        return new PictureFace(slot, picture, newBadge.Object, wornMark.Object);
    }

    public override void Show(CustomizationItemData item)
    {
        picture.Sprite = Sprites.Get(item.Sprite.Replace("Items/", "Shelf/"));
        slot.Rarity = Math.Max(0, (int)item.Rarity);
        slot.HasWideLight = item.CustomizationItemType == CustomizeItemType.Beard;
    }

    public override void Refresh(CustomizationItemData item, bool isChosen, bool isWorn)
    {
        slot.IsChosen = isChosen;
        slot.IsLocked = !item.IsOwned();
        newBadge.SetActive(IsNew(item));
        wornMark.SetActive(isWorn);
    }
}
