using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>The main menu button that opens the popup with free presents. A badge shows how many the player can collect now.</summary>
internal sealed class AdsRewardMenuButton : UIScript
{
    /// <summary>Time between badge updates, in seconds.</summary>
    private const float UpdateInterval = 1;

    private readonly PaperBadge badge;

    private AdsRewardMenuButton(Button button, PaperBadge badge)
    {
        this.badge = badge;
        button.Clicked += static () =>
        {
            AnalyticsAggregator.LogEvent(AnalyticsEventType.RewardPopupOpen);
            AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.free_reward);
            UiController.Open(RewardADSPopup.PageName);
        };
    }

    public static Button Build(PageMaker make, RectTransform parent)
    {
        var button = make.PageButton(parent, Icon.Present, "lbl_free");
        button.Object.Add(new AdsRewardMenuButton(button, make.Paper.Badge(button.Rect, isHighlighted: true)));
        button.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_IsAvailableAdsReward"), Direction = TooltipDirection.Left });
        button.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.IsAvailableAdsReward,
            Screen = BottomMainUI.PageName,
            ResetScreen = RewardADSPopup.PageName,
        });
        return button;
    }

    protected override void OnEnabled() => StartRoutine(UpdateBadge());

    /// <summary>Updates the badge regularly, because presents become available as time passes.</summary>
    private IEnumerator UpdateBadge()
    {
        while (true)
        {
            badge.Show(FreePresents.Count);
            yield return Wait.Seconds(UpdateInterval);
        }
    }
}
