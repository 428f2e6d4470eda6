using Kelthorn.Arrows;
using Kelthorn.Progression;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Asks the player to upgrade their first special arrow.</summary>
internal sealed class TutorialUpgradeArrowSubStep : TutorialSubStep
{
    private const ArrowheadType Arrow = ArrowheadType.Shard;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_13_begin;

    public override bool IsDone => Upgrade.Level > 1;

    /// <summary>Whether the player has already upgraded the arrow or can't afford the upgrade.</summary>
    internal static bool CanBeSkipped => Upgrade.Level > 1 || !Upgrade.IsAffordable;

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
