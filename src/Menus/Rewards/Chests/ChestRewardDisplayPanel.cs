using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// The left side of the chests page. Shows the selected chest and, on top of it, a preview of the selected items: the archer wearing them,
/// a flag with a sticker, or an image.
/// </summary>
internal sealed class ChestRewardDisplayPanel : UIScript, IDraggable
{
    /// <summary>Half the width of the chest at full size, in units of the 1920 × 1080 background.</summary>
    private const float ChestHalfWidth = 186;

    /// <summary>
    /// Width needed beside the chest list to show the chest at full size, in canvas units. The chest shrinks if there is less.
    /// </summary>
    private const float FullSizeWidth = 664;

    /// <summary>Distance from the bottom of the page to the bottom of the chest, in units of the 1920 × 1080 background.</summary>
    private const float ChestBottom = 80;

    /// <summary>Size of the previewed archer, given as the height of the head in units of the 1920 × 1080 background.</summary>
    private const float HeadHeight = 74;

    /// <summary>Scale of the previewed flag: length of a world unit, in units of the 1920 × 1080 background.</summary>
    private const float FlagUnit = Style.WorldUnit * 1.5f;

    /// <summary>
    /// Vertical positions of the light behind the chest and of the floor, measured from the top of the 1920 × 1080 background.
    /// </summary>
    private const float LampY = 600, FloorY = 920;

    /// <summary>
    /// Scale of the light behind the chest in a 16:9 window, as passed to <see cref="Vault.Draw"/>. Wider windows enlarge the light.
    /// </summary>
    private const float LampSize = 0.9f;

    /// <summary>Width and height of the preview image for items that can't be worn, in units of the 1920 × 1080 background.</summary>
    private const float ItemPictureSize = 210;

    /// <summary>How far the chest's decorations extend beyond the bounds of its image, as a fraction of half the chest's width.</summary>
    private const float DecorationOverhang = 0.5f;

    private const float CardTop = 138, CardWidth = 520, CardHeight = 108, CardInset = 28;

    /// <summary>
    /// Sorting order of the chest's canvas. The background has the same order but was created earlier, so the chest is drawn on top of it.
    /// </summary>
    private const int ChestOrder = -10;

    /// <summary>Rotation of the archer per canvas unit dragged, in degrees.</summary>
    private const float DegreesPerUnit = -0.5f;

    /// <summary>How long the archer, a flat paper figure, takes to turn parallel to the screen after a drag, in seconds.</summary>
    private const float TurnSeconds = 0.2f;

    private readonly Parts parts;
    private readonly ChestTryOn tryOn;
    private readonly float listWidth;
    private ChestType chest = ChestType.Chest1;

    /// <summary>The most recently selected item, whose name is shown on the card, or null if no item is selected.</summary>
    private CustomizationItemData? shownItem;

    /// <summary>When the preview last changed, as a value of <see cref="Time.Now"/>. Emoji animations start at this time.</summary>
    private float previewStartTime;

    /// <summary>
    /// Rarity of the light in the current background, and its x coordinate in units of the 1920 × 1080 background. The rarity is -1 until a
    /// light has been drawn.
    /// </summary>
    private (int Rarity, float X) currentLight = (-1, 0);

    private ChestRewardDisplayPanel(Parts parts, ChestTryOn tryOn, float listWidth)
    {
        (this.parts, this.tryOn, this.listWidth) = (parts, tryOn, listWidth);
        parts.ItemPicture.Drawer = DrawItem;
    }

    private int ChestRarity => GamePictures.RarityOf(chest);

