using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>One thing on the shelf of the wardrobe.</summary>
internal sealed class ItemSlot : UIScript
{
    /// <summary>Marks lie in the lower left corner: all heads look to the right.</summary>
    private const float MarkSize = 36;

    private const byte LockedShade = 120;

    private readonly PaperSlot slot;
    private readonly Image picture;
    private readonly SceneObject news, worn, locked;
    private CustomizationItemData? item;

    private ItemSlot(PaperSlot slot, Image picture, SceneObject news, SceneObject worn, SceneObject locked)
    {
        (this.slot, this.picture, this.news, this.worn, this.locked) = (slot, picture, news, worn, locked);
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
        picture.Rect.Stretch(4, 4, 4, 4);
        // The padlock of slots would hide what the player is to wish for.
        var locked = make.Paper.Paint(slot.Inside, "Locked", static (p, s) =>
        {
            p.Fill(p.World.Tone(6.6f).WithAlpha(LockedShade), Shape.Box(0, 0, s.X, s.Y, 12));
            var corner = Shape.P(MarkSize / 2, s.Y - MarkSize / 2);
            p.Fill(p.Ink, Shape.Disc(corner, MarkSize / 2));
            Icons.Draw(p, Icon.Lock, corner, MarkSize * 0.3f);
        }, "locked", overhang: 0);
        locked.Rect.Stretch();
        var news = make.Paper.Paint(slot.Inside, "New", ItemTab.DrawNews, "news", overhang: 0);
        news.Rect.SizeDelta = new(ItemTab.NewsSize);
        news.Rect.Anchor(1, 1).AnchoredPosition = new(-8, -8);
        var worn = make.Paper.Paint(slot.Inside, "Worn", static (p, s) =>
        {
            var middle = Shape.P(s.X / 2, s.Y / 2);
            p.Fill(p.Ink, Shape.Disc(middle, s.X / 2));
            Icons.Flat(p, Icon.Check, middle, s.X * 0.28f, Style.Gold);
        }, "worn", overhang: 0);
        worn.Rect.SizeDelta = new(MarkSize);
        worn.Rect.Anchor(0, 0).AnchoredPosition = new(MarkSize / 2);
        return place.Object.Add(new ItemSlot(slot, picture, news.Object, worn.Object, locked.Object));
    }

    public void Show(CustomizationItemData item, CustomizationItemData? chosen, FullCustomization look)
    {
        this.item = item;
        picture.Sprite = Sprites.Get(item.Sprite);
        slot.Rarity = Math.Max(0, (int)item.Rarity);
        Refresh(chosen, look);
    }

    /// <summary>The player has picked something, or has more than before.</summary>
    public void Refresh(CustomizationItemData? chosen, FullCustomization look)
    {
        if (item is null) return;
        slot.IsChosen = item == chosen;
        locked.SetActive(!item.IsOwned());
        news.SetActive(item.BaseState is { Unlocked: true, Seen: false });
        worn.SetActive(item.BaseType == look.GetWorn(item.CustomizationItemType));
    }
}
