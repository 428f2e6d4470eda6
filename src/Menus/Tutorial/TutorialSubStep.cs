using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>
/// Base class for tutorial lessons. A lesson defines when it applies, what it shows and when it is done. Lessons derive all this from the
/// game state and store nothing themselves, so players can leave a lesson and come back at any time.
/// </summary>
public abstract class TutorialSubStep
{
    public abstract TutorialSubStepId Id { get; }

    /// <summary>
    /// Whether the lesson currently applies. By default, it applies while its page is visible. If several lessons of a step apply, the last
    /// of them is shown.
    /// </summary>
    public virtual bool IsNow => UiController.IsPageVisible(Page);

    /// <summary>
    /// Whether the player has done what the lesson asks for. Lessons that only lead to another page don't need to override this.
    /// </summary>
    public virtual bool IsDone => false;

    /// <summary>Name of the page on which the lesson is shown.</summary>
    protected internal virtual string Page => "";

    /// <summary>
    /// Starts the lesson. Use the guide for everything that the lesson shows, locks or subscribes to, because the guide undoes all this
    /// when the lesson ends. Called again each time the player returns to the lesson.
    /// </summary>
    public abstract void StartSubStep(TutorialGuide guide);
}
