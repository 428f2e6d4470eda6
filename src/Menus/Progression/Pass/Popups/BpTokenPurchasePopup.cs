using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// Popup that sells battle pass tokens for gems or for watching an advert. Each victory uses up a token to earn season experience. The
/// number of purchases per day is limited.
/// </summary>
public sealed class BpTokenPurchasePopup : UIScript
{
    public const string PageName = "BpTokenPurchasePopup";

    private const float Width = 920, Height = 290, PictureWidth = 300, Gap = 34;

    /// <summary>Distance from the bottom of the offer area to the countdown for the next offer, in canvas units.</summary>
    private const float CountdownBottom = 70;

    private readonly Parts parts;
    private Action<Vector3, int>? onPurchased;
    private bool isClosing;

    private BpTokenPurchasePopup(Parts parts)
    {
        this.parts = parts;
        parts.Buy.Clicked += OnGemsClick;
        parts.Video.Clicked += OnVideoClick;
        parts.Frame.Object.Get<UiPanel>()!.OnHideStarted += _ =>
        {
            isClosing = true;
            ExtraLayerUI.I.HideAllPanels();
        };
    }

    private static BattlePassProfile Profile => BattlePassProfile.Profile;

    public static void Build(PageMaker make, UiController pages)
    {
        var popup = make.Popup(pages, PageName, "lbl_battlepass_token_title", Width);
        var place = new SceneObject("Offer", popup.Card).Rect;
        place.Object.Add(new LayoutElement { PreferredHeight = Height });
        var picture = make.Paper.Paint(place, "Tokens", static (p, s) => DrawTokens(p, s), "season tokens", overhang: 0);
        picture.Rect.Place(0, 0, PictureWidth, Height);

        var text = make.MultilineText(place, "lbl_battlepass_token_text");
        text.Rect.Place(PictureWidth + Gap, 0, Width - 80 - PictureWidth - Gap, Height);

        var next = make.Paper.IconLabel(place, Icon.Clock, "", 40);
        var wait = (RectTransform)next.Rect.Parent!;
        wait.Pivot = new(0, 0);
        wait.Anchor(0, 0).AnchoredPosition = new(PictureWidth + Gap, CountdownBottom);

        var answers = PageMaker.ButtonRow(popup.Card);
        var buy = make.RowButton(answers, "lbl_buy", gold: true);
        var price = make.Paper.AddPrice(buy, Icon.Gem, 0);
        var video = WatchRewardedVideoBlock.Build(make, answers);
        video.Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });
        popup.Object.Add(new BpTokenPurchasePopup(
            new(popup, picture, text, wait.Object, next.Object.Add<UITimerCounter>(), answers.Object, buy, price, video)));
    }

    /// <summary>Opens the popup.</summary>
    /// <param name="onPurchased">
    /// Called to animate the purchased tokens. Receives the start position in canvas world space and the number of tokens. If null, the
    /// tokens fly to the token counter.
    /// </param>
    public static void Show(Action<Vector3, int>? onPurchased = null)
    {
        if (!BattlePassManager.IsSeasonActive || UiController.GetPanel<BpTokenPurchasePopup>(PageName) is not { } popup)
            return;
        popup.onPurchased = onPurchased;
        popup.Object.SetActive(false);                      // it may still be closing
        UiController.Open(PageName);
    }

    protected override void OnEnabled()
    {
        isClosing = false;
        BattlePassProfile.TokenUpdate += Refresh;
        Refresh();
    }

    protected override void OnDisabled()
    {
        BattlePassProfile.TokenUpdate -= Refresh;
        parts.Video.OnHide();
    }

    private static void DrawTokens(Paper p, Vector2 size)
    {
        var middle = Shape.P(size.X / 2, size.Y / 2);
        Halo.Draw(p, Shape.Box(0, 0, size.X, size.Y, 16), middle, size.Y * 0.34f, 1);
        new Prize(1, static (p, at, r) =>
        {
            foreach (var (x, y) in new[] { (0f, -0.5f), (-0.52f, 0.36f), (0.52f, 0.36f) })
            {
                var place = at + Shape.P(x * r, y * r);
                p.Fill(Style.Mix(Icons.Color(Icon.Token), p.Ink, 0.45f), Icons.Outline(Icon.Token, place + Shape.P(0, r * 0.07f), r * 0.52f));
                Icons.Draw(p, Icon.Token, place, r * 0.52f);
            }
        }).Draw(p, middle, size.Y * 0.28f);
    }

    private static void Close() => UiController.Close(PageName);

    /// <summary>Shows the current offer, or a countdown until tokens are available again.</summary>
    private void Refresh()
    {
        if (isClosing) return;                              // keep showing the old offer while the popup closes
        if (BattlePassManager.CurrentSeasonSettings is not { } season)
        {
            Close();
            return;
        }

        bool isOffered = Profile.NumberTokenPurchases < season.LimitPurchasesTokens;
        parts.Answers.SetActive(isOffered);
        parts.Countdown.SetActive(!isOffered);
        float textHeight = isOffered ? Height : Height - CountdownBottom;
        var textRect = parts.Text.Rect;
        textRect.OffsetMin = textRect.OffsetMin with { Y = textRect.OffsetMax.Y - textHeight };

        if (isOffered)
        {
            ExtraLayerUI.I.ShowTopBarCounter(ResourceType.Gems);
            parts.Video.OnShow();
            var (count, price) = GetOffer(season);
            parts.Price.Text = NumberFormatHelper.Format(price);
            LocalizationItem.Set(parts.Text, "lbl_battlepass_token_text", NumberFormatHelper.Format(count));
            return;
        }

        LocalizationItem.Set(parts.Text, "lbl_battlepass_token_none");
        parts.CountdownTimer.StartTimer(Profile.PurchasesTokenResetTime + season.ResetTimePurchasesTokens.TimeSpan - TimeManager.UtcNow);
    }

    private void OnGemsClick()
    {
        if (parts.Frame.HasJustOpened) return;
        if (!CanBuy(out var season)) Close();
        else if (CurrencyManager.I.TrySpend(ResourceType.Gems, GetOffer(season).Price, new BpTokenSpendPlace()))
            GrantTokens();
    }

    private void OnVideoClick()
    {
        if (!CanBuy(out _))
        {
            Close();
            return;
        }
        parts.Video.OnClick(AdPlacement.Quest_update, isWatched =>
        {
            if (isWatched) GrantTokens();
        });
    }

    /// <summary>
    /// Returns the number of tokens on offer and their price in gems. Both are reduced proportionally if the full number would exceed the
    /// player's token limit.
    /// </summary>
    private static (int Count, int Price) GetOffer(BpSeasonSettings season)
    {
        int fullCount = season.NumberTokensReceive;
        int count = Math.Clamp(season.LimitTokenBp - Profile.TokensAmount, 1, fullCount);
        int roundedUpPrice = (season.PriceToken * count + fullCount - 1) / fullCount;
        return (count, roundedUpPrice);
    }

    /// <summary>
    /// Whether the player can buy tokens now. Check this on every click, because the season may have ended or the tokens may have been
    /// refilled in the meantime.
    /// </summary>
    /// <param name="season">The current season. Only valid if the method returns true.</param>
    private static bool CanBuy(out BpSeasonSettings season)
    {
        season = BattlePassManager.CurrentSeasonSettings!;
        return season is not null && Profile.TokensAmount < season.LimitTokenBp && Profile.NumberTokenPurchases < season.LimitPurchasesTokens;
    }

    private void GrantTokens()
    {
        Close();
        int before = Profile.TokensAmount;
        Profile.PurchaseAllTokens();
        int added = Profile.TokensAmount - before;
        var from = parts.Picture.Rect.ToWorld(new(parts.Picture.Rect.Rect.Center, 0));

        if (onPurchased is null) CurrencyManager.I.PlayAddAnimation(ResourceType.TokenBP, from, added);
        else onPurchased(from, added);
    }

    private sealed record Parts(
        PopupFrame Frame, Painting Picture, Label Text, SceneObject Countdown, UITimerCounter CountdownTimer,
        SceneObject Answers, Button Buy, Label Price, WatchRewardedVideoBlock Video);
}
