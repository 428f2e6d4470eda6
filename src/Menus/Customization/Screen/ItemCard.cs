using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>Describes the item that is chosen in the wardrobe: its name, its rarity and, if it is locked, how to get it.</summary>
internal sealed class ItemCard : UIScript
{
    private const float Left = 28;

    private readonly Label name, rarity, way;
    private readonly SceneObject padlock;

    /// <summary>Rarity shown by the colour of the card's strip, or -1 for a neutral colour.</summary>
    private int strip;

    private ItemCard(Label name, Label rarity, Label way, SceneObject padlock) =>
        (this.name, this.rarity, this.way, this.padlock) = (name, rarity, way, padlock);

    /// <summary>Creates the card along the top edge of its parent.</summary>
    public static ItemCard Build(PageMaker make, RectTransform parent, float height)
    {
        ItemCard? card = null;
        var sheet = make.Paper.Paint(
            parent, "Card", () => card!.strip,
            static (p, s, strip) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.Round), strip >= 0 ? Rarity.Colors[strip] : p.World.Tone(3.4f), 8),
            "item card", overhang: 30);
        (sheet.Rect.AnchorMin, sheet.Rect.AnchorMax) = (new(0, 1), new(1, 1));
        (sheet.Rect.OffsetMin, sheet.Rect.OffsetMax) = (new(0, -height), default);

        var name = Line(sheet.Rect, 40, heavy: true);
        var below = new SceneObject("Below", sheet.Rect).Rect.Stretch(Left, 16, Left, height / 2);
        below.Object.Add(new HorizontalLayout { Spacing = 14, Alignment = new(0, 0.5f) });
        var rarity = Line(below, 28, heavy: true);
        var padlock = make.Paper.Icon(below, Icon.Lock);
        padlock.Rect.SizeDelta = new(34);
        var way = Line(below, 28, heavy: false);
        way.Object.Add(new LayoutElement { Yields = true });
        return card = sheet.Object.Add(new ItemCard(name, rarity, way, padlock.Object));

        Label Line(RectTransform parent, float size, bool heavy)
        {
            var label = make.Paper.Text(parent, "", size, heavy: heavy);
            label.Wraps = false;
            return label;
        }
    }

    /// <summary>Describes an item. If it is null, the card shows only the title.</summary>
    public void Show(CustomizationItemData? item, string title)
    {
        bool isLocked = item is not null && !item.IsOwned();
        strip = item is null ? -1 : (int)item.Rarity;
        name.Text = item?.GetLocalizedName() ?? title;
        rarity.Text = item is null or { Rarity: RarityType.NoType } ? "" : item.GetLocalizedKind();
        way.Text = isLocked ? GetLockedText(item!) : "";
        padlock.SetActive(isLocked);
        rarity.Object.SetActive(rarity.Text != "");

        bool hasSecondLine = rarity.Text != "" || isLocked;
        float half = Object.Rect.Height / 2;
        name.Rect.Stretch(Left, hasSecondLine ? half - 4 : 12, Left, 12);
    }

    private static string GetLockedText(CustomizationItemData item) => Localization.Get(item.LockedCode == "" ? "lbl_Locked" : item.LockedCode);
}
