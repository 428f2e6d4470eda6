using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>One thing on the shelf of the wardrobe.</summary>
internal sealed class ItemSlot : UIScript
{
    private readonly PaperSlot slot;
    private readonly Image picture;
    private readonly SceneObject news, worn;
    private CustomizationItemData? item;

    private ItemSlot(PaperSlot slot, Image picture, SceneObject news, SceneObject worn)
    {
        (this.slot, this.picture, this.news, this.worn) = (slot, picture, news, worn);
        slot.Clicked += () =>
        {
            if (item is not null) Clicked?.Invoke(item);
        };
    }

    public event Action<CustomizationItemData>? Clicked;

    public static ItemSlot Build(PageMaker make, RectTransform place)
    {
        var slot = make.Paper.Slot(place, lit: true);
        slot.Object.Add<ClickSound>();
        var picture = new SceneObject("Picture", slot.Inside).Add(new Image { IsTarget = false });
        picture.Rect.Stretch();
        var news = make.Paper.Paint(slot.Inside, "New", UIBadge.Draw, "news", overhang: 0);
        news.Rect.SizeDelta = new(UIBadge.Size);
        news.Rect.Anchor(1, 1).AnchoredPosition = new(-8, -8);
        var worn = make.Paper.Paint(slot.Inside, "Worn", static (p, s) =>
        {
            var middle = Shape.P(s.X / 2, s.Y / 2);
            p.Fill(p.Ink, Shape.Disc(middle, s.X / 2));
            Icons.Flat(p, Icon.Check, middle, s.X * 0.28f, Style.Gold);
        }, "worn", overhang: 0);
        worn.Rect.SizeDelta = new(PaperControls.CornerMark);
        worn.Rect.Anchor(0, 0).AnchoredPosition = new(PaperControls.CornerMark / 2);
        return place.Object.Add(new ItemSlot(slot, picture, news.Object, worn.Object));
    }

    public void Show(CustomizationItemData item, CustomizationItemData? chosen, FullCustomization look)
    {
        this.item = item;
        picture.Sprite = Sprites.Get(item.Sprite.Replace("Items/", "Shelf/"));
        slot.Rarity = Math.Max(0, (int)item.Rarity);
        Refresh(chosen, look);
    }

    /// <summary>The player has picked something, or has more than before.</summary>
    public void Refresh(CustomizationItemData? chosen, FullCustomization look)
    {
        if (item is null) return;
        slot.IsChosen = item == chosen;
        slot.IsLocked = !item.IsOwned();
        news.SetActive(item.BaseState is { Unlocked: true, Seen: false });
        worn.SetActive(item.BaseType == look.GetWorn(item.CustomizationItemType));
    }
}
