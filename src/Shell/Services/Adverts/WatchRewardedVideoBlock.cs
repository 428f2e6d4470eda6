using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Button for watching an advert in return for a reward. A clock icon shows that no advert is ready yet. While <see cref="IsOffered"/> is
/// false, the button is hidden, and pages must not offer any rewards for adverts.
/// </summary>
public sealed class WatchRewardedVideoBlock : UIScript
{
    /// <summary>Delay before a tooltip appears, in seconds.</summary>
    private const float TooltipDelay = 0.1f;

    /// <summary>How long a tooltip stays visible, in seconds.</summary>
    private const float TooltipSeconds = 3;

    /// <summary>Duration of the clock icon's fade, in seconds.</summary>
    private const float FadeSeconds = 0.15f;

    /// <summary>Loading time after which a tooltip says that the advert is taking too long, in seconds.</summary>
    private const float LongLoadSeconds = 30;

    private const float IconSize = 30, IconInset = 22; // size of the clock icon and its distance from the corner, in canvas units

    private readonly Button button;
    private readonly Label? caption;
    private readonly UITooltipSpot tooltipSpot;
    private readonly Painting clockIcon;
    private WatchVideoBlockState state;
    private float loadSeconds;

    private WatchRewardedVideoBlock(Button button, Label? caption, UITooltipSpot tooltipSpot, Painting clockIcon) =>
        (this.button, this.caption, this.tooltipSpot, this.clockIcon) = (button, caption, tooltipSpot, clockIcon);

    private enum WatchVideoBlockState { None, Active, Loading }

    public event Action? Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    /// <summary>Whether the game can show adverts at all.</summary>
    public static bool IsOffered => AppState.HasAdverts;

    public bool Interactable { set => button.Interactable = value; }

    /// <summary>Whether to omit the tooltips about slow loading and errors. Use this if a page has several of these buttons.</summary>
    public bool IsSilent { get; init; }

    private static MobileAdsRewardedUnit Adverts => MobileAdsManager.Instance.RewardedUnit;

    public static WatchRewardedVideoBlock Build(PageMaker make, RectTransform parent, string key = "lbl_watch", bool isSilent = false)
    {
        var button = make.Button(parent, key, Icon.Video);
        return Add(make, button.Object, button, button.Object.GetInChildren<Label>(includeInactive: true), isSilent);
    }

    /// <summary>
    /// Adds the clock icon and tooltips to an existing button that only sometimes requires an advert. The caller handles the button's
    /// clicks, and calls <see cref="OnClick(AdPlacement, Action{bool}?, Action?)"/> when an advert is required.
    /// </summary>
    public static WatchRewardedVideoBlock AddTo(PageMaker make, Button button)
    {
        var container = new SceneObject("Advert", button.Rect);
        container.Rect.Stretch();
        container.Add(new LayoutElement { IsIgnored = true });
        return Add(make, container, button, caption: null, isSilent: false);
    }

    /// <summary>Shows the button if the game has adverts, and hides it otherwise. Call this when the page opens.</summary>
    public void OnShow() => Object.SetActive(IsOffered);

    /// <summary>Closes the tooltip. Call this when the page closes.</summary>
    public void OnHide() => tooltipSpot.Close();

    /// <summary>Shows an advert. If none is ready, requests one and tells the player to wait.</summary>
    /// <param name="placement">Place in the game that shows the advert.</param>
    /// <param name="closed">Called when the advert has closed. The argument is whether the player has earned the reward.</param>
    /// <param name="failed">Called if no advert is ready or it can't be shown.</param>
    public void OnClick(AdPlacement placement, Action<bool>? closed, Action? failed = null)
    {
        var adverts = Adverts;
        if (adverts.Show(placement))
        {
            adverts.Closed += OnClosed;
            adverts.ShowFailed += OnShowFailed;
            return;
        }

        if (loadSeconds < LongLoadSeconds) ShowTooltip("lbl_ads_ui_loading");
        adverts.TryRequestLoad();
        failed?.Invoke();

        void OnClosed(AdPlacement _, bool isRewarded)
        {
            Forget();
            closed?.Invoke(isRewarded);
        }

        void OnShowFailed(AdPlacement _)
        {
            Forget();
            if (!IsSilent) ShowTooltip("lbl_ads_ui_show_error");
            failed?.Invoke();
        }

        void Forget()
        {
            adverts.Closed -= OnClosed;
            adverts.ShowFailed -= OnShowFailed;
        }
    }

