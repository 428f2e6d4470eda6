using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>Popup that sells a single chest or a discounted pack of chests. Takes the <see cref="ChestType"/> as its argument.</summary>
public sealed class PurchaseChestConfirmOverlayPopup : StandardOverlayPopup
{
    private const float Width = 1060, Height = 470, PictureWidth = 440;

    /// <summary>Left edge of the details next to the preview, in canvas units.</summary>
    private const float Left = 484;

    /// <summary>Width of the details next to the preview, in canvas units. The 80 is the horizontal padding of the card.</summary>
    private const float Room = Width - 80 - Left;

    private const float SureTop = 46, AboutTop = 96, ButtonHeight = 96, Gap = 20, FormerSize = 26, DiscountScale = 0.8f, Side = 24;

    /// <summary>Delay before the bought chests fly to their row on the chest page, in seconds.</summary>
    private const float FlyDelay = 0.4f;

    private readonly Parts parts;
    private ChestType chest;

    /// <summary>Rarity of the chest, from 0 to 3.</summary>
    private int rank;

    private PurchaseChestConfirmOverlayPopup(Parts parts) : base(parts.Frame)
    {
        this.parts = parts;
        parts.Frame.Closed = Close;
        On(parts.One, () => Buy(isPack: false));
        On(parts.Pack, () => Buy(isPack: true));
    }

    internal static PurchaseChestConfirmOverlayPopup Build(PageMaker make, Transform? parent)
    {
        PurchaseChestConfirmOverlayPopup? popup = null;
        var (frame, place, preview) = LotPreview.BuildCard(
            make, parent, "PurchaseChestConfirm", "lbl_chests", new(Width, Height), PictureWidth, () => popup?.rank ?? 0);
        var cards = make.Text(place, "lbl_chest_cards");
        cards.Rect.Place(Left, 0, Room, 44);
        var sure = ChestRarityCardsInfoUIPanel.Build(make, place);
        sure.Object.Rect.Place(Left, SureTop, Room, 40);
        var about = make.Sentence(place, "lbl_chest_text", 23);
        about.Style = about.Style with { VerticalAlign = VerticalAlign.Top };

        var (one, onePrice) = AddButton(Height - 2 * ButtonHeight - Gap, gold: true);
        var (pack, packPrice) = AddButton(Height - ButtonHeight, gold: false);
        var discount = make.Paper.Badge(pack.Rect, "0");
        discount.Object.Rect.Pivot = new(1, 0.5f);
        discount.Object.Rect.Anchor(1, 0.5f).AnchoredPosition = new(-Side, 20);
        discount.Transform.LocalScale = new(DiscountScale, DiscountScale, 1);

        var former = make.Paper.Text(pack.Rect, "", FormerSize, make.World.Tone(5));
        former.Wraps = false;
        former.Rect.Pivot = new(1, 0.5f);
        former.Rect.Anchor(1, 0.5f).AnchoredPosition = new(-Side - 6, -20);
        former.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
        var strike = make.Paper.Paint(
            former.Rect, "Struck", static (p, s) => p.Fill(p.World.Tone(5), Shape.Box(0, s.Y / 2, s.X, 3, 1.5f)), "struck", overhang: 0);
        strike.Rect.Stretch(-4, 0, -4, 0);

        return popup = frame.Object.Add(new PurchaseChestConfirmOverlayPopup(new(
            Frame: frame,
            Preview: preview,
            Cards: cards,
            Sure: sure,
            About: about,
            One: one,
            OnePrice: onePrice,
            Pack: pack,
            PackPrice: packPrice,
            FormerPrice: former,
            Discount: discount)));

        (Button, Label) AddButton(float top, bool gold)
        {
            var button = make.Button(place, "lbl_buy", gold: gold, size: 40);
            button.Rect.Place(Left, top, Room, ButtonHeight);
            return (button, make.Paper.AddPrice(button, Icon.Gem, 0));
        }
    }

    public override void Setup(object[] args)
    {
        chest = (ChestType)args[0];
        var settings = SettingsProvider.GetChestSettings(chest)!;
        var lot = ChestShopLot.Of(chest);
        var prize = LotFace.PrizeOf(lot);
        rank = prize.Rank;

        LocalizationItem.Set(parts.Frame.Title, settings.NameLabel);
        parts.Preview.Show(lot.Contents[0], prize);
        LocalizationItem.Set(parts.Cards, "lbl_chest_cards", NumberFormatHelper.Format(settings.DisplayedCardNumber));
        parts.Sure.Init(chest);
        parts.About.Rect.Place(Left, parts.Sure.Object.ActiveSelf ? AboutTop : SureTop, Room, 110);

        Write(parts.One, 1);
        Write(parts.Pack, settings.NumOfX);
        parts.OnePrice.Text = NumberFormatHelper.Format(settings.Price);
        parts.PackPrice.Text = NumberFormatHelper.Format(settings.PriceForX);
        parts.FormerPrice.Text = NumberFormatHelper.Format(settings.Price * settings.NumOfX);
        parts.Pack.Object.SetActive(settings.NumOfX > 1);
        parts.Discount.Text = $"−{NumberFormatHelper.Percent(settings.Discount)}";

        static void Write(Button button, int count) =>
            LocalizationItem.Set(button.Object.GetInChildren<Label>(inactiveToo: true)!, $"[lbl_chest_sale_count] {NumberFormatHelper.Format(count)}");
    }

    public override void Show()
    {
        base.Show();
        ExtraLayerUI.I.ShowPurse(ResourceType.Gems);
    }

    public override void Hide(bool notify)
    {
        ExtraLayerUI.I.HidePurse(ResourceType.Gems);
        base.Hide(notify);
    }

    private void Buy(bool isPack)
    {
        var lot = ChestShopLot.Of(chest, isPack);
        var kind = chest;
        Close();
        if (lot.Purchase() is { } given)
        {
            SoundManager.PlaySound("BuyItem");
            ChestsScreen.ShowPurchase(kind, given[0].Item.Count, FlyDelay);
        }
        else if (lot.IsActive)
        {
            NotEnoughResPopup.Show(ResourceType.Gems, lot.Missing, () => OverlayPopupController.I.ShowPopup(Type, kind));
        }
    }

    private sealed record Parts(
        PopupFrame Frame, LotPreview Preview, Label Cards, ChestRarityCardsInfoUIPanel Sure, Label About, Button One, Label OnePrice,
        Button Pack, Label PackPrice, Label FormerPrice, PaperBadge Discount);
}
