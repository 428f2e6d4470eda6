using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Tutorial;

/// <summary>Leads to the level map, where the first new level brings something.</summary>
public sealed class TutorialLevelMapRewardSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_15_begin;

    public override bool IsNow => base.IsNow && ProfileManager.Profile.LevelRewardIsAvailable;

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        var plate = PlayerLevelPanel.I;
        guide.Point(() => plate.Object.Rect, "AvailableLevelRewardTutorialTooltip");
        guide.Lock(TopMainUI.PageName, BottomMainUI.PageName);
        guide.Listen(() => plate.Strength.IsClickable = false, () => plate.Strength.IsClickable = true);
        guide.Report(AnalyticsEventType.TutorialLevelStart);
    }
}
