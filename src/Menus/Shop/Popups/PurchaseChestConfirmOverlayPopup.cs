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
    private const float Width = 1060, Height = 470, PreviewWidth = 440;

    /// <summary>Left edge of the details beside the preview, in canvas units from the left edge of the card's contents.</summary>
    private const float DetailsLeft = 484;

    /// <summary>Width of the details next to the preview, in canvas units. The 80 is the horizontal padding of the card.</summary>
    private const float DetailsWidth = Width - 80 - DetailsLeft;

    private const float GuaranteedCardsTop = 46, DescriptionTop = 96, ButtonHeight = 96, Gap = 20;
    private const float OldPriceTextSize = 26, DiscountScale = 0.8f, PriceMargin = 24;

    /// <summary>Delay before the bought chests fly to their row on the chests page, in seconds.</summary>
    private const float FlyDelay = 0.4f;

    private readonly Parts parts;
    private ChestType chest;

    /// <summary>Rarity of the chest, from 0 to 3.</summary>
    private int rank;

    private PurchaseChestConfirmOverlayPopup(Parts parts) : base(parts.Frame)
    {
        this.parts = parts;
        parts.Frame.Closed = Close;
        OnClick(parts.One, () => Buy(isPack: false));
        OnClick(parts.Pack, () => Buy(isPack: true));
    }

    internal static PurchaseChestConfirmOverlayPopup Build(PageMaker make, Transform? parent)
    {
        PurchaseChestConfirmOverlayPopup? popup = null;
        var (frame, content, preview) = LotPreview.BuildCard(
            make, parent, "PurchaseChestConfirm", "lbl_chests", new(Width, Height), PreviewWidth, () => popup?.rank ?? 0);
        var cards = make.Text(content, "lbl_chest_cards");
        cards.Rect.Place(DetailsLeft, 0, DetailsWidth, 44);
        var guaranteedCards = ChestRarityCardsInfoUIPanel.Build(make, content);
        guaranteedCards.Object.Rect.Place(DetailsLeft, GuaranteedCardsTop, DetailsWidth, 40);
        var description = make.MultilineText(content, "lbl_chest_text", 23);
        description.Style = description.Style with { VerticalAlign = VerticalAlign.Top };

        var (one, onePrice) = AddButton(Height - 2 * ButtonHeight - Gap, gold: true);
        var (pack, packPrice) = AddButton(Height - ButtonHeight, gold: false);
        var discount = make.Paper.Badge(pack.Rect, "0");
        discount.Object.Rect.Pivot = new(1, 0.5f);
        discount.Object.Rect.Anchor(1, 0.5f).AnchoredPosition = new(-PriceMargin, 20);
        discount.Transform.LocalScale = new(DiscountScale, DiscountScale, 1);

        var oldPrice = make.Paper.Text(pack.Rect, "", OldPriceTextSize, make.World.Tone(5));
        oldPrice.Wraps = false;
        oldPrice.Rect.Pivot = new(1, 0.5f);
        oldPrice.Rect.Anchor(1, 0.5f).AnchoredPosition = new(-PriceMargin - 6, -20);
        oldPrice.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
        var strikethrough = make.Paper.Paint(
            oldPrice.Rect, "Struck", static (p, s) => p.Fill(p.World.Tone(5), Shape.Box(0, s.Y / 2, s.X, 3, 1.5f)), "struck", overhang: 0);
        strikethrough.Rect.Stretch(-4, 0, -4, 0);

        return popup = frame.Object.Add(new PurchaseChestConfirmOverlayPopup(new(
            Frame: frame,
            Preview: preview,
            Cards: cards,
            GuaranteedCards: guaranteedCards,
            Description: description,
            One: one,
            OnePrice: onePrice,
            Pack: pack,
            PackPrice: packPrice,
            OldPrice: oldPrice,
            Discount: discount)));

        (Button, Label) AddButton(float top, bool gold)
        {
            var button = make.Button(content, "lbl_buy", gold: gold, size: 40);
            button.Rect.Place(DetailsLeft, top, DetailsWidth, ButtonHeight);
            return (button, make.Paper.AddPrice(button, Icon.Gem, 0));
        }
    }

    public override void Setup(object[] args)
    {
        chest = (ChestType)args[0];
        var settings = SettingsProvider.GetChestSettings(chest)!;
        var lot = ChestShopLot.Of(chest);
        var prize = LotFace.GetPrize(lot);
        rank = prize.Rank;

        LocalizationItem.Set(parts.Frame.Title, settings.NameLabel);
        parts.Preview.Show(lot.Contents[0], prize);
        LocalizationItem.Set(parts.Cards, "lbl_chest_cards", NumberFormatHelper.Format(settings.DisplayedCardNumber));
        parts.GuaranteedCards.Init(chest);
        parts.Description.Rect.Place(DetailsLeft, parts.GuaranteedCards.Object.ActiveSelf ? DescriptionTop : GuaranteedCardsTop, DetailsWidth, 110);

        SetCaption(parts.One, 1);
        SetCaption(parts.Pack, settings.NumOfX);
        parts.OnePrice.Text = NumberFormatHelper.Format(settings.Price);
        parts.PackPrice.Text = NumberFormatHelper.Format(settings.PriceForX);
        parts.OldPrice.Text = NumberFormatHelper.Format(settings.Price * settings.NumOfX);
        parts.Pack.Object.SetActive(settings.NumOfX > 1);
        parts.Discount.Text = $"−{NumberFormatHelper.Percent(settings.Discount)}";

        static void SetCaption(Button button, int count) =>
            LocalizationItem.Set(button.Object.GetInChildren<Label>(includeInactive: true)!, $"[lbl_chest_sale_count] {NumberFormatHelper.Format(count)}");
    }

    public override void Show()
    {
        base.Show();
        ExtraLayerUI.I.ShowTopBarCounter(ResourceType.Gems);
    }

    public override void Hide(bool notify)
    {
        ExtraLayerUI.I.HideTopBarCounter(ResourceType.Gems);
        base.Hide(notify);
    }

    private void Buy(bool isPack)
    {
        if (parts.Frame.HasJustOpened) return;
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
        PopupFrame Frame, LotPreview Preview, Label Cards, ChestRarityCardsInfoUIPanel GuaranteedCards, Label Description, Button One, Label OnePrice,
        Button Pack, Label PackPrice, Label OldPrice, PaperBadge Discount);
}
