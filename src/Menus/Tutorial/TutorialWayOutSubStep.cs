using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at a page's back or close button when the next lesson is on another page.</summary>
public class TutorialWayOutSubStep(TutorialSubStepId id, string page) : TutorialSubStep
{
    public override TutorialSubStepId Id => id;

    protected internal override string Page => page;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(FindWayOut);

        // The lesson is done once the player has left the page. They may return later without being sent away again.
        guide.Listen(() => UITransitionEffect.TransitionStarted += guide.Complete, () => UITransitionEffect.TransitionStarted -= guide.Complete);
    }

    private protected RectTransform? FindWayOut() => UiController.GetPanel(page)?.Object.GetInChildren<AlwaysPressable>()?.Object.Rect;
}
