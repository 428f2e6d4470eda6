using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// A button that pays for watching an advert. There are none yet: as long as nothing <see cref="IsOffered"/>, it isn't seen, and whoever asks for it offers nothing.
/// </summary>
public sealed class WatchRewardedVideoBlock : UIScript
{
    private const float TipSeconds = 3;

    private readonly Button button;
    private readonly Label caption;
    private readonly UITooltipSpot tip;

    private WatchRewardedVideoBlock(Button button, Label caption, UITooltipSpot tip) => (this.button, this.caption, this.tip) = (button, caption, tip);

    public event Action? Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    /// <summary>Plays an advert, and tells whether it was watched to its end. Only the gallery and tests have some.</summary>
    public static Func<AdPlacement, bool>? Player
    {
        get;
        set
        {
            field = value;
            AppState.HasAdverts = IsOffered;
        }
    }

    public static bool IsOffered => Player is not null;

    public bool Interactable { set => button.Interactable = value; }

    public static WatchRewardedVideoBlock Build(PageMaker make, RectTransform parent, string key = "lbl_watch")
    {
        var button = make.Button(parent, key, Icon.Video);
        var tip = button.Object.Add(new UITooltipSpot { Content = TooltipContents.LocalizedText });
        return button.Object.Add(new WatchRewardedVideoBlock(button, button.Object.GetInChildren<Label>(inactiveToo: true)!, tip));
    }

    /// <summary>Its page has come.</summary>
    public void OnShow() => Object.SetActive(IsOffered);

    /// <summary>Its page goes.</summary>
    public void OnHide() => tip.Close();

    /// <param name="placement">What the advert pays for.</param>
    /// <param name="closed">Hears whether it was watched to its end.</param>
    /// <param name="failed">It couldn't be shown.</param>
    public void OnClick(AdPlacement placement, Action<bool>? closed, Action? failed = null)
    {
        if (Player is not null)
        {
            closed?.Invoke(Player(placement));
            return;
        }
        ShowTooltip("lbl_ads_ui_show_error");
        failed?.Invoke();
    }

    public void SetCaption(string text)
    {
        caption.Object.Get<LocalizationItem>()?.DestroyNow();
        caption.Text = text;
    }

    public void ShowTooltip(string key) => UITooltipManager.I.ShowTooltip(tip.Id, TooltipCloseMode.Timer, TipSeconds, button.Rect, key);
}
