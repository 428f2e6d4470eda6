using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Tutorial;

/// <summary>
/// Points at the player's level panel, which opens the level map. There, the player can claim the reward for their new level.
/// </summary>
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
        guide.Listen(() => plate.Strength.IsClickable = false, () => plate.Strength.IsClickable = true);    // so that every click opens the map
        guide.Report(AnalyticsEventType.TutorialLevelStart);
    }
}
