using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Morvek.Common;

namespace Kelthorn.Tutorial;

/// <summary>A few lessons with one aim. The player's place in the tutorial is the number of his step.</summary>
/// <param name="subSteps">The later one is, the nearer it is to the aim. The step ends with the last one.</param>
public sealed class TutorialStep(TutorialStepId id, params IReadOnlyList<TutorialSubStep> subSteps)
{
    private readonly HashSet<TutorialSubStep> done = [];
    private TutorialSubStep? current;
    private TutorialGuide? guide;

    public TutorialStepId StepId => id;

    public SceneId Scene { get; init; } = SceneId.Start;

    /// <summary>Leads to the scene.</summary>
    public Action Open { get; init; } = static () =>
    {
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        SceneLoader.LoadScene(SceneId.Start);
    };

    /// <summary>How much the player sees of both bars of the first page meanwhile.</summary>
    public (int Top, int Bottom) Bars { get; init; } = (1, 1);

    /// <summary>Whether the player has no need of it, or can't do it. Asked before it begins, and whenever he has gone elsewhere.</summary>
    public Func<bool> IsOver { get; init; } = static () => false;

    /// <summary>What the player gets with the end of the step, however it ends. It is saved together with the step's number.</summary>
    public Action Give { get; init; } = static () => { };

    private bool IsHere => Stage.Current.Scenes.Active.Name == Scene.ToString() && SceneLoader.CurrentScene == Scene && !UITransitionEffect.I.IsShown;

    /// <summary>Gives the lesson for which this is the moment. True when the step is over.</summary>
    internal bool Follow()
    {
        if (current is not null && guide is { IsDone: true }) done.Add(current);
        if (!IsHere)
        {
            Abort();
            return false;
        }
        if (guide is { HasGivenUp: true }) return End();
        if (current is { IsDone: true }) done.Add(current);
        bool goesOn = current is not null && done.Contains(current);
        if (done.Contains(subSteps[^1])) return End();
        var next = subSteps.LastOrDefault(lesson => !done.Contains(lesson) && lesson.IsNow && !lesson.IsDone);
        if (next is not null && next == current) return false;
        if (!goesOn && IsOver()) return End();
        Abort();
        // In the menus it begins while the screen is uncovered: no button shall be seen as open before it is locked.
        if (next is null || (Scene != SceneId.Start && UITransitionEffect.I.IsPlaying)) return false;
        current = next;
        GameLogger.Log($"TutorialSubStep:: StartSubStep {next.Id}", LogChannel.Debug);
        guide = TutorialGuide.Begin(next);
        return false;
    }

    /// <summary>Nothing of it is left.</summary>
    internal void Abort()
    {
        guide?.End();
        (guide, current) = (null, null);
    }

    private bool End()
    {
        Abort();
        return true;
    }
}
