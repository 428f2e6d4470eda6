using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Level;

namespace Kelthorn.Tutorial;

/// <summary>The whole field: there the doll stands, and this is the way. It ends by itself, or with a click.</summary>
public sealed class TutorialDollSetupSubStep : DollFightSubStep
{
    private const float Duration = 2.5f;

    /// <summary>Until the camera has come to rest.</summary>
    private const float Glide = 0.35f;

    /// <summary>The dots end so far before the doll, outside of the ring.</summary>
    private const float Gap = 1.9f;

    private const int Dots = 40;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_2_begin;

    protected override bool IsMoment => IsFirstTurn && Zoom.IsZoomed;

    public override void StartSubStep(TutorialGuide guide)
    {
        HoldBow(guide);
        HoldArrows(guide, alpha: 0);
        guide.StartRoutine(Look(guide));
    }

    private static IEnumerator Look(TutorialGuide guide)
    {
        yield return Engine.Wait.Seconds(Glide);
        Draw(guide, new TutorDotBar { World = LevelController.PaperWorld }).Show(ShotTrajectory.Planned(You, Aim), wind: 0, Dots, DotLook.Way, until: Doll.Body.Position.X - Gap);
        Draw(guide, new TutorialAimTarget { World = LevelController.PaperWorld, Target = Doll.Body });
        yield return Engine.Wait.Seconds(Duration);
        Zoom.OnEmptyClick();
    }
}
