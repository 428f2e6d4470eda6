using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>There is nothing more to do on a page for now, and what comes next is elsewhere.</summary>
public class TutorialWayOutSubStep(TutorialSubStepId id, string page) : TutorialSubStep
{
    public override TutorialSubStepId Id => id;

    protected internal override string Page => page;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(FindWayOut);
        guide.Listen(() => UITransitionEffect.TransitionStarted += guide.Complete, () => UITransitionEffect.TransitionStarted -= guide.Complete);     // once is enough
    }

    private protected RectTransform? FindWayOut() => UiController.GetPanel(page)?.Object.GetInChildren<AlwaysPressable>()?.Object.Rect;
}
