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
    /// <summary>Time between two updates of the badge, in seconds.</summary>
    private const float Period = 1;

    private readonly PaperBadge badge;

    private AdsRewardMenuButton(Button door, PaperBadge badge)
    {
        this.badge = badge;
        door.Clicked += static () =>
        {
            AnalyticsAggregator.LogEvent(AnalyticsEventType.RewardPopupOpen);
            AnalyticsAggregator.LogUiTestResult(MenuButtonClickId.free_reward);
            UiController.Open(RewardADSPopup.PageName);
        };
    }

    public static Button Build(PageMaker make, RectTransform parent)
    {
        var door = make.Door(parent, Icon.Present, "lbl_free");
        door.Object.Add(new AdsRewardMenuButton(door, make.Paper.Badge(door.Rect, news: true)));
        door.Object.Add(new UITooltipSpot { Content = TooltipContents.Key("lbl_tooltip_IsAvailableAdsReward"), Direction = TooltipDirection.Left });
        door.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.IsAvailableAdsReward,
            Screen = BottomMainUI.PageName,
            ResetScreen = RewardADSPopup.PageName,
        });
        return door;
    }

    protected override void OnEnabled() => StartRoutine(Count());

    /// <summary>Updates the badge regularly, because presents become available as time passes.</summary>
    private IEnumerator Count()
    {
        while (true)
        {
            badge.Show(FreePresents.Count);
            yield return Wait.Seconds(Period);
        }
    }
}
