using Kelthorn.Profile;

namespace Kelthorn.Tutorial;

/// <summary>First lesson of the tutorial. Points at the magnifier button, which zooms out to show the whole field.</summary>
public sealed class TutorialDollFightSubStep : FirstBattleSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_1_begin;

    protected override bool FitsBattleState => IsFirstTurn && !Zoom.WasUsed;

    public override void StartSubStep(TutorialGuide guide)
    {
        // Players who already have a profile in the cloud shouldn't have to repeat the tutorial.
        SaveDataTransfer.I.TryLoadFromCloud();

        DisableAiming(guide);
        DisableArrowBar(guide, alpha: 0);
        Point(guide, static () => Zoom.ButtonRect);
    }
}
