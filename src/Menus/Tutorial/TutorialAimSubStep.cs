using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>
/// Teaches the player to aim. Dots show a trajectory that hits the training dummy. They turn gold when the player's own aim would hit. In
/// wind, the trajectory without wind is also shown for comparison.
/// </summary>
public sealed class TutorialAimSubStep : DollFightSubStep
{
    private const int Dots = 18;

    /// <summary>Accuracy of the search for an aim that compensates for the wind.</summary>
    private const float StepOfAim = 0.0005f;

    /// <summary>Width of the part of the wind bar that shows wind to the left, as a fraction of the bar's width.</summary>
    private const float HeadwindMark = 0.4f;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_3_begin;

    protected override bool IsMoment => (Zoom.WasUsed || !IsFirstTurn) && !Zoom.IsZoomed;

    public override void StartSubStep(TutorialGuide guide)
    {
        if (IsFirstTurn) HoldArrows(guide, alpha: 1);

        var board = RoundUI.I;
        guide.Listen(() => board.ShowTrackDots = false, () => board.ShowTrackDots = true);

        var dots = Draw(guide, new TutorDotBar { World = LevelController.PaperWorld });
        guide.StartRoutine(ShowWay(dots));

        var hint = new SceneObject("String", guide.Layer);
        hint.Rect.Stretch();
        hint.Add(new TutorialStringHint { World = LevelController.PaperWorld, Archer = You, Aim = Aim });

        if (PlayTerms.I.GetWind() == 0) guide.StartRoutine(ExplainPad(guide));
        else ExplainWind(guide);
    }

    private static void ExplainWind(TutorialGuide guide)
    {
        var lee = new SceneObject("Where it blows to", RoundUI.I.WindBarObject.Rect);
        lee.Rect.Stretch(right: RoundUI.I.WindBarObject.Rect.Width * (1 - HeadwindMark));
        guide.Listen(static () => { }, () => lee.Destroy());
        Explain(guide, lee.Rect, TooltipContents.Line("tutorial_wind"));
    }

    private static IEnumerator ShowWay(TutorDotBar dots)
    {
        while (true)
        {
            float wind = ShotTrajectory.WindFor(You);
            var first = ShotTrajectory.Planned(You, Aim);
            var own = ShotTrajectory.Of(You, You.AimBlend, You.AimPower);
            dots.Clear();
            if (wind != 0) dots.Show(first, wind: 0, Dots, DotLook.Former);

            bool willHit = You.IsAiming && MathUtils.IsAboveMinPower(You.AimPower) && own.Hits(Doll, wind);
            if (willHit) dots.Show(own, wind, Dots, DotLook.Hit);
            else dots.Show(wind == 0 ? first : Against(wind, first), wind, Dots, DotLook.Way);
            yield return null;
        }
    }

    /// <summary>
    /// Adjusts a shot for wind. The arrow reaches the training dummy at the same height as the original shot without wind.
    /// </summary>
    private static ShotTrajectory Against(float wind, ShotTrajectory first)
    {
        float way = Doll.Body.Position.X - first.Origin.X;
        float height = first.HeightAfter(way, wind: 0);
        var now = first;
        while (now.HeightAfter(way, wind) < height && now.Aim < 1) now = now with { Aim = now.Aim + StepOfAim };
        return ShotTrajectory.Planned(You, now.Aim);
    }

    /// <summary>Shows a tooltip on how to aim with a game pad, for as long as the player is using one.</summary>
    private static IEnumerator ExplainPad(TutorialGuide guide)
    {
        UITooltip? tip = null;
        while (true)
        {
            bool isWanted = Stage.Current.Input.IsPadInHand;
            if (isWanted && tip is null)
            {
                var text = TooltipContents.Line("tutorial_aim_pad", GamepadCodeTable.NameOf(KeyAction.Shot));
                tip = Explain(guide, RoundUI.I.WindBarObject.Rect, text);
            }
            if (!isWanted && tip is not null)
            {
                tip.CloseImmediately();
                tip = null;
            }
            yield return null;
        }
    }

    private static UITooltip Explain(TutorialGuide guide, RectTransform what, TooltipContent content)
    {
        var spot = guide.Object.Add(new UITooltipSpot { Content = content, ClosingType = TooltipCloseMode.Permanent, Direction = TooltipDirection.Top });
        return UITooltip.Build(guide.Layer, spot, TooltipCloseMode.Permanent, 0, what, []);
    }
}
