using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>One thing that can be in a chest, or the head of a group of them. It lies on a shelf like that of the wardrobe, in the light of its rarity.</summary>
internal sealed class ChestRewardItemPanel : UIScript
{
    public const float Size = 124;

    private const float TitleSize = 23, IconSize = 64, TitleHeight = 34;

    private readonly Parts parts;
    private ChestRewardItemData? item;

    private ChestRewardItemPanel(Parts parts, ChestTryOn tried)
    {
        this.parts = parts;
        parts.Slot.Clicked += () =>
        {
            if (item is not null) tried.Toggle(item);
        };
    }

    public static ChestRewardItemPanel Build(PageMaker make, RectTransform place, ChestTryOn tried)
    {
        var slot = make.Paper.Slot(place, lit: true);
        slot.Object.Add<ClickSound>();
        var picture = AddPicture(slot.Inside);
        picture.Rect.Stretch();
        var amount = make.Paper.Badge(slot.Inside);
        amount.Object.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, 16);
        var owned = AddMark(Icon.Check, 0);
        var isProtected = AddMark(Icon.Shield, 1);

        var title = new SceneObject("Title", place).Rect.Stretch();
        var icon = AddPicture(title);
        icon.Rect.SizeDelta = new(IconSize);
        icon.Rect.AnchoredPosition = new(0, TitleHeight / 2);
        var name = make.Paper.Text(title, "", TitleSize, make.World.Tone(0), align: SKTextAlign.Center);
        name.Wraps = false;
        name.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, TitleHeight / 2);
        name.Rect.SizeDelta = new(Size + 8, TitleHeight);
        return place.Object.Add(new ChestRewardItemPanel(new(slot, picture, amount, owned, isProtected, title.Object, icon, name), tried));

        static Image AddPicture(RectTransform parent) => new SceneObject("Picture", parent).Add(new Image { IsTarget = false });

        SceneObject AddMark(Icon icon, int corner)
        {
            var mark = make.Paper.Paint(slot.Inside, $"{icon}", (p, s) =>
            {
                var middle = Shape.P(s.X / 2, s.Y / 2);
                p.Fill(p.Ink, Shape.Disc(middle, s.X / 2));
                Icons.Flat(p, icon, middle, s.X * 0.28f, p.World.Tone(0));
            }, ("chest mark", icon), overhang: 0);
            mark.Rect.SizeDelta = new(PaperControls.CornerMark);
            mark.Rect.Anchor(corner, 0).AnchoredPosition = new(PaperControls.CornerMark / 2 * (1 - 2 * corner), PaperControls.CornerMark / 2);
            return mark.Object;
        }
    }

    /// <param name="isProtected">Whoever has it doesn't get it again, as long as there is something else.</param>
    public void Show(ChestRewardItemData item, bool isProtected, ChestTryOn tried)
    {
        this.item = item;
        Show(isTitle: false);
        bool isDust = item.CustomizeType == CustomizeItemType.Dust, isOwned = !isDust && item.GetItemData().IsOwned();
        parts.Picture.Sprite = Sprites.Get(item.Sprite.Replace("Items/", "Shelf/"));
        parts.Picture.Rect.LocalScale = new(SettingsProvider.GetChestMainSettings().GetItemIconSize(item.CustomizeType));
        parts.Slot.Rarity = (int)item.RarityType;
        parts.Amount.Text = isDust ? NumberFormatHelper.Format(item.ItemType) : "";
        parts.Owned.SetActive(isOwned);
        parts.Protected.SetActive(isOwned && isProtected);
        Refresh(tried);
    }

    /// <summary>The head of a group.</summary>
    public void Show(RewardGroup group)
    {
        item = null;
        Show(isTitle: true);
        parts.Icon.Sprite = Sprites.Get(SettingsProvider.GetGenericCustomizationSettings().CustomizationIcons[group.Customization[0]]);
        parts.Name.Text = Localization.Get(group.LocalizationID);
    }

    /// <summary>Nothing lies here.</summary>
    public void Clear()
    {
        item = null;
        parts.Slot.Object.SetActive(false);
        parts.Title.SetActive(false);
    }

    /// <summary>The player has picked something.</summary>
    public void Refresh(ChestTryOn tried) => parts.Slot.IsChosen = item is not null && tried.Contains(item);

    private void Show(bool isTitle)
    {
        parts.Slot.Object.SetActive(!isTitle);
        parts.Title.SetActive(isTitle);
    }

    private sealed record Parts(PaperSlot Slot, Image Picture, PaperBadge Amount, SceneObject Owned, SceneObject Protected, SceneObject Title, Image Icon, Label Name);
}
