using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Shop;

/// <summary>
/// Card for a <see cref="ShopLot"/> (an item or bundle in the shop), with the price at the bottom. Clicking the card buys the lot. The
/// layout adapts to any card size.
/// </summary>
internal sealed class ShopLotUI : UIScript
{
    private const float Side = 12, TextSize = 28, MinNameSize = 20;
    private const float BarHeight = 16, BarSide = 20, BarBottom = 16;

    /// <summary>Vertical gap between the progress bar and the item name above it, in canvas units.</summary>
    private const float BarNameGap = 4;

    /// <summary>Opacity of the price if the player can't afford it.</summary>
    private const float DimmedPriceAlpha = 0.6f;

    /// <summary>Minimum distance between <see cref="VisibleCenter"/> and the edges of the window, in canvas units.</summary>
    private const float EdgeMargin = 80;

    private readonly Parts parts;
    private LotFace? face;

    private ShopLotUI(Parts parts)
    {
        this.parts = parts;
        parts.Button.Clicked += TryToBuy;
    }

    public ShopLot? Lot { get; private set; }

    public Button Button => parts.Button;

    /// <summary>Whether the card is highlighted in gold as a recommendation.</summary>
    public bool IsGold => face?.IsGold == true;

    /// <summary>
    /// Centre of the card in canvas world space, or the nearest point in the window if the card has scrolled out of view. Bought resources
    /// fly from here to their counters.
    /// </summary>
    public Vector3 VisibleCenter
    {
        get
        {
            var margin = new Vector2(EdgeMargin * Canvas.PixelsPerUnit);
            return Canvas.ToWorld(Vector2.Clamp(Canvas.CenterOf(Object.Rect), margin, Stage.Screen.Size - margin));
        }
    }

    /// <summary>Creates an empty card. Call <see cref="Show(ShopLot)"/> to fill it.</summary>
    public static ShopLotUI Build(PageMaker make, RectTransform parent)
    {
        ShopLotUI? lot = null;
        var button = new Button();
        var card = make.Paper.Paint(
            parent, "Lot", () => (button.State, IsGold: lot!.IsGold, IsFaint: lot.face?.IsFaint == true, IsSold: lot.face?.IsSold == true),
            static (p, s, now) => StallParts.Card(p, s.X, s.Y, now.State, now.IsGold, now.IsFaint, now.IsSold), "lot", overhang: 20);
        card.IsPointerTarget = true;

        card.Object.Add(button);
        card.Object.Add<ClickSound>();
        var window = make.Paper.Paint(card.Rect, "Window", () => (lot!.face?.Shown, lot.face?.IsFaint == true, lot.face?.IsSold == true), static (p, s, now) =>
        {
            if (now is ({ Prize: var prize }, var isFaint, var isSold))
                StallParts.Window(p, s.X, s.Y, prize, isFaint, isSold);
        }, "lot window", overhang: 24);
        var name = make.Paper.Text(card.Rect, "", TextSize, align: SKTextAlign.Center);
        name.HasEvenLines = true;
        name.MinFontSize = MinNameSize;
        var bar = make.Paper.Bar(card.Rect);
        StretchAlongBottom((RectTransform)bar.Transform.Parent!, BarSide, StallParts.TagHeight + BarBottom, BarHeight);

        var tag = new SceneObject("Price", card.Rect).Rect;
        StretchAlongBottom(tag, Side, 0, StallParts.TagHeight);
        tag.Object.Add(new HorizontalLayout { Spacing = TextSize * 0.28f, Alignment = new(0.5f) });
        var currencyIcon = make.Paper.Paint(
            tag, "Currency", () => (lot!.face?.Currency, lot.IsGold), static (p, s, now) => DrawCurrency(p, s.X / 2, now.Currency, now.IsGold),
            "lot currency", overhang: 4);
        currencyIcon.Rect.SizeDelta = new(TextSize);
        var price = make.Paper.Text(tag, "", TextSize, align: SKTextAlign.Center);
        price.Wraps = false;
        price.Object.Add(new LayoutElement { CanShrink = true });
        var advert = WatchRewardedVideoBlock.AddTo(make, button);
        return lot = card.Object.Add(new ShopLotUI(new(make.World, button, window.Rect, name, bar, currencyIcon, price, advert)));
    }

    /// <summary>Displays a lot on the card, with its default appearance.</summary>
    public void Show(ShopLot lot) => Show(lot, LotFace.Of(lot));

