using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>
/// One lesson: the moment for it, what it shows then, and what the player has done when he has understood. It looks at the game and keeps nothing of its own, so it doesn't
/// matter which way he has come, or that he was away meanwhile.
/// </summary>
public abstract class TutorialSubStep
{
    public abstract TutorialSubStepId Id { get; }

    /// <summary>Whether this is the moment for it: the page is open. If it is for several lessons of a step, the last of them is given.</summary>
    public virtual bool IsNow => UiController.IsPageVisible(Page);

    /// <summary>Whether he has done it, whichever way. Lessons that only lead to the page of the next one needn't say it.</summary>
    public virtual bool IsDone => false;

    /// <summary>Where it is given.</summary>
    protected internal virtual string Page => "";

    /// <summary>Shows, locks and listens, all through the guide: it ends with the moment, and everything with it. When the moment comes again, so does this call.</summary>
    public abstract void StartSubStep(TutorialGuide guide);
}
