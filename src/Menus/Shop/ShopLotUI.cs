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

/// <summary>The card of a lot, on its price tag. It is as large as its place.</summary>
internal sealed class ShopLotUI : UIScript
{
    private const float Side = 12, TextSize = 28, SmallestName = 20, BarHeight = 16, BarSide = 20, BarBottom = 16, AboveBar = 4, FaintPrice = 0.6f;

    private readonly Parts parts;
    private LotFace? face;

    private ShopLotUI(Parts parts)
    {
        this.parts = parts;
        parts.Button.Clicked += TryToBuy;
    }

    public ShopLot? Lot { get; private set; }

    public Button Button => parts.Button;

    /// <summary>It is the next step.</summary>
    public bool IsGold => face?.IsGold == true;

    /// <summary>A card without a lot so far.</summary>
    public static ShopLotUI Build(PageMaker make, RectTransform parent)
    {
        ShopLotUI? lot = null;
        var button = new Button();
        var card = make.Paper.Paint(
            parent, "Lot", () => (button.State, IsGold: lot!.IsGold, IsFaint: lot.face?.IsFaint == true, IsSold: lot.face?.IsSold == true),
            static (p, s, now) => StallParts.Card(p, s.X, s.Y, now.State, now.IsGold, now.IsFaint, now.IsSold), "lot", overhang: 20);
        card.IsTarget = true;
        card.Object.Add(button);
        card.Object.Add<ClickSound>();
        var window = make.Paper.Paint(card.Rect, "Window", () => (lot!.face?.Shown, lot.face?.IsFaint == true, lot.face?.IsSold == true), static (p, s, now) =>
        {
            if (now is ({ Prize: var prize }, var isFaint, var isSold)) StallParts.Window(p, s.X, s.Y, prize, isFaint, isSold);
        }, "lot window", overhang: 24);
        var name = make.Paper.Text(card.Rect, "", TextSize, align: SKTextAlign.Center);
        (name.HasEvenLines, name.MinFontSize) = (true, SmallestName);
        var bar = make.Paper.Bar(card.Rect);
        AlongFoot((RectTransform)bar.Transform.Parent!, BarSide, StallParts.Tag + BarBottom, BarHeight);

        var tag = new SceneObject("Price", card.Rect).Rect;
        AlongFoot(tag, Side, 0, StallParts.Tag);
        tag.Object.Add(new HorizontalLayout { Spacing = TextSize * 0.28f, Alignment = new(0.5f) });
        var sign = make.Paper.Paint(tag, "Currency", () => (lot!.face?.Currency, lot.IsGold), static (p, s, now) => DrawCurrency(p, s.X / 2, now.Currency, now.IsGold), "lot currency", overhang: 4);
        sign.Rect.SizeDelta = new(TextSize);
        var price = make.Paper.Text(tag, "", TextSize, align: SKTextAlign.Center);
        price.Wraps = false;
        price.Object.Add(new LayoutElement { Yields = true });
        return lot = card.Object.Add(new ShopLotUI(new(make.World, button, window.Rect, name, bar, sign, price, WatchRewardedVideoBlock.AddTo(make, button))));
    }

    public void Show(ShopLot lot) => Show(lot, LotFace.Of(lot));

    public void Show(ShopLot lot, LotFace face)
    {
        (Lot, this.face) = (lot, face);
        bool hasBar = face.Progress is not null && !face.IsSold;
        float below = StallParts.Tag + (hasBar ? StallParts.BarRoom : StallParts.NameRoom);
        parts.Window.Stretch(Side, below, Side, Side);
        float nameFoot = StallParts.Tag + (hasBar ? BarBottom + BarHeight + AboveBar : 0);
        AlongFoot(parts.Name.Rect, Side, nameFoot, below - nameFoot);
        parts.Name.Text = face.Prize.Label;
        parts.Name.Color = face.IsSold || face.IsFaint ? parts.World.Ink.WithAlpha(175) : parts.World.Ink;
        parts.Bar.Transform.Parent!.Object.SetActive(hasBar);
        if (face.Progress is { } progress) (parts.Bar.Strip, parts.Bar.Part) = (Rarity.Colors[face.Prize.Rank], CardParts.Share(progress.Owned, progress.Needed));
        parts.Advert.Object.SetActive(lot.NeedsAdvert);
        parts.Currency.Object.SetActive(face.Currency is not null);
        parts.Price.Text = face.Price;
        parts.Price.Color = face.IsSold ? parts.World.Ink.WithAlpha(175) : face.IsGold ? parts.World.Ink : parts.World.Tone(0);
        parts.Currency.Alpha = face.IsFaint ? FaintPrice : 1;
        if (face.IsFaint) parts.Price.Alpha = FaintPrice;
    }

    /// <summary>Chests are bought where the player sees what is in them; what costs something asks once more.</summary>
    private void TryToBuy()
    {
        if (Lot is not { IsActive: true } lot) return;
        if (lot is ChestShopLot chest) UITransitionEffect.I.PlayTransition(() => ChestsScreen.Open(chest.ContentChestType));
        else if (lot.Payment is not null) OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseConfirm, lot);
        else if (!lot.NeedsAdvert) Take(lot.Purchase());
        else parts.Advert.OnClick(AdPlacement.Shop_ad_reward, watched =>
        {
            if (watched) Take(lot.PurchaseWatched());
        });
    }

    /// <summary>Currencies fly into the purse; all else is shown.</summary>
    private void Take(IReadOnlyList<GrantedReward>? given)
    {
        if (given is null) return;
        if (given is [{ Resource: { } resource }] && GamePictures.IconOf(resource.Item) is not null)
            CurrencyManager.I.PlayAddAnimation(resource.Item, Object.Rect.ToWorld(new(Object.Rect.Rect.Center, 0)), resource.Count);
        else ReceiveRewardPopup.ShowRewards(given);
    }

    private static void AlongFoot(RectTransform rect, float side, float bottom, float height)
    {
        (rect.AnchorMin, rect.AnchorMax) = (default, new(1, 0));
        (rect.OffsetMin, rect.OffsetMax) = (new(side, bottom), new(-side, bottom + height));
    }

    private static void DrawCurrency(Paper p, float r, Icon? currency, bool isGold)
    {
        if (currency is not { } icon) return;
        var at = Shape.P(r, r);
        if (isGold) Icons.Flat(p, icon, at, r * 0.9f, p.Ink);
        else if (Icons.IsSign(icon)) Icons.Flat(p, icon, at, r * 0.9f, p.World.Tone(0));
        else Icons.Draw(p, icon, at, r);
    }

    private sealed record Parts(PaperWorld World, Button Button, RectTransform Window, Label Name, PaperBar Bar, Painting Currency, Label Price, WatchRewardedVideoBlock Advert);
}
