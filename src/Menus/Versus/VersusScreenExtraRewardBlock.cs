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

/// <summary>
/// Button that offers extra coins for watching an advert after a battle. Usually placed below the result card, which covers the button's
/// top edge.
/// </summary>
internal sealed class VersusScreenExtraRewardBlock : UIScript
{
    private const float Width = 340;
    private const float Height = 126;

    /// <summary>Height of the part of the button that is hidden behind the result card, in canvas units.</summary>
    private const float CoveredHeight = 36;

    private const float Top = 504;
    private const float HideDelay = 0.6f;
    private const float SlideSeconds = 0.25f;

    /// <summary>Distance that the button slides as it appears, in canvas units.</summary>
    private const float SlideDistance = 90;

    /// <summary>Width of the button while it is in the bottom row, in canvas units.</summary>
    private const float BottomRowWidth = 252;

    private const float TextSize = 36;
    private const float IconSize = 48;

    private readonly Button button;
    private readonly HorizontalLayout row;
    private readonly Label text;
    private readonly WatchRewardedVideoBlock watch;

    /// <summary>Parent of the button while it is placed below the result card.</summary>
    private readonly RectTransform hangingParent;

    private int amount;
    private AdPlacement placement;

    /// <summary>Called with the number of coins once the player has received them.</summary>
    private Action<int>? onGranted;

    /// <summary>Final position of the button after it has slid in.</summary>
    private Vector2 restPosition;

    private VersusScreenExtraRewardBlock(Button button, HorizontalLayout row, Label text, WatchRewardedVideoBlock watch)
    {
        (this.button, this.row, this.text, this.watch, hangingParent) = (button, row, text, watch, (RectTransform)button.Rect.Parent!);
        button.Clicked += OnClick;
    }

    /// <summary>
    /// Whether to offer the button. Adverts must be available, and the player must be far enough through the tutorial and have advert views
    /// left in the current period.
    /// </summary>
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

            bool isAdvanced = (ProfileManager.IsTutorialCompleted && firstStep is not null) || profile.CurrentTutorStep >= firstStep;
            return isAdvanced && profile.VersusScreenExtraRewardsProfile.IsExtraRewardAvailable();
        }
    }

    public static VersusScreenExtraRewardBlock Build(PageMaker make, RectTransform parent)
    {
        var button = new Button();
        var tab = make.Paper.Paint(
            parent,
            "Extra",
            () => button.State,
            static (p, size, state) =>
            {
                var shape = Box(0, 0, size.X, size.Y, Style.CornerRadius);
                CardParts.Card(p, shape, Icons.Color(Icon.Video), CardParts.GetStripHeight(state), CardParts.GetButtonColor(p, state, isGold: false));
            },
            "extra reward",
            overhang: 30);
        tab.IsPointerTarget = true;
        tab.Object.Add(button);
        tab.Object.Add<ClickSound>();

        var row = tab.Object.Add(new HorizontalLayout { Spacing = 16, Alignment = new(0.5f) });
        make.Paper.Icon(tab.Rect, Icon.Video).Rect.SizeDelta = new(IconSize);
        var text = make.Paper.IconLabel(tab.Rect, Icon.Coin, "", TextSize);
        return tab.Object.Add(new VersusScreenExtraRewardBlock(button, row, text, WatchRewardedVideoBlock.AddTo(make, button)));
    }

    /// <summary>Sets the offer and places the button below the result card.</summary>
    /// <param name="amount">Number of coins offered.</param>
    /// <param name="placement">Place in the game that shows the advert.</param>
    /// <param name="onGranted">Called with the number of coins once the player has received them.</param>
    public void Setup(int amount, AdPlacement placement, Action<int> onGranted)
    {
        this.amount = amount;
        this.placement = placement;
        this.onGranted = onGranted;
        text.Text = $"+{NumberFormatHelper.Format(amount)}";

        button.Rect.SetParent(hangingParent, keepWorld: false);
        button.Rect.SendToBack();
        button.Rect.Pivot = new(0.5f, 1);
        button.Rect.Anchor(0.5f, 1).SizeDelta = new(Width, Height);
        restPosition = new(0, -Top);
        row.Padding = new(0, CoveredHeight, 0, 0);
    }

    /// <summary>Moves the button to the bottom row of the screen. Call this after <see cref="Setup"/>.</summary>
    /// <param name="page">The versus screen.</param>
    /// <param name="rightMargin">Distance from the right edge of the screen, in canvas units.</param>
    public void MoveToBottomRow(RectTransform page, float rightMargin)
    {
        button.Rect.SetParent(page, keepWorld: false);
        button.Rect.Pivot = new(1, 0);
        button.Rect.Anchor(1, 0).SizeDelta = new(BottomRowWidth, MenuParts.RowHeight);
        restPosition = new(-rightMargin, Style.H - MenuParts.RowTop - MenuParts.RowHeight);
        row.Padding = default;
    }

    public void Show()
    {
        Object.SetActive(true);
        button.Interactable = true;
        button.Rect.AnchoredPosition = restPosition + new Vector2(0, button.Rect.Pivot.Y == 1 ? SlideDistance : -SlideDistance);
        button.Rect.MoveTo(restPosition, SlideSeconds);
    }

    protected override void OnDisabled() => watch.OnHide();

    private void OnClick()
    {
        int coins = amount;
        var notify = onGranted;
        button.Interactable = false;

        watch.OnClick(placement, watched =>
        {
            if (!watched)
            {
                button.Interactable = true;
                return;
            }

            // The player has just watched an advert, so there won't be another one after this battle.
            MobileAdsManager.Instance.Interstitial.Cancel();
            RewardLedger.Grant(
                [new ResourceRewardData(ResourceType.Coins, coins, RarityType.Normal) { Source = ResourceGainSource.VersusScreenExtraReward }],
                static () => ProfileManager.Profile.VersusScreenExtraRewardsProfile.availableViews--);

            if (!IsRunning) return;                         // the page has been closed
            notify?.Invoke(coins);

            RunDelayed(HideDelay, () => PaperMotion.Fade(Object, show: false));
        }, () => button.Interactable = true);
    }
}
