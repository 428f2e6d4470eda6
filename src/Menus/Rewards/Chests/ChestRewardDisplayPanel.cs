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
/// The chosen chest in its light. On it stands the archer with what was picked out of it, or a flag with the sticker, or what is no thing to wear. Above it stands
/// what that is.
/// </summary>
internal sealed class ChestRewardDisplayPanel : UIScript, IDraggable
{
    /// <summary>Of the chest, on a page of the usual width: half its own width, how much room it has, and how high its foot stands.</summary>
    private const float Radius = 186, Room = 664, Foot = 80;

    private const float Head = 74, FlagUnit = Style.Unit * 1.5f, LampHeight = 600, LampSize = 0.9f, Floor = 920, ThingSize = 210, Crest = 0.5f;
    private const float CardTop = 138, CardWidth = 520, CardHeight = 108, CardInset = 28;

    /// <summary>That of the background, which is older.</summary>
    private const int ChestOrder = -10;

    /// <summary>For each unit that he is dragged.</summary>
    private const float TurnDegrees = -0.5f, TurnSeconds = 0.2f;

    private readonly Parts parts;
    private readonly ChestTryOn tried;
    private readonly float listWidth;
    private ChestType chest = ChestType.Chest1;
    private CustomizationItemData? shown;
    private (int Rarity, float X) lit = (-1, 0);
    private float shownSince;

    private ChestRewardDisplayPanel(Parts parts, ChestTryOn tried, float listWidth)
    {
        (this.parts, this.tried, this.listWidth) = (parts, tried, listWidth);
        parts.Thing.Drawer = DrawThing;
    }

    private int ChestRarity => GamePictures.RarityOf(chest);

