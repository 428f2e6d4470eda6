using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Morvek.Common.Async;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// Popup for buying the basic or the premium pass of the current season. Players with the basic pass only pay the difference for the
/// premium pass.
/// </summary>
public sealed class BpPurchasePopup : UIScript
{
    public const string PageName = "BpPurchasePopup";

    private const float Width = 1260, Inside = Width - 80, Height = 592, PictureWidth = 400, Gap = 32, OfferHeight = (Height - Gap) / 2, Edge = 28;
    private const float TicketSize = 84, ButtonWidth = 240, ButtonHeight = 84, DelayAfterTransition = 0.5f, RulesDelay = 0.5f;

    private readonly Parts parts;

    private BpPurchasePopup(Parts parts)
    {
        this.parts = parts;
        parts.Frame.Closed = static () => Close(isPurchased: false);
        parts.Frame.Object.Get<UiPanel>()!.OnHideStarted += static _ => ExtraLayerUI.I.HideAllPanels();
        parts.Base.Button.Clicked += () => OnClickPurchaseButton(isPremium: false);
        parts.Premium.Button.Clicked += () => OnClickPurchaseButton(isPremium: true);
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_battlepass_buy_title", Width);
        var top = (RectTransform)popup.Title.Rect.Parent!;
        var info = make.Button(top, icon: Icon.Info);
        info.Rect.SizeDelta = new(Style.MinTouchSize);
        top.Object.Get<HorizontalLayout>()!.Spacing = 24;
        popup.Title.Object.Get<LayoutElement>()!.FlexWeight = 0; // puts the info button right next to the title
        info.Object.Add(new UITooltipSpot { Content = FillTooltip, Direction = TooltipDirection.Top }).OpenOn(info);

        var place = new SceneObject("Offers", popup.Card).Rect;
        place.Object.Add(new LayoutElement { PreferredHeight = Height });
        var visual = new SceneObject("Visual", place).Rect.Place(0, 0, PictureWidth, Height);

        var basic = AddOffer("lbl_battlepass_buy_basic", "lbl_battlepass_buy_basic_text", 0, isPremium: false);
        var premium = AddOffer("lbl_battlepass_buy_premium", "lbl_battlepass_popup_buy_bp_premium_type_description", OfferHeight + Gap, isPremium: true);
        popup.Object.Add(new BpPurchasePopup(new(popup, visual.Object.Add<BpPurchaseVisual>(), basic, premium)));

        Offer AddOffer(string key, string textKey, float top, bool isPremium)
        {
            var (strip, face) = isPremium ? (Style.GoldDark, Rarity.Worlds[3].Tone(1)) : (make.World.Tone(3.4f), make.World.Tone(0.6f));
            const float width = Inside - PictureWidth - Gap;
            var card = make.Paper.Paint(
                place, key, (p, s) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius), strip, Style.StripHeight, face),
                ("pass offer", key), overhang: 30).Rect;
            card.Place(PictureWidth + Gap, top, width, OfferHeight);
            make.Paper.Icon(card, Icon.Ticket).Rect.Place(Edge, 18, TicketSize, TicketSize);
            make.Text(card, key, 40).Rect.Place(Edge + TicketSize + 20, 30, width - TicketSize - 2 * Edge - 20, 60);

            var text = make.MultilineText(card, textKey, 28);
            text.Rect.Place(Edge, 112, width - ButtonWidth - 3 * Edge, OfferHeight - 112 - Edge);
            text.Style = text.Style with { VerticalAlign = VerticalAlign.Top };

            var button = make.Button(card, gold: isPremium);
            button.Rect.Place(width - ButtonWidth - Edge, OfferHeight - ButtonHeight - Edge, ButtonWidth, ButtonHeight);