    /// <summary>
    /// Shows an advert and gives the player a reward for watching it. Disables the button, and enables it again only if the player hasn't
    /// earned the reward.
    /// </summary>
    /// <param name="placement">Place in the game that shows the advert.</param>
    /// <param name="giveReward">Called if the player has earned the reward.</param>
    public void OnClick(AdPlacement placement, Action giveReward)
    {
        Interactable = false;
        OnClick(placement, watched =>
        {
            if (watched) giveReward();
            else Interactable = true;
        }, () => Interactable = true);
    }

    /// <summary>Replaces the button's localised caption with a fixed string.</summary>
    public void SetCaption(string text)
    {
        caption!.Object.Get<LocalizationItem>()?.DestroyNow();
        caption.Text = text;
    }

    /// <summary>Shows a tooltip next to the button for a few seconds.</summary>
    /// <param name="key">Localisation key of the tooltip's text.</param>
    public void ShowTooltip(string key)
    {
        if (!IsRunning) return;
        RunDelayed(TooltipDelay, () => UITooltipManager.I.ShowTooltip(tooltipSpot.Id, TooltipCloseMode.Timer, TooltipSeconds, button.Rect, key));
    }

    protected override void OnDisabled() => state = WatchVideoBlockState.None;

    protected override void OnFrame()
    {
        if (!IsOffered) return;
        SetState(Adverts.IsLoaded ? WatchVideoBlockState.Active : WatchVideoBlockState.Loading);
        if (state != WatchVideoBlockState.Loading) return;

        bool wasLong = loadSeconds >= LongLoadSeconds;
        loadSeconds += Time.Delta;
        if (!wasLong && loadSeconds >= LongLoadSeconds && !IsSilent)
            UITooltipManager.I.ShowTooltip(tooltipSpot.Id, TooltipCloseMode.TimerOrClick, 0, button.Rect, "lbl_ads_ui_loading_took_too_long");
    }

    private static WatchRewardedVideoBlock Add(PageMaker make, SceneObject container, Button button, Label? caption, bool isSilent)
    {
        var tooltipSpot = container.Add(new UITooltipSpot { Content = TooltipContents.LocalizedText });
        var clockIcon = make.Paper.Icon(container.Rect, Icon.Clock);
        clockIcon.Object.Add(new LayoutElement { IsIgnored = true });
        clockIcon.Rect.SizeDelta = new(IconSize);
        clockIcon.Rect.Anchor(1, 1).AnchoredPosition = new(-IconInset);
        clockIcon.Alpha = 0;
        return container.Add(new WatchRewardedVideoBlock(button, caption, tooltipSpot, clockIcon) { IsSilent = isSilent });
    }

    /// <summary>Sets the state and shows or hides the clock icon. The icon fades, unless the page has just opened.</summary>
    private void SetState(WatchVideoBlockState next)
    {
        if (next == state) return;
        float alpha = next == WatchVideoBlockState.Loading ? 1 : 0;
        if (state == WatchVideoBlockState.None) clockIcon.Alpha = alpha;
        else clockIcon.FadeTo(alpha, FadeSeconds);
        if (next == WatchVideoBlockState.Active && loadSeconds >= LongLoadSeconds) tooltipSpot.Close();
        state = next;
        loadSeconds = 0;
    }
}
