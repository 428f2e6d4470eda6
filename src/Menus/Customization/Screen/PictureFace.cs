using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>Shows an item as a framed picture, lit in the colour of its rarity.</summary>
internal sealed class PictureFace(PaperSlot slot, Image picture, SceneObject news, SceneObject worn) : IconFace(slot)
{
    public static IconFace Build(PageMaker make, RectTransform place)
    {
        var slot = make.Paper.Slot(place, lit: true);
        slot.Object.Add<ClickSound>();
        var picture = new SceneObject("Picture", slot.Inside).Add(new Image { IsTarget = false });
        picture.Rect.Stretch();
        var news = AddNewBadge(make, slot.Inside);
        var worn = AddTick(make, slot.Inside, PaperControls.CornerMark);
        worn.Rect.Anchor(0, 0).AnchoredPosition = new(PaperControls.CornerMark / 2);
        return new PictureFace(slot, picture, news.Object, worn.Object);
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
        news.SetActive(IsNew(item));
        worn.SetActive(isWorn);
    }
}
