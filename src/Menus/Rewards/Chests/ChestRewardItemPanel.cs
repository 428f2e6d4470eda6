using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>A cell in the list of a chest's items. Shows an item or the heading of a group.</summary>
internal sealed class ChestRewardItemPanel : UIScript
{
    /// <summary>Width and height of the cell, in canvas units.</summary>
    public const float Size = 124;

    private const float TitleSize = 23, IconSize = 64, TitleHeight = 34;

    private readonly PageMaker make;
    private readonly Parts parts;
    private readonly ChestTryOn tryOn;
    private ChestRewardItemData? item;

    /// <summary>
    /// Wide card for phrases, and its shield icon, which marks a phrase that can't drop from the chest again. Created when this cell shows
    /// a phrase for the first time.
    /// </summary>
    private (IconFace Face, SceneObject Protected)? phraseCard;

    private ChestRewardItemPanel(PageMaker make, Parts parts, ChestTryOn tryOn)
    {
        (this.make, this.parts, this.tryOn) = (make, parts, tryOn);
        parts.Slot.Clicked += Pick;
    }

    public static ChestRewardItemPanel Build(PageMaker make, RectTransform place, ChestTryOn tryOn)
    {
        var slot = make.Paper.Slot(place, lit: true);
        slot.Object.Add<ClickSound>();
        var picture = AddPicture(slot.Inside);
        picture.Rect.Stretch();
        var amount = make.Paper.Badge(slot.Inside);
        amount.Object.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, 16);
        var owned = AddMark(make, slot.Inside, Icon.Check, 0);
        var isProtected = AddMark(make, slot.Inside, Icon.Shield, 1);

        var title = new SceneObject("Title", place).Rect.Stretch();
        var icon = AddPicture(title);
        icon.Rect.SizeDelta = new(IconSize);
        icon.Rect.AnchoredPosition = new(0, TitleHeight / 2);
        var name = make.Paper.Text(title, "", TitleSize, make.World.Tone(0), align: SKTextAlign.Center);
        name.Wraps = false;
        name.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, TitleHeight / 2);
        name.Rect.SizeDelta = new(Size + 8, TitleHeight);
        return place.Object.Add(new ChestRewardItemPanel(make, new(slot, picture, amount, owned, isProtected, title.Object, icon, name), tryOn));

        static Image AddPicture(RectTransform parent) => new SceneObject("Picture", parent).Add(new Image { IsPointerTarget = false });
    }

    /// <summary>Shows an item in this cell.</summary>
    /// <param name="item">The item to show.</param>
    /// <param name="isProtected">Whether the item can't drop from the chest again once the player owns it.</param>
    public void Show(ChestRewardItemData item, bool isProtected)
    {
        this.item = item;
        bool isPhrase = item.CustomizeType == CustomizeItemType.Phrase;
        ShowOnly(isPhrase ? null : parts.Slot.Object);
        if (isPhrase) ShowPhrase(item.GetItemData(), isProtected);
        else ShowItem(item, isProtected);
        Refresh();
    }

    /// <summary>Shows the heading of an item group in this cell.</summary>
    public void Show(RewardGroup group)
    {
        item = null;
        ShowOnly(parts.Title);
        parts.Icon.Sprite = Sprites.Get(SettingsProvider.GetGenericCustomizationSettings().CustomizationIcons[group.Customization[0]]);
        parts.Name.Text = Localization.Get(group.LocalizationID);
    }

    public void Clear()
    {
        item = null;
        ShowOnly(null);
    }

    /// <summary>Updates the cell's highlight after the player has selected or deselected items.</summary>
    public void Refresh()
    {
        parts.Slot.IsChosen = item is not null && tryOn.Contains(item);
        if (item is { CustomizeType: CustomizeItemType.Phrase })
            phraseCard?.Face.Refresh(item.GetItemData(), parts.Slot.IsChosen, item.GetItemData().IsOwned());
    }

    private static SceneObject AddMark(PageMaker make, RectTransform parent, Icon icon, int corner)
    {
        var mark = make.Paper.Paint(
            parent, $"{icon}", (p, s) => CardParts.IconDisc(p, Shape.P(s.X / 2, s.Y / 2), s.X / 2, icon, p.World.Tone(0)), ("chest mark", icon), overhang: 0);
        mark.Rect.SizeDelta = new(PaperControls.CornerMarkSize);
        mark.Rect.Anchor(corner, 0).AnchoredPosition = new(PaperControls.CornerMarkSize / 2 * (1 - 2 * corner), PaperControls.CornerMarkSize / 2);
        return mark.Object;
    }

    private void Pick()
    {
        if (item is not null) tryOn.Toggle(item);
    }

    private void ShowItem(ChestRewardItemData item, bool isProtected)
    {
        bool isDust = item.CustomizeType == CustomizeItemType.Dust;
        bool isOwned = !isDust && item.GetItemData().IsOwned();
        parts.Picture.Sprite = Sprites.Get(item.Sprite.Replace("Items/", "Shelf/"));
        parts.Picture.Rect.LocalScale = new(SettingsProvider.GetChestMainSettings().GetItemIconSize(item.CustomizeType));
        parts.Slot.Rarity = (int)item.RarityType;
        parts.Slot.HasWideLight = item.CustomizeType == CustomizeItemType.Beard;
        parts.Amount.Text = isDust ? NumberFormatHelper.Format(item.ItemType) : "";
        parts.Owned.SetActive(isOwned);
        parts.Protected.SetActive(isOwned && isProtected);
    }

    /// <summary>Shows a phrase as text on a card that is two cells wide.</summary>
    private void ShowPhrase(CustomizationItemData data, bool isProtected)
    {
        var (face, shield) = phraseCard ??= AddPhraseCard();
        face.Button.Object.SetActive(true);
        face.Show(data);
        shield.SetActive(isProtected && data.IsOwned());
    }

    private (IconFace Face, SceneObject Protected) AddPhraseCard()
    {
        var place = new SceneObject("Phrase", Object.Rect).Rect.Stretch(right: -Size - ChestItemsUIPanel.ColumnGap);
        var face = PhraseFace.BuildPrize(make, place);
        face.Button.Clicked += Pick;
        var shield = AddMark(make, face.Button.Rect, Icon.Shield, 1);
        shield.Rect.AnchoredPosition = new(-26, 60);
        return (face, shield);
    }

    /// <summary>Shows either the item slot or the group heading, and hides everything else.</summary>
    /// <param name="visible">The object to show, or null to hide both.</param>
    private void ShowOnly(SceneObject? visible)
    {
        foreach (var candidate in new[] { parts.Slot.Object, parts.Title }) candidate.SetActive(candidate == visible);
        phraseCard?.Face.Button.Object.SetActive(false);
    }

    private sealed record Parts(
        PaperSlot Slot, Image Picture, PaperBadge Amount, SceneObject Owned, SceneObject Protected, SceneObject Title, Image Icon, Label Name);
}
