using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// The open and buy buttons in a row of the chest list. Disabled buttons also report clicks, so that a tooltip can explain why they are
/// disabled.
/// </summary>
internal sealed class ChestBuyButtonsUIPanel : UIScript
{
    public const float Width = 2 * ButtonWidth + Gap, Height = 76;

    private const float ButtonWidth = 212, Gap = 16;

    /// <summary>Font size of the remaining sale time below the buy button.</summary>
    private const float TimeFontSize = 23;

    /// <summary>Distance from the top of the buttons to the remaining sale time, in canvas units.</summary>
    private const float TimeTop = Height + 10;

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

    /// <summary>Raised after a click on the open button, even if the player has no chest to open.</summary>
    public static event Action<ChestButtonClickInfo>? OpenClicked;

    /// <summary>Raised after a click on the buy button, even if the chest isn't on sale at the moment.</summary>
    public static event Action<ChestButtonClickInfo>? BuyClicked;

    public Button OpenButton => parts.Open;

    /// <summary>
    /// The button that receives the keyboard or gamepad focus first: the open button or, while it is disabled, the invisible button that
    /// covers it.
    /// </summary>
    public Button FirstButton => parts.WhyNotOpen.Object.ActiveSelf ? parts.WhyNotOpen : parts.Open;

    public static ChestBuyButtonsUIPanel Build(PageMaker make, RectTransform parent)
    {
        var place = new SceneObject("Buttons", parent).Rect;
        place.SizeDelta = new(Width, Height);

        var open = make.Button(place, "lbl_button_chest_open");
        var buy = make.Button(place, "lbl_buy");
        var price = make.Paper.AddPrice(buy, Icon.Gem, 0);
        var later = make.Paper.Button(place, "0", Icon.Clock);
        later.Interactable = false;
        foreach (var button in new[] { buy, later }) button.Rect.Place(ButtonWidth + Gap, 0, ButtonWidth, Height);

        var timeLeft = make.Paper.IconLabel(place, Icon.Clock, "", TimeFontSize);
        timeLeft.Rect.Parent!.Object.Rect.Anchor(1, 1).AnchoredPosition = new(-ButtonWidth / 2, -TimeTop - TimeFontSize / 2);
        var laterTime = later.Object.GetInChildren<Label>(includeInactive: true)!.Object.Add<UITimerCounter>();

        return place.Object.Add(new ChestBuyButtonsUIPanel(new(
            open, PaperControls.AddExplanationButton(open),
            buy, price,
            later, PaperControls.AddExplanationButton(later),
            laterTime, timeLeft.Object.Add<UITimerCounter>())));
    }

    public void Init(ChestBaseUIPanel row) => this.row = row;

    public void Refresh()
    {
        var type = row.Chest.Type;
        bool isSold = ShopState.IsChestSoldInSection(type);
        bool isSoldNow = ShopState.IsChestInCurrentSection(type);
        bool hasAny = ChestProfile.GetChestValue(type) > 0;

        parts.Open.Rect.Place(0, 0, isSold ? ButtonWidth : Width, Height);
        parts.Open.Interactable = hasAny;
        parts.WhyNotOpen.Object.SetActive(!hasAny);
        var openLabel = parts.Open.Object.GetInChildren<Label>(includeInactive: true)!;
        LocalizationItem.Set(openLabel, type == ChestType.Chest_tutor ? "lbl_opennow" : "lbl_button_chest_open");
        PaperControls.SetGold(parts.Open, hasAny && row.IsSelected);

        parts.Buy.Object.SetActive(isSoldNow);
        parts.Price.Text = NumberFormatHelper.Format(row.Chest.Price);
        parts.Later.Object.SetActive(isSold && !isSoldNow);
        parts.TimeLeft.Object.Rect.Parent!.Object.SetActive(isSoldNow);
        if (isSold)
        {
            var timer = isSoldNow ? parts.TimeLeft : parts.LaterTime;
            timer.StartTimer(ShopState.GetChestSectionTimeLeft(type), Refresh);
        }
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

/// <summary>A click on the open or buy button of a chest.</summary>
/// <param name="Succeeded">Whether the click had an effect.</param>
/// <param name="TooltipRoot">The button that a tooltip about the click should point to.</param>
internal readonly record struct ChestButtonClickInfo(bool Succeeded, RectTransform TooltipRoot);
