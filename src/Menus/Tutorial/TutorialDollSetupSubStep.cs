using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Level;

namespace Kelthorn.Tutorial;

/// <summary>
/// Shows the player the training dummy and a trajectory that hits it, while the whole field is visible. The view zooms in again after a
/// moment or when the player clicks.
/// </summary>
public sealed class TutorialDollSetupSubStep : DollFightSubStep
{
    /// <summary>How long the training dummy and the trajectory are highlighted, in seconds.</summary>
    private const float Duration = 2.5f;

    /// <summary>Time that the camera needs to zoom out, in seconds.</summary>
    private const float Glide = 0.35f;

    /// <summary>
    /// Distance between the last dot and the training dummy, in world units. Keeps the dots outside the ring around the dummy.
    /// </summary>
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

        var dots = Draw(guide, new TutorDotBar { World = LevelController.PaperWorld });
        dots.Show(ShotTrajectory.Planned(You, Aim), wind: 0, Dots, DotLook.Way, until: Doll.Body.Position.X - Gap);
        Draw(guide, new TutorialAimTarget { World = LevelController.PaperWorld, Target = Doll.Body });

        yield return Engine.Wait.Seconds(Duration);
        Zoom.OnEmptyClick();
    }
}