            var owned = make.Paper.IconLabel(card, Icon.Check, "");
            LocalizationItem.Set(owned, "lbl_already_yours");
            var mark = (RectTransform)owned.Rect.Parent!;
            mark.Pivot = new(1, 0.5f);
            mark.Anchor(1, 0).AnchoredPosition = new(-Edge, Edge + ButtonHeight / 2);
            return new(text, button, make.Paper.AddPrice(button, Icon.Gem, 0), mark.Object);
        }
    }

    /// <summary>Opens the popup on top of the battle pass page, switching to that page first if necessary.</summary>
    public static void Show()
    {
        if (!BattlePassManager.IsSeasonActive) return;
        if (UiController.IsPageShown(BattlePassScreen.PageName))
        {
            Open();
            return;
        }
        UITransitionEffect.I.PlayTransition(static () =>
        {
            UiController.ChangeScreen(BattlePassScreen.PageName);
            // A new season's cutscene may play first. Open the popup once it has closed.
            Tasks.RunDelayed(DelayAfterTransition, static () => Tasks.RunByCondition(static () => !UiController.IsPageOpen(VideoProvider.PageName), Open));
        });
    }

    protected override void OnEnabled()
    {
        BattlePassProfile.BattlePassPurchased += OnPurchased;
        BattlePassManager.SeasonStarted += OnSeasonChanged;
        BattlePassManager.SeasonEnded += OnSeasonChanged;
        Fill();
    }

    protected override void OnDisabled()
    {
        BattlePassProfile.BattlePassPurchased -= OnPurchased;
        BattlePassManager.SeasonStarted -= OnSeasonChanged;
        BattlePassManager.SeasonEnded -= OnSeasonChanged;
    }

    private static void Open()
    {
        if (!BattlePassManager.IsSeasonActive) return;
        UiController.Open(PageName);
        ExtraLayerUI.I.ShowTopBarCounter(ResourceType.Gems);
    }

    private static void OnSeasonChanged() => UiController.Close(PageName);

    /// <summary>Fills the tooltip that compares the number of rewards in the two passes.</summary>
    private static void FillTooltip(PageMaker make, RectTransform card, object[] _)
    {
        if (BattlePassManager.CurrentSeasonSettings is not { } season) return;
        string rewards = string.Format(Localization.Get("lbl_battlepass_buy_total"), NumberFormatHelper.Format(season.RewardMapSize));
        TooltipContents.AddTitle(make, card, Localization.Get("lbl_battlepass_buy_basic"));
        TooltipContents.AddText(make, card, rewards);
        TooltipContents.AddTitle(make, card, Localization.Get("lbl_battlepass_buy_premium"));
        TooltipContents.AddText(make, card, rewards);
        string bonus = string.Format(Localization.Get("lbl_battlepass_buy_bonus"), NumberFormatHelper.Format(season.BonusPremiumRewards.Count));
        TooltipContents.AddText(make, card, bonus);
    }

    private void OnClickPurchaseButton(bool isPremium)
    {
        if (parts.Frame.HasJustOpened) return;
        if (BattlePassManager.CurrentSeasonSettings is not { } settings || BattlePassManager.CurrentSeasonProfile is not { } season)
            return;
        bool isOwned = isPremium ? season.IsPremiumPurchased : season.IsBattlePassPurchased;
        if (isOwned) return;

        int price = GetPrice(settings, season, isPremium);
        if (CurrencyManager.I.TrySpend(ResourceType.Gems, price, new BpPurchaseSpendPlace(IsBase: !isPremium)))
            BattlePassProfile.Profile.PurchaseBattlePass(season, isPremium);
    }

    private static int GetPrice(BpSeasonSettings settings, BpSeasonProfile season, bool isPremium)
    {
        if (!isPremium) return settings.PurchaseGemPrice;
        return season.IsBattlePassPurchased ? settings.UpgradePremiumGemPrice : settings.PurchasePremiumGemPrice;
    }

    /// <summary>
    /// Closes the popup. Players who haven't seen the <see cref="BpInfoPopup"/> yet see it next, unless they have just bought a pass or are
    /// still looking at a reward.
    /// </summary>
    private static void Close(bool isPurchased)
    {
        UiController.Close(PageName);
        if (isPurchased || UiController.IsPageOpen(BpRewardInfoPopup.PageName) || SaveProvider.IsBpInfoPopupShown())
            return;
        BpInfoPopup.OpenDelay(RulesDelay);
    }

    private static void OnPurchased(bool isPremium, bool wasBasePurchased)
    {
        SoundManager.PlaySound("BuyItem");
        Close(isPurchased: true);
        if (UiController.IsPageOpen(BpRewardInfoPopup.PageName)) UiController.Close(BpRewardInfoPopup.PageName);
    }

    private void Fill()
    {
        if (BattlePassManager.CurrentSeasonSettings is not { } settings || BattlePassManager.CurrentSeasonProfile is not { } season)
            return;

        parts.Visual.Show(settings);
        parts.Base.Fill(settings.PurchasePriceString, season.IsBattlePassPurchased);
        string premiumPrice = season.IsBattlePassPurchased ? settings.UpgradePremiumPriceString : settings.PurchasePremiumPriceString;
        parts.Premium.Fill(premiumPrice, season.IsPremiumPurchased);
        LocalizationItem.Set(
            parts.Premium.Text, "lbl_battlepass_popup_buy_bp_premium_type_description", NumberFormatHelper.Format(settings.SkipLevelsPremium));
    }

    private sealed record Offer(Label Text, Button Button, Label Price, SceneObject Owned)
    {
        public void Fill(string price, bool isOwned)
        {
            Price.Text = price;
            Button.Object.SetActive(!isOwned);
            Owned.SetActive(isOwned);
        }
    }

    private sealed record Parts(PopupFrame Frame, BpPurchaseVisual Visual, Offer Base, Offer Premium);
}
