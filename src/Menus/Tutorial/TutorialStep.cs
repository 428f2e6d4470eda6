using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Morvek.Common;

namespace Kelthorn.Tutorial;

/// <summary>
/// Tutorial step made up of one or more lessons. The profile stores the player's current step, but not the current lesson.
/// </summary>
/// <param name="id">ID of the step. Its numeric value is the step's index in the tutorial.</param>
/// <param name="subSteps">
/// The step's lessons, in order. If several lessons apply at once, the last of them is shown. The step ends when the final lesson is done.
/// </param>
public sealed class TutorialStep(TutorialStepId id, params IReadOnlyList<TutorialSubStep> subSteps)
{
    private readonly HashSet<TutorialSubStep> doneSubSteps = [];
    private TutorialSubStep? currentSubStep;
    private TutorialGuide? guide;

    public TutorialStepId StepId => id;

    public SceneId Scene { get; init; } = SceneId.Start;

    /// <summary>Called to load the step's scene. Opens the home page by default.</summary>
    public Action LoadScene { get; init; } = static () =>
    {
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        SceneLoader.LoadScene(SceneId.Start);
    };

    /// <summary>How much of the top bar and the home page is visible during the step, each from 1 (least) to 3 (everything).</summary>
    public (int Top, int Bottom) VisibleParts { get; init; } = (1, 1);

    /// <summary>
    /// Returns whether the rest of the step can be skipped, because the player has already reached its goal or can't reach it now. Checked
    /// between lessons and when the tutorial restarts.
    /// </summary>
    public Func<bool> IsOver { get; init; } = static () => false;

    /// <summary>
    /// Called once when the step ends, even if it was skipped. Grants the step's rewards, which are saved together with the player's
    /// progress.
    /// </summary>
    public Action OnCompleted { get; init; } = static () => { };

    /// <summary>Whether the step's scene is open and visible.</summary>
    private bool IsSceneReady => Stage.Current.Scenes.Active.Name == Scene.ToString() && SceneLoader.CurrentScene == Scene && !UITransitionEffect.I.IsShown;

    /// <summary>
    /// Switches to the lesson that applies to the current situation. Returns true when the step is over. Called every frame.
    /// </summary>
    internal bool Update()
    {
        if (currentSubStep is not null && guide is { IsDone: true }) doneSubSteps.Add(currentSubStep);
        if (!IsSceneReady)
        {
            Abort();
            return false;
        }

        if (guide is { HasGivenUp: true }) return End();
        if (currentSubStep is { IsDone: true }) doneSubSteps.Add(currentSubStep);
        bool isCurrentDone = currentSubStep is not null && doneSubSteps.Contains(currentSubStep);
        if (doneSubSteps.Contains(subSteps[^1])) return End();

        var next = subSteps.LastOrDefault(lesson => !doneSubSteps.Contains(lesson) && lesson.IsNow && !lesson.IsDone);
        if (next is not null && next == currentSubStep) return false;
        if (!isCurrentDone && IsOver()) return End();
        Abort();

        // In the menus, a lesson starts while the page is still being revealed. Otherwise, players would see buttons before they are
        // locked.
        if (next is null || (Scene != SceneId.Start && UITransitionEffect.I.IsPlaying)) return false;

        currentSubStep = next;
        GameLogger.Log($"TutorialSubStep:: StartSubStep {next.Id}", LogChannel.Debug);
        guide = TutorialGuide.Begin(next);
        return false;
    }

    /// <summary>Ends the current lesson and removes everything that it has shown.</summary>
    internal void Abort()
    {
        guide?.End();
        guide = null;
        currentSubStep = null;
    }

    private bool End()
    {
        Abort();
        return true;
    }
}
