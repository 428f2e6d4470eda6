using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>
/// Teaches the player to aim. Dots show a trajectory that hits the training dummy. They turn gold when the player's own aim would hit. If
/// there is wind, a second row of dots shows the trajectory without wind for comparison.
/// </summary>
public sealed class TutorialAimSubStep : FirstBattleSubStep
{
    private const int DotCount = 18;

    /// <summary>
    /// Increment used when searching for an aim that compensates for the wind. Aim ranges from 0 (straight down) to 1 (straight up).
    /// </summary>
    private const float AimStep = 0.0005f;

    /// <summary>Width of the section for headwind at the left end of the wind bar, as a fraction of the bar's width.</summary>
    private const float HeadwindFraction = 0.4f;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_3_begin;

    protected override bool FitsBattleState => (Zoom.WasUsed || !IsFirstTurn) && !Zoom.IsZoomed;

    public override void StartSubStep(TutorialGuide guide)
    {
        if (IsFirstTurn) DisableArrowBar(guide, alpha: 1);

        var hud = RoundUI.I;
        guide.Listen(() => hud.ShowTrackDots = false, () => hud.ShowTrackDots = true);

        var dots = AddDrawing(guide, new TutorDotBar { World = LevelController.PaperWorld });
        guide.StartRoutine(ShowTrajectories(dots));

        var hint = new SceneObject("String", guide.Layer);
        hint.Rect.Stretch();
        hint.Add(new TutorialStringHint { World = LevelController.PaperWorld, Archer = You, Aim = Aim });

        if (PlayTerms.I.GetWind() == 0) guide.StartRoutine(ExplainPad(guide));
        else ExplainWind(guide);
    }

    private static void ExplainWind(TutorialGuide guide)
    {
        var headwindArea = new SceneObject("Where it blows to", RoundUI.I.WindBarObject.Rect);
        headwindArea.Rect.Stretch(right: RoundUI.I.WindBarObject.Rect.Width * (1 - HeadwindFraction));
        guide.Listen(static () => { }, () => headwindArea.Destroy());
        AddTooltip(guide, headwindArea.Rect, TooltipContents.Line("tutorial_wind"));
    }

    private static IEnumerator ShowTrajectories(TutorDotBar dots)
    {
        while (true)
        {
            float wind = ShotTrajectory.GetWind(You);
            var windlessShot = ShotTrajectory.ForFullDraw(You, Aim);
            var playerShot = ShotTrajectory.Of(You, You.AimBlend, You.AimPower);
            dots.Clear();
            if (wind != 0) dots.AddRow(windlessShot, wind: 0, DotCount, TrajectoryKind.WindlessShot);

            bool willHit = You.IsAiming && MathUtils.IsAboveMinPower(You.AimPower) && playerShot.Hits(Dummy, wind);
            if (willHit) dots.AddRow(playerShot, wind, DotCount, TrajectoryKind.Hit);
            else dots.AddRow(wind == 0 ? windlessShot : CompensateForWind(wind, windlessShot), wind, DotCount, TrajectoryKind.SuggestedShot);
            yield return null;
        }
    }

    /// <summary>
    /// Returns the shot with its aim raised to compensate for headwind, so that the arrow reaches the training dummy at the same height as
    /// without wind.
    /// </summary>
    private static ShotTrajectory CompensateForWind(float wind, ShotTrajectory windlessShot)
    {
        float distance = Dummy.Body.Position.X - windlessShot.Origin.X;
        float height = windlessShot.GetHeightAt(distance, wind: 0);
        var shot = windlessShot;
        while (shot.GetHeightAt(distance, wind) < height && shot.Aim < 1) shot = shot with { Aim = shot.Aim + AimStep };
        return ShotTrajectory.ForFullDraw(You, shot.Aim);
    }

    /// <summary>Shows a tooltip about aiming with a gamepad whenever the player is using one.</summary>
    private static IEnumerator ExplainPad(TutorialGuide guide)
    {
        UITooltip? tip = null;
        while (true)
        {
            bool isPadInHand = Stage.Current.Input.IsUsingPad;
            if (isPadInHand && tip is null)
            {
                var text = TooltipContents.Line("tutorial_aim_pad", GamepadCodeTable.GetButtonLabel(KeyAction.Shot));
                tip = AddTooltip(guide, RoundUI.I.WindBarObject.Rect, text);
            }

            if (!isPadInHand && tip is not null)
            {
                tip.CloseImmediately();
                tip = null;
            }

            yield return null;
        }
    }

    private static UITooltip AddTooltip(TutorialGuide guide, RectTransform target, TooltipContent content)
    {
        var spot = guide.Object.Add(new UITooltipSpot { Content = content, ClosingType = TooltipCloseMode.Permanent, Direction = TooltipDirection.Top });
        return UITooltip.Build(guide.Layer, spot, TooltipCloseMode.Permanent, 0, target, []);
    }
}
