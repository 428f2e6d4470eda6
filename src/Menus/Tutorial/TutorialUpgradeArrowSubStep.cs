using Kelthorn.Arrows;
using Kelthorn.Progression;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>The player makes his new arrow better.</summary>
internal sealed class TutorialUpgradeArrowSubStep : TutorialSubStep
{
    private const ArrowheadType Arrow = ArrowheadType.Shard;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_13_begin;

    public override bool IsDone => Upgrade.Level > 1;

    /// <summary>He has done it, or he can't pay for it.</summary>
    internal static bool IsNeedless => Upgrade.Level > 1 || !Upgrade.IsAffordable;

    protected internal override string Page => UpgradeScreen.PageName;

    private static Upgrade Upgrade => new(UpgradeItemType.Arrows, Arrow);

    private static UpgradeScreen Workshop => UiController.GetPanel<UpgradeScreen>(UpgradeScreen.PageName)!;

    public override void StartSubStep(TutorialGuide guide)
    {
        Workshop.ShowArrow(Arrow);
        guide.Point(static () => Workshop.GetUpgradeButton.Rect);
        guide.Lock(UpgradeScreen.PageName);
    }
}
