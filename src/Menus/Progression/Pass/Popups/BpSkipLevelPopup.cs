using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>Popup that lets the player pay gems to reach the next season level immediately.</summary>
public sealed class BpSkipLevelPopup : UIScript
{
    public const string PageName = "BpSkipLevelPopup";

    private const float Width = 820, RowHeight = 104, StarSize = 104, BarHeight = 32, BarGap = 18;

    private readonly Parts parts;
    private Action<bool>? onResult;
    private DateTime seasonStart;
    private int price;

    private BpSkipLevelPopup(Parts parts)
    {
        this.parts = parts;
        parts.Frame.Closed = () => Close(isSkipped: false);
        parts.Skip.Clicked += OnClickSkipButton;
        parts.Frame.Object.Get<UiPanel>()!.OnHideStarted += static _ => ExtraLayerUI.I.HideAllPanels();
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_battlepass_skip_title", Width);
        var row = new SceneObject("Way", popup.Card).Rect;
        row.Object.Add(new LayoutElement { PreferredHeight = RowHeight });

        Label from = AddStar(0), to = AddStar(1);
        var bar = make.Paper.Bar(row);
        var slot = (RectTransform)bar.Rect.Parent!;
        slot.AnchorMin = new(0, 0.5f);
        slot.AnchorMax = new(1, 0.5f);
        slot.OffsetMin = new(StarSize + BarGap, -BarHeight / 2);
        slot.OffsetMax = new(-StarSize - BarGap, BarHeight / 2);

        var text = make.MultilineText(popup.Card, "lbl_battlepass_skip_lvl_popup_description");
        var skip = make.RowButton(PageMaker.ButtonRow(popup.Card), "lbl_skip", gold: true);
        popup.Object.Add(new BpSkipLevelPopup(new(popup, from, to, bar, text, skip, make.Paper.AddPrice(skip, Icon.Gem, 0))));

        Label AddStar(float side)
        {
            var star = make.Paper.Icon(row, Icon.Star);
            star.Rect.Pivot = new(side, 0.5f);
            star.Rect.Anchor(side, 0.5f).AnchoredPosition = default;
            star.Rect.SizeDelta = new(StarSize);
            var number = make.Paper.Text(star.Rect, "", align: SKTextAlign.Center);
            number.Wraps = false;
            number.Rect.Stretch(left: 24, right: 24, top: 10);
            return number;
        }
    }

    /// <summary>Opens the popup.</summary>
    /// <param name="expToNextLevel">Experience that the player still needs to reach the next level.</param>
    /// <param name="price">Price in gems. The popup deducts the gems itself.</param>
    /// <param name="onResult">
    /// Called when the popup closes, with true if the player has paid. The callback must then skip the level immediately, so both changes
    /// are saved together.
    /// </param>
    public static void Show(int expToNextLevel, int price, Action<bool> onResult)
    {
        if (BattlePassManager.CurrentSeasonSettings is not { } settings || UiController.GetPanel<BpSkipLevelPopup>(PageName) is not { } popup)
            return;
        popup.onResult = onResult;
        popup.price = price;
        popup.seasonStart = settings.StartDate;

        var parts = popup.parts;
        int level = BattlePassProfile.Profile.GetCurrentSeasonLevel();
        parts.From.Text = NumberFormatHelper.Format(level);
        parts.To.Text = NumberFormatHelper.Format(level + 1);
        parts.Bar.Fraction = BattlePassProfile.Profile.GetNormalizedExperience();
        parts.Price.Text = NumberFormatHelper.Format(price);
        LocalizationItem.Set(parts.Text, "lbl_battlepass_skip_lvl_popup_description", NumberFormatHelper.Format(expToNextLevel));

        UiController.Open(PageName);
        ExtraLayerUI.I.ShowTopBarCounter(ResourceType.Gems);
    }

    private void OnClickSkipButton()
    {
        if (parts.Frame.HasJustOpened) return;
        // The season may have ended while the popup was open.
        bool isSameSeason = BattlePassManager.CurrentSeasonSettings?.StartDate == seasonStart;
        if (isSameSeason && !CurrencyManager.I.TrySpend(ResourceType.Gems, price, new BpSkipSpendPlace())) return;
        Close(isSameSeason);
    }

    private void Close(bool isSkipped)
    {
        var callback = onResult;
        onResult = null;
        callback?.Invoke(isSkipped);
        UiController.Close(PageName);
    }

    private sealed record Parts(PopupFrame Frame, Label From, Label To, PaperBar Bar, Label Text, Button Skip, Label Price);
}
