using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>Card that describes the selected item in the wardrobe: its name, its rarity and, if it is locked, how to get it.</summary>
internal sealed class ItemCard : UIScript
{
    private const float Left = 28;

    private readonly Label nameLabel, rarityLabel, lockedLabel;
    private readonly SceneObject padlock;

    /// <summary>Rarity that sets the colour of the strip below the card, or -1 for a neutral colour.</summary>
    private int stripRarity;

    private ItemCard(Label nameLabel, Label rarityLabel, Label lockedLabel, SceneObject padlock) =>
        (this.nameLabel, this.rarityLabel, this.lockedLabel, this.padlock) = (nameLabel, rarityLabel, lockedLabel, padlock);

    /// <summary>Creates the card along the top edge of its parent.</summary>
    public static ItemCard Build(PageMaker make, RectTransform parent, float height)
    {
        ItemCard? card = null;
        var sheet = make.Paper.Paint(
            parent, "Card", () => card!.stripRarity,
            static (p, s, stripRarity) =>
                CardParts.Card(
                    p, Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius),
                    stripRarity >= 0 ? Rarity.Colors[stripRarity] : p.World.Tone(3.4f),
                    8),
            "item card", overhang: 30);
        (sheet.Rect.AnchorMin, sheet.Rect.AnchorMax) = (new(0, 1), new(1, 1));
        (sheet.Rect.OffsetMin, sheet.Rect.OffsetMax) = (new(0, -height), default);

        var nameLabel = AddLine(sheet.Rect, 40, heavy: true);
        var below = new SceneObject("Below", sheet.Rect).Rect.Stretch(Left, 16, Left, height / 2);
        below.Object.Add(new HorizontalLayout { Spacing = 14, Alignment = new(0, 0.5f) });
        var rarityLabel = AddLine(below, 28, heavy: true);
        var padlock = make.Paper.Icon(below, Icon.Lock);
        padlock.Rect.SizeDelta = new(34);
        var lockedLabel = AddLine(below, 28, heavy: false);
        lockedLabel.Object.Add(new LayoutElement { CanShrink = true });
        return card = sheet.Object.Add(new ItemCard(nameLabel, rarityLabel, lockedLabel, padlock.Object));

        Label AddLine(RectTransform parent, float size, bool heavy)
        {
            var label = make.Paper.Text(parent, "", size, heavy: heavy);
            label.Wraps = false;
            return label;
        }
    }

    /// <summary>Shows an item's name and details, or only the given title if the item is null.</summary>
    public void Show(CustomizationItemData? item, string title)
    {
        bool isLocked = item is not null && !item.IsOwned();
        stripRarity = item is null ? -1 : (int)item.Rarity;
        nameLabel.Text = item?.GetLocalizedName() ?? title;
        rarityLabel.Text = item is null or { Rarity: RarityType.NoType } ? "" : item.GetLocalizedKind();
        lockedLabel.Text = isLocked ? GetLockedText(item!) : "";
        padlock.SetActive(isLocked);
        rarityLabel.Object.SetActive(rarityLabel.Text != "");

        bool hasSecondLine = rarityLabel.Text != "" || isLocked;
        float half = Object.Rect.Height / 2;
        nameLabel.Rect.Stretch(Left, hasSecondLine ? half - 4 : 12, Left, 12);
    }

    private static string GetLockedText(CustomizationItemData item) => Localization.Get(item.LockedCode == "" ? "lbl_Locked" : item.LockedCode);
}
