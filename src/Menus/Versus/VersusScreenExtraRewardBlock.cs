using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>After a battle: more coins for an advert. It hangs out from behind the card of what was won.</summary>
internal sealed class VersusScreenExtraRewardBlock : UIScript
{
    private const float Width = 340, Height = 126, Covered = 36, Top = 504, HideDelay = 0.6f, SlideSeconds = 0.25f, Slide = 90, StandingWidth = 252, TextSize = 36, SignSize = 48;

    private readonly Button button;
    private readonly HorizontalLayout row;
    private readonly Label text;
    private readonly WatchRewardedVideoBlock watch;
    private readonly RectTransform home;
    private int amount;
    private AdPlacement placement;
    private Action<int>? paid;
    private Vector2 rest;

    private VersusScreenExtraRewardBlock(Button button, HorizontalLayout row, Label text, WatchRewardedVideoBlock watch)
    {
        (this.button, this.row, this.text, this.watch, home) = (button, row, text, watch, (RectTransform)button.Rect.Parent!);
        button.Clicked += OnClick;
    }

    /// <summary>There are adverts, the player knows his way about, and he hasn't seen too many yet.</summary>
    public static bool IsOffered
    {
        get
        {
            if (!WatchRewardedVideoBlock.IsOffered) return false;
            var settings = Content.SettingsProvider.GetVersusScreenAdSettings();
            var profile = ProfileManager.Profile;
            int? firstStep = RemoteConfigManager.Instance.GetInt(RemoteConfigKey.VersusScreenExtraRewardButtonVersion) switch
            {
                1 => (int)settings.ShowButtonAfterTutorStepVersion1,
                2 => (int)settings.ShowButtonAfterTutorStepVersion2,
                _ => null,
            };
            return ((ProfileManager.IsTutorialCompleted && firstStep is not null) || profile.CurrentTutorStep >= firstStep) && profile.VersusScreenExtraRewardsProfile.IsExtraRewardAvailable();
        }
    }

    /// <param name="beside">Before what it hangs from is added there.</param>
    public static VersusScreenExtraRewardBlock Build(PageMaker make, RectTransform beside)
    {
        var button = new Button();
        var tab = make.Paper.Paint(
            beside, "Extra", () => button.State,
            static (p, size, state) => CardParts.Card(p, Box(0, 0, size.X, size.Y, Style.Round), Icons.Color(Icon.Video), CardParts.Show(state), CardParts.ButtonFace(p, state, gold: false)),
            "extra reward", overhang: 30);
        tab.IsTarget = true;
        tab.Object.Add(button);
        tab.Object.Add<ClickSound>();
        var row = tab.Object.Add(new HorizontalLayout { Spacing = 16, Alignment = new(0.5f) });
        make.Paper.Icon(tab.Rect, Icon.Video).Rect.SizeDelta = new(SignSize);
        var text = make.Paper.Tagged(tab.Rect, Icon.Coin, "", TextSize);
        return tab.Object.Add(new VersusScreenExtraRewardBlock(button, row, text, WatchRewardedVideoBlock.AddTo(make, button)));
    }

    /// <param name="paid">Hears of the coins, which the player has by then.</param>
    public void Setup(int amount, AdPlacement placement, Action<int> paid)
    {
        (this.amount, this.placement, this.paid) = (amount, placement, paid);
        text.Text = $"+{NumberFormatHelper.Format(amount)}";
        button.Rect.SetParent(home, keepWorld: false);
        button.Rect.SendToBack();
        button.Rect.Pivot = new(0.5f, 1);
        button.Rect.Anchor(0.5f, 1).SizeDelta = new(Width, Height);
        rest = new(0, -Top);
        row.Padding = new(0, Covered, 0, 0);
    }

    /// <summary>In the row of buttons instead.</summary>
    public void Stand(RectTransform page, float fromRight)
    {
        button.Rect.SetParent(page, keepWorld: false);
        button.Rect.Pivot = new(1, 0);
        button.Rect.Anchor(1, 0).SizeDelta = new(StandingWidth, MenuParts.Size);
        rest = new(-fromRight, Style.H - MenuParts.Row - MenuParts.Size);
        row.Padding = default;
    }

    public void Show()
    {
        Object.SetActive(true);
        button.Interactable = true;
        button.Rect.AnchoredPosition = rest + new Vector2(0, button.Rect.Pivot.Y == 1 ? Slide : -Slide);
        button.Rect.MoveTo(rest, SlideSeconds);
    }

    protected override void OnDisabled() => watch.OnHide();

    private void OnClick()
    {
        var (promised, pay) = (amount, paid);
        button.Interactable = false;
        watch.OnClick(placement, watched =>
        {
            if (!watched)
            {
                button.Interactable = true;
                return;
            }
            // One advert is enough.
            MobileAdsManager.Instance.Interstitial.Cancel();
            RewardLedger.Book(
                [new ResourceRewardData(ResourceType.Coins, promised, RarityType.Normal) { Source = ResourceGainSource.VersusScreenExtraReward }],
                static () => ProfileManager.Profile.VersusScreenExtraRewardsProfile.availableViews--);
            if (!IsRunning) return;                         // its page has gone
            pay?.Invoke(promised);
            RunDelayed(HideDelay, () => Object.SetActive(false));
        }, () => button.Interactable = true);
    }
}
