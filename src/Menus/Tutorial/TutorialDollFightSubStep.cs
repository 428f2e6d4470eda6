using Kelthorn.Profile;

namespace Kelthorn.Tutorial;

/// <summary>Leads to the magnifier: first one looks over the field.</summary>
public sealed class TutorialDollFightSubStep : DollFightSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_1_begin;

    protected override bool IsMoment => IsFirstTurn && !Zoom.WasUsed;

    public override void StartSubStep(TutorialGuide guide)
    {
        SaveDataTransfer.I.TryLoadFromCloud();
        HoldBow(guide);
        HoldArrows(guide, alpha: 0);
        Point(guide, static () => Zoom.Face);
    }
}