    /// <summary>Displays a lot on the card, with a custom appearance.</summary>
    /// <param name="lot">Lot to buy when the card is clicked.</param>
    /// <param name="face">Everything that the card displays. Usually a modified result of <see cref="LotFace.Of"/>.</param>
    public void Show(ShopLot lot, LotFace face)
    {
        Lot = lot;
        this.face = face;
        bool hasBar = face.Progress is not null && !face.IsSold;
        var fadedInk = parts.World.Ink.WithAlpha(175);

        float windowBottom = StallParts.TagHeight + (hasBar ? StallParts.NameAndBarHeight : StallParts.NameHeight);
        parts.Window.Stretch(Side, windowBottom, Side, Side);
        float nameBottom = StallParts.TagHeight + (hasBar ? BarBottom + BarHeight + BarNameGap : 0);
        StretchAlongBottom(parts.Name.Rect, Side, nameBottom, windowBottom - nameBottom);
        parts.Name.Text = face.Prize.Label;
        parts.Name.Color = face.IsSold || face.IsFaint ? fadedInk : parts.World.Ink;

        parts.Bar.Transform.Parent!.Object.SetActive(hasBar);
        if (face.Progress is { } progress)
        {
            parts.Bar.StripColor = Rarity.Colors[face.Prize.Rank];
            parts.Bar.Fraction = CardParts.GetFraction(progress.Owned, progress.Needed);
        }

        parts.Advert.Object.SetActive(lot.NeedsAdvert);
        parts.Currency.Object.SetActive(face.Currency is not null);
        parts.Currency.Alpha = face.IsFaint ? DimmedPriceAlpha : 1;
        parts.Price.Text = face.Price;
        if (face.IsSold) parts.Price.Color = fadedInk;
        else parts.Price.Color = face.IsGold ? parts.World.Ink : parts.World.Tone(0);
        if (face.IsFaint) parts.Price.Alpha = DimmedPriceAlpha;
    }

    /// <summary>
    /// Buys or claims the lot. Asks for confirmation first if the lot costs a resource. For chests, opens the chests page instead, where
    /// the player can see the contents.
    /// </summary>
    private void TryToBuy()
    {
        if (Lot is not { IsActive: true } lot) return;

        if (lot is ChestShopLot chest)
        {
            UITransitionEffect.I.PlayTransition(() => ChestsScreen.Open(chest.ContentChestType));
        }
        else if (lot.Payment is not null)
        {
            OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseConfirm, lot);
        }
        else if (!lot.NeedsAdvert)
        {
            ShowReceived(lot.Purchase());
        }
        else
        {
            parts.Advert.OnClick(AdPlacement.Shop_ad_reward, watched =>
            {
                if (watched) ShowReceived(lot.PurchaseWatched());
            });
        }
    }

    /// <summary>
    /// Shows the rewards that the player has just received. A single currency reward flies to its counter; anything else appears in a
    /// popup.
    /// </summary>
    private void ShowReceived(IReadOnlyList<GrantedReward>? received)
    {
        if (received is null) return;
        if (received is [{ Resource: { } resource }] && GamePictures.IconOf(resource.Item) is not null)
            CurrencyManager.I.PlayAddAnimation(resource.Item, VisibleCenter, resource.Count);
        else ReceiveRewardPopup.ShowRewards(received);
    }

    /// <summary>Anchors an element to the bottom of its parent and stretches it across the parent's width.</summary>
    /// <param name="rect">Element to position.</param>
    /// <param name="side">Margin on the left and right, in canvas units.</param>
    /// <param name="bottom">Distance from the bottom of the parent, in canvas units.</param>
    /// <param name="height">Height of the element, in canvas units.</param>
    private static void StretchAlongBottom(RectTransform rect, float side, float bottom, float height)
    {
        (rect.AnchorMin, rect.AnchorMax) = (default, new(1, 0));
        (rect.OffsetMin, rect.OffsetMax) = (new(side, bottom), new(-side, bottom + height));
    }

    private static void DrawCurrency(Paper p, float r, Icon? currency, bool isGold)
    {
        if (currency is not { } icon) return;
        var at = Shape.P(r, r);
        if (isGold) Icons.DrawFlat(p, icon, at, r * 0.9f, p.Ink);
        else if (Icons.IsSymbol(icon)) Icons.DrawFlat(p, icon, at, r * 0.9f, p.World.Tone(0));
        else Icons.Draw(p, icon, at, r);
    }

    private sealed record Parts(
        PaperWorld World, Button Button, RectTransform Window, Label Name, PaperBar Bar, Painting Currency, Label Price, WatchRewardedVideoBlock Advert);
}