    /// <summary>
    /// Creates the display on the left side of a page. <paramref name="listWidth"/> is the width of the chest list on the right, in canvas
    /// units.
    /// </summary>
    public static ChestRewardDisplayPanel Build(PageMaker make, RectTransform page, ChestTryOn tryOn, float listWidth)
    {
        ChestRewardDisplayPanel? panel = null;
        var place = new SceneObject("Display", page).Rect.Stretch();
        place.Object.Add<HitArea>();

        var chest = make.Paper.Paint(
            place, "Chest", () => panel!.ChestRarity, static (p, s, rarity) => Chest.Draw(p, P(s.X / 2, s.Y), s.X / 2, rarity), "shown chest");
        // Drawn behind the archer, so that the chest's horns and rays don't cover the archer.
        chest.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = ChestOrder });
        var itemPicture = new SceneObject("Thing", place).Add(new Sketch { Drawer = static (_, _) => { } });

        var card = make.Paper.Paint(
            place, "Card", () => panel!.ItemRarity, static (p, s, rarity) =>
                CardParts.Card(p, Box(0, 0, s.X, s.Y, Style.CornerRadius), Rarity.Colors[rarity], Style.StripHeight),
            "chest item", overhang: 30);
        var name = AddLine(32, CardHeight / 2 - 4, 10);
        var rarity = AddLine(26, 12, CardHeight / 2);
        return panel = place.Object.Add(new ChestRewardDisplayPanel(new(page, chest, itemPicture, card.Rect, name, rarity), tryOn, listWidth));

        Label AddLine(float size, float bottom, float top)
        {
            var label = make.Paper.Text(card.Rect, "", size, heavy: top < bottom);
            label.Wraps = false;
            label.Rect.Stretch(CardInset, bottom, CardInset, top);
            return label;
        }
    }

    public void ShowChest(ChestSettings chest)
    {
        this.chest = chest.Type;
        ArrangeContents();
    }

    public void OnDrag(PointerEvent pointer) => ArcherMenuModel.I.Rotate(DegreesPerUnit * pointer.CanvasDelta.X);

    public void OnEndDrag(PointerEvent pointer) => ArcherMenuModel.I.EndRotation(TurnSeconds);

    protected override void OnEnabled()
    {
        tryOn.Changed += ShowPreview;
        ProfileManager.CustomizationChanged += ShowPreview;  // this dresses the archer in the player's own outfit again
        parts.Page.SizeChanged += ArrangeContents;
        ShowPreview();
    }

    protected override void OnDisabled()
    {
        tryOn.Changed -= ShowPreview;
        ProfileManager.CustomizationChanged -= ShowPreview;
        parts.Page.SizeChanged -= ArrangeContents;
    }

    private int ItemRarity => Math.Max(0, (int)(shownItem?.Rarity ?? RarityType.Normal));

    private void ShowPreview()
    {
        var items = tryOn.Items.Select(static item => item.GetItemData()).ToArray();
        shownItem = items.FirstOrDefault();
        previewStartTime = Time.Now;
        parts.Card.Object.SetActive(shownItem is not null);

        if (shownItem is DustItemData)
        {
            parts.Name.Text = Localization.Get("resName_Dust");
            parts.Rarity.Text = Localization.Get($"lbl_{(RarityType)ItemRarity}");
        }
        else if (shownItem is not null)
        {
            parts.Name.Text = shownItem.GetLocalizedName();
            parts.Rarity.Text = shownItem.GetLocalizedKind();
        }

        var look = new FullCustomization();
        foreach (var item in items.Where(static item => IsWorn(item.CustomizationItemType)))
            look.SetupByCustomizeType(item.CustomizationItemType, item.BaseType);
        ArcherMenuModel.I.Wear(look);
        if (shownItem is StickerData sticker) ArcherMenuModel.I.ShowFlag(FlagPicture.WithSticker(sticker.Type));
        ArrangeContents();
    }

    private static bool IsWorn(CustomizeItemType kind) =>
        kind is CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard or CustomizeItemType.Bow;

    /// <summary>
    /// Arranges the chest, the preview and the card in the space beside the list. The chest and the preview shrink to fit.
    /// </summary>
    private void ArrangeContents()
    {
        var size = parts.Page.Size;
        float scale = PaperBackground.GetScale(size);
        float freeWidth = size.X - listWidth;
        float r = MathF.Min(ChestHalfWidth * scale, freeWidth / FullSizeWidth * ChestHalfWidth);
        float x = freeWidth / 2;

        parts.Chest.Overhang = r * DecorationOverhang;
        parts.Chest.Rect.Pivot = parts.ItemPicture.Rect.Pivot = new(0.5f, 0);
        parts.Chest.Rect.Anchor(0, 0).AnchoredPosition = new(x, ChestBottom * scale);
        parts.Chest.Rect.SizeDelta = new(2 * r);
        float lid = Chest.GetLidTop(ChestRarity) * r;
        float itemSize = ItemPictureSize * r / ChestHalfWidth;
        parts.ItemPicture.Rect.Anchor(0, 0).AnchoredPosition = new(x, ChestBottom * scale + lid + itemSize * 0.3f);
        parts.ItemPicture.Rect.SizeDelta = new(itemSize);
        parts.Card.Place(Style.SideMargin, CardTop, MathF.Min(CardWidth, freeWidth - Style.SideMargin - 2 * ChestBaseUIPanel.SelectedOffset), CardHeight);

        // The archer and the light are positioned in units of the background drawing.
        var top = P(Style.W / 2 + (x - size.X / 2) / scale, Style.H - ChestBottom - lid / scale + 4);
        float chestScale = r / scale / ChestHalfWidth;
        var kind = shownItem?.CustomizationItemType;
        bool hasArcher = kind is null || IsWorn(kind.Value);
        ArcherMenuModel.I.StandAt(new(
            Name: "Chest",
            Feet: top,
            HeadHeight: hasArcher ? HeadHeight * chestScale : 0,
            FlagPosition: top + P(Flag.ClothWidth * FlagUnit * chestScale / 2, 0),
            FlagUnit: kind == CustomizeItemType.Sticker ? FlagUnit * chestScale : 0,
            Stance: "hero"));
        if (currentLight == (ChestRarity, top.X)) return;

        currentLight = (ChestRarity, top.X);
        var (rarity, lamp) = currentLight;
        UIBackground.I.SetChestPainter(p => Vault.Draw(p, P(lamp, LampY), LampSize * OpeningRoom.GetLightScale(p.Width), rarity, 1, FloorY));
    }

    /// <summary>Draws the preview of an item that can't be worn: an emoji, which is animated once, a phrase, or dust.</summary>
    private void DrawItem(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Castle);
        canvas.Scale(size.X / ItemPictureSize);
        const float half = ItemPictureSize / 2;

        switch (shownItem)
        {
            case EmojiData when Items.Emoji.FirstOrDefault(emoji => emoji.Name == shownItem.Name) is { } emoji:
                emoji.Draw(paper, P(half, half), half, emoji.GetTimeOfSingleLoop(Time.Now - previewStartTime), Team.You);
                break;
            case PhraseData:
                Bubble.DrawCentredPhrase(paper, P(half, ItemPictureSize), parts.Name.Text, Team.You);
                break;
            case DustItemData:
                Sprites.Get(shownItem.Sprite)?.Draw(canvas, SKRect.Create(ItemPictureSize, ItemPictureSize));
                break;
        }
    }

    private sealed record Parts(RectTransform Page, Painting Chest, Sketch ItemPicture, RectTransform Card, Label Name, Label Rarity);
}