    /// <param name="listWidth">What the list takes away from the page at the right.</param>
    public static ChestRewardDisplayPanel Build(PageMaker make, RectTransform page, ChestTryOn tried, float listWidth)
    {
        ChestRewardDisplayPanel? panel = null;
        var place = new SceneObject("Display", page).Rect.Stretch();
        place.Object.Add<HitArea>();
        var chest = make.Paper.Paint(place, "Chest", () => panel!.ChestRarity, static (p, s, rarity) => Chest.Draw(p, P(s.X / 2, s.Y), s.X / 2, rarity), "shown chest");
        // Behind the archer, so that no horn or ray covers him.
        chest.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = ChestOrder });
        var thing = new SceneObject("Thing", place).Add(new Sketch { Drawer = static (_, _) => { } });

        var card = make.Paper.Paint(
            place, "Card", () => panel!.ItemRarity, static (p, s, rarity) => CardParts.Card(p, Box(0, 0, s.X, s.Y, Style.Round), Rarity.Colors[rarity], Style.Strip), "chest item", overhang: 30);
        var name = AddLine(32, CardHeight / 2 - 4, 10);
        var rarity = AddLine(26, 12, CardHeight / 2);
        return panel = place.Object.Add(new ChestRewardDisplayPanel(new(page, chest, thing, card.Rect, name, rarity), tried, listWidth));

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
        Place();
    }

    public void OnDrag(PointerEvent pointer) => ArcherMenuModel.I.Rotate(TurnDegrees * pointer.CanvasDelta.X);

    public void OnEndDrag(PointerEvent pointer) => ArcherMenuModel.I.EndRotation(TurnSeconds);

    protected override void OnEnabled()
    {
        tried.Changed += ShowTried;
        ProfileManager.CustomizationChanged += ShowTried;       // he has just been dressed as the player
        parts.Page.SizeChanged += Place;
        ShowTried();
    }

    protected override void OnDisabled()
    {
        tried.Changed -= ShowTried;
        ProfileManager.CustomizationChanged -= ShowTried;
        parts.Page.SizeChanged -= Place;
    }

    private int ItemRarity => Math.Max(0, (int)(shown?.Rarity ?? RarityType.Normal));

    private void ShowTried()
    {
        var items = tried.Items.Select(static item => item.GetItemData()).ToArray();
        shown = items.FirstOrDefault();
        shownSince = Time.Now;
        parts.Card.Object.SetActive(shown is not null);
        if (shown is not null)
        {
            (parts.Name.Text, parts.Rarity.Text) = shown is DustItemData
                ? (Localization.Get("resName_Dust"), Localization.Get($"lbl_{(RarityType)ItemRarity}")) : (shown.GetLocalizedName(), shown.GetLocalizedKind());
        }
        var look = new FullCustomization();
        foreach (var item in items.Where(static item => IsWorn(item.CustomizationItemType))) look.SetupByCustomizeType(item.CustomizationItemType, item.BaseType);
        ArcherMenuModel.I.Wear(look);
        if (shown is StickerData sticker) ArcherMenuModel.I.ShowFlag(FlagPicture.WithSticker(sticker.Type));
        Place();
    }

    private static bool IsWorn(CustomizeItemType kind) => kind is CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard or CustomizeItemType.Bow;

    /// <summary>In the middle of what the list leaves free, and smaller where that is little.</summary>
    private void Place()
    {
        var size = parts.Page.Size;
        float scale = PaperBackground.ScaleIn(size), room = size.X - listWidth, r = MathF.Min(Radius * scale, room / Room * Radius), x = room / 2;
        parts.Chest.Overhang = r * Crest;
        parts.Chest.Rect.Pivot = parts.Thing.Rect.Pivot = new(0.5f, 0);
        parts.Chest.Rect.Anchor(0, 0).AnchoredPosition = new(x, Foot * scale);
        parts.Chest.Rect.SizeDelta = new(2 * r);
        float lid = Chest.LidTop(ChestRarity) * r, thing = ThingSize * r / Radius;
        parts.Thing.Rect.Anchor(0, 0).AnchoredPosition = new(x, Foot * scale + lid + thing * 0.3f);
        parts.Thing.Rect.SizeDelta = new(thing);
        parts.Card.Place(Style.Side, CardTop, MathF.Min(CardWidth, room - Style.Side - 2 * ChestBaseUIPanel.Shift), CardHeight);

        // The archer and the light are measured on the drawing behind the page.
        var top = P(Style.W / 2 + (x - size.X / 2) / scale, Style.H - Foot - lid / scale + 4);
        float part = r / scale / Radius;
        var kind = shown?.CustomizationItemType;
        ArcherMenuModel.I.StandAt(new(
            "Chest", top, kind is null || IsWorn(kind.Value) ? Head * part : 0, top + P(Flag.Length * FlagUnit * part / 2, 0), kind == CustomizeItemType.Sticker ? FlagUnit * part : 0, "hero"));
        if (lit == (ChestRarity, top.X)) return;
        lit = (ChestRarity, top.X);
        var (rarity, lamp) = lit;
        UIBackground.I.SetVault(p => Vault.Draw(p, P(lamp, LampHeight), LampSize * OpeningRoom.SpreadIn(p.Width), rarity, 1, Floor));
    }

    /// <summary>A mood plays itself once; phrases and dust are pictures.</summary>
    private void DrawThing(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Castle);
        canvas.Scale(size.X / ThingSize);
        const float half = ThingSize / 2;
        switch (shown)
        {
            case EmojiData when Items.Emoji.FirstOrDefault(emoji => emoji.Name == shown.Name) is { } emoji:
                float age = Time.Now - shownSince;
                emoji.Draw(paper, P(half, half), half, age < emoji.Length ? age : 0, Team.You);
                break;
            case PhraseData:
                Bubble.Alone(paper, P(half, ThingSize), parts.Name.Text, Team.You);
                break;
            case DustItemData:
                Sprites.Get(shown.Sprite)?.Draw(canvas, SKRect.Create(ThingSize, ThingSize));
                break;
        }
    }

    private sealed record Parts(RectTransform Page, Painting Chest, Sketch Thing, RectTransform Card, Label Name, Label Rarity);
}
