using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// A button that pays for watching an advert; a clock on it says that none is ready yet. As long as nothing <see cref="IsOffered"/>, it isn't seen, and whoever asks for it
/// offers nothing.
/// </summary>
public sealed class WatchRewardedVideoBlock : UIScript
{
    private const float TipDelay = 0.1f, TipSeconds = 3, FadeSeconds = 0.15f, LongLoadSeconds = 30, SignSize = 30, SignInset = 22;

    private readonly Button button;
    private readonly Label? caption;
    private readonly UITooltipSpot tip;
    private readonly Painting progress;
    private WatchVideoBlockState state;
    private float loadSeconds;

    private WatchRewardedVideoBlock(Button button, Label? caption, UITooltipSpot tip, Painting progress) =>
        (this.button, this.caption, this.tip, this.progress) = (button, caption, tip, progress);

    private enum WatchVideoBlockState { None, Active, Loading }

    public event Action? Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    public static bool IsOffered => AppState.HasAdverts;

    public bool Interactable { set => button.Interactable = value; }

    /// <summary>Several stand on one page, which needn't say the same as often.</summary>
    public bool IsSilent { get; init; }

    private static MobileAdsRewardedUnit Adverts => MobileAdsManager.Instance.RewardedUnit;

    public static WatchRewardedVideoBlock Build(PageMaker make, RectTransform parent, string key = "lbl_watch", bool isSilent = false)
    {
        var button = make.Button(parent, key, Icon.Video);
        return Add(make, button.Object, button, button.Object.GetInChildren<Label>(inactiveToo: true), isSilent);
    }

    /// <summary>For a button that only sometimes costs an advert. It is heard itself; this is to be asked.</summary>
    public static WatchRewardedVideoBlock AddTo(PageMaker make, Button button)
    {
        var place = new SceneObject("Advert", button.Rect);
        place.Rect.Stretch();
        place.Add(new LayoutElement { IsIgnored = true });
        return Add(make, place, button, caption: null, isSilent: false);
    }

    /// <summary>Its page has come.</summary>
    public void OnShow() => Object.SetActive(IsOffered);

    /// <summary>Its page goes.</summary>
    public void OnHide() => tip.Close();

    /// <param name="placement">What the advert pays for.</param>
    /// <param name="closed">Hears once whether it was watched to its end.</param>
    /// <param name="failed">There is none, or it couldn't be shown.</param>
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

    /// <summary>Gives something for an advert. The button is off meanwhile, and for good once it was watched to its end.</summary>
    public void OnClick(AdPlacement placement, Action give)
    {
        Interactable = false;
        OnClick(placement, watched =>
        {
            if (watched) give();
            else Interactable = true;
        }, () => Interactable = true);
    }

    public void SetCaption(string text)
    {
        caption!.Object.Get<LocalizationItem>()?.DestroyNow();
        caption.Text = text;
    }

    public void ShowTooltip(string key)
    {
        if (IsRunning) RunDelayed(TipDelay, () => UITooltipManager.I.ShowTooltip(tip.Id, TooltipCloseMode.Timer, TipSeconds, button.Rect, key));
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
            UITooltipManager.I.ShowTooltip(tip.Id, TooltipCloseMode.TimerOrClick, 0, button.Rect, "lbl_ads_ui_loading_took_too_long");
    }

    private static WatchRewardedVideoBlock Add(PageMaker make, SceneObject place, Button button, Label? caption, bool isSilent)
    {
        var tip = place.Add(new UITooltipSpot { Content = TooltipContents.LocalizedText });
        var progress = make.Paper.Icon(place.Rect, Icon.Clock);
        progress.Object.Add(new LayoutElement { IsIgnored = true });
        progress.Rect.SizeDelta = new(SignSize);
        progress.Rect.Anchor(1, 1).AnchoredPosition = new(-SignInset);
        progress.Alpha = 0;
        return place.Add(new WatchRewardedVideoBlock(button, caption, tip, progress) { IsSilent = isSilent });
    }

    /// <summary>At once when the page comes, else it is seen to change.</summary>
    private void SetState(WatchVideoBlockState next)
    {
        if (next == state) return;
        float alpha = next == WatchVideoBlockState.Loading ? 1 : 0;
        if (state == WatchVideoBlockState.None) progress.Alpha = alpha;
        else progress.FadeTo(alpha, FadeSeconds);
        if (next == WatchVideoBlockState.Active && loadSeconds >= LongLoadSeconds) tip.Close();
        (state, loadSeconds) = (next, 0);
    }
}
