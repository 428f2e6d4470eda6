using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Ui;

namespace Kelthorn.Tutorial;

/// <summary>Draws the way that hits, and shows how one draws the string. The dots are gold while the shot would hit; in wind the way from before stays beside the new one.</summary>
public sealed class TutorialAimSubStep : DollFightSubStep
{
    private const int Dots = 18;

    private const float StepOfAim = 0.0005f;

    /// <summary>Of the wind's strip, where it says how hard it blows to the left.</summary>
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
            ShotTrajectory first = ShotTrajectory.Planned(You, Aim), own = ShotTrajectory.Of(You, You.AimBlend, You.AimPower);
            dots.Clear();
            if (wind != 0) dots.Show(first, wind: 0, Dots, DotLook.Former);
            if (You.IsAiming && MathUtils.IsAboveMinPower(You.AimPower) && own.Hits(Doll, wind)) dots.Show(own, wind, Dots, DotLook.Hit);
            else dots.Show(wind == 0 ? first : Against(wind, first), wind, Dots, DotLook.Way);
            yield return null;
        }
    }

    /// <summary>The shot that comes as high to the doll as the first one without wind.</summary>
    private static ShotTrajectory Against(float wind, ShotTrajectory first)
    {
        float way = Doll.Body.Position.X - first.Origin.X, height = first.HeightAfter(way, wind: 0);
        var now = first;
        while (now.HeightAfter(way, wind) < height && now.Aim < 1) now = now with { Aim = now.Aim + StepOfAim };
        return ShotTrajectory.Planned(You, now.Aim);
    }

    /// <summary>As long as he has a game pad in his hands.</summary>
    private static IEnumerator ExplainPad(TutorialGuide guide)
    {
        UITooltip? tip = null;
        while (true)
        {
            bool isWanted = Stage.Current.Input.IsPadInHand;
            if (isWanted && tip is null) tip = Explain(guide, RoundUI.I.WindBarObject.Rect, TooltipContents.Line("tutorial_aim_pad", GamepadCodeTable.NameOf(KeyAction.Shot)));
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
