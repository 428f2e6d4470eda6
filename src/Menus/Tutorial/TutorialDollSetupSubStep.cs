using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Level;

namespace Kelthorn.Tutorial;

/// <summary>
/// Highlights the training dummy and a trajectory that hits it while the camera is zoomed out. The camera zooms in again after a moment or
/// when the player clicks.
/// </summary>
public sealed class TutorialDollSetupSubStep : FirstBattleSubStep
{
    /// <summary>How long the training dummy and the trajectory are highlighted, in seconds.</summary>
    private const float HighlightTime = 2.5f;

    /// <summary>How long the camera takes to zoom out, in seconds.</summary>
    private const float ZoomTime = 0.35f;

    /// <summary>
    /// Horizontal gap between the last dot and the training dummy, in world units. Keeps the dots outside the ring around the dummy.
    /// </summary>
    private const float DotMargin = 1.9f;

    private const int DotCount = 40;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_2_begin;

    protected override bool FitsBattleState => IsFirstTurn && Zoom.IsZoomed;

    public override void StartSubStep(TutorialGuide guide)
    {
        DisableAiming(guide);
        DisableArrowBar(guide, alpha: 0);
        guide.StartRoutine(HighlightTarget(guide));
    }

    private static IEnumerator HighlightTarget(TutorialGuide guide)
    {
        yield return Engine.Wait.Seconds(ZoomTime);

        var dots = AddDrawing(guide, new TutorDotBar { World = LevelController.PaperWorld });
        dots.AddRow(ShotTrajectory.ForFullDraw(You, Aim), wind: 0, DotCount, TrajectoryKind.SuggestedShot, maxX: Dummy.Body.Position.X - DotMargin);
        AddDrawing(guide, new TutorialAimTarget { World = LevelController.PaperWorld, Target = Dummy.Body });

        yield return Engine.Wait.Seconds(HighlightTime);
        Zoom.OnEmptyClick();
    }
}
