using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Opens a chest and buys more of its kind. What can't be pressed says why.</summary>
internal sealed class ChestBuyButtonsUIPanel : UIScript
{
    public const float Width = 2 * One + Gap, Height = 76;

    private const float One = 212, Gap = 16, ClockSize = 23, ClockTop = Height + 10;

    private readonly Parts parts;
    private ChestBaseUIPanel row = null!;

    private ChestBuyButtonsUIPanel(Parts parts)
    {
        this.parts = parts;
        parts.Open.Clicked += Open;
        parts.Buy.Clicked += Buy;
        parts.WhyNotOpen.Clicked += Open;
        parts.WhyNotBuy.Clicked += Buy;
    }

    public static event Action<ChestButtonClickInfo>? OpenClicked;

    public static event Action<ChestButtonClickInfo>? BuyClicked;

    public Button OpenButton => parts.Open;

    /// <summary>Where keys come in, whether the chest can be opened or not.</summary>
    public Button First => parts.WhyNotOpen.Object.ActiveSelf ? parts.WhyNotOpen : parts.Open;

    public static ChestBuyButtonsUIPanel Build(PageMaker make, RectTransform parent)
    {
        var place = new SceneObject("Buttons", parent).Rect;
        place.SizeDelta = new(Width, Height);
        var open = make.Button(place, "lbl_button_chest_open");
        var buy = make.Button(place, "lbl_buy");
        var price = make.Paper.AddPrice(buy, Icon.Gem, 0);
        var later = make.Paper.Button(place, "0", Icon.Clock);
        later.Interactable = false;
        foreach (var button in new[] { buy, later }) button.Rect.Place(One + Gap, 0, One, Height);
        var left = make.Paper.Tagged(place, Icon.Clock, "", ClockSize);
        left.Rect.Parent!.Object.Rect.Anchor(1, 1).AnchoredPosition = new(-One / 2, -ClockTop - ClockSize / 2);
        var laterTime = later.Object.GetInChildren<Label>(inactiveToo: true)!.Object.Add<UITimerCounter>();
        return place.Object.Add(new ChestBuyButtonsUIPanel(new(
            open, PaperControls.AddReason(open), buy, price, later, PaperControls.AddReason(later), laterTime, left.Object.Add<UITimerCounter>())));
    }

    public void Init(ChestBaseUIPanel row) => this.row = row;

    public void Refresh()
    {
        var type = row.Chest.Type;
        bool isSold = ShopState.IsChestSoldInSection(type), isNow = ShopState.IsChestInCurrentSection(type), hasAny = ChestProfile.GetChestValue(type) > 0;
        parts.Open.Rect.Place(0, 0, isSold ? One : Width, Height);
        parts.Open.Interactable = hasAny;
        parts.WhyNotOpen.Object.SetActive(!hasAny);
        LocalizationItem.Set(parts.Open.Object.GetInChildren<Label>(inactiveToo: true)!, type == ChestType.Chest_tutor ? "lbl_opennow" : "lbl_button_chest_open");
        PaperControls.SetGold(parts.Open, hasAny && row.IsSelected);

        parts.Buy.Object.SetActive(isNow);
        parts.Price.Text = NumberFormatHelper.Format(row.Chest.Price);
        parts.Later.Object.SetActive(isSold && !isNow);
        parts.TimeLeft.Object.Rect.Parent!.Object.SetActive(isNow);
        if (isSold) (isNow ? parts.TimeLeft : parts.LaterTime).StartTimer(ShopState.GetChestSectionTimeLeft(type), Refresh);
    }

    private void Open()
    {
        bool hasAny = ChestProfile.GetChestValue(row.Chest.Type) > 0;
        if (hasAny)
        {
            UITooltipManager.I.HideCurrentTooltip();
            AnalyticsAggregator.LogChestOpened(row.Chest);
            ChestOpeningPopup.Open(row.Chest);
            row.ScheduleRefreshAfterOpen();
        }
        OpenClicked.Raise(new(hasAny, parts.Open.Rect));
    }

    private void Buy()
    {
        bool isNow = ShopState.IsChestInCurrentSection(row.Chest.Type);
        if (isNow) OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseChestConfirm, row.Chest.Type);
        BuyClicked.Raise(new(isNow, parts.Later.Rect));
    }

    private sealed record Parts(
        Button Open, Button WhyNotOpen, Button Buy, Label Price, Button Later, Button WhyNotBuy, UITimerCounter LaterTime, UITimerCounter TimeLeft);
}

/// <param name="Succeeded">The click did something.</param>
/// <param name="TooltipRoot">What a tooltip about it points at.</param>
internal readonly record struct ChestButtonClickInfo(bool Succeeded, RectTransform TooltipRoot);
