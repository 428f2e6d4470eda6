using Kelthorn.App;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Runs the tutorial, starting at the step saved in the player's profile.</summary>
public sealed class TutorialManager : MonoSingleton<TutorialManager>
{
    private IReadOnlyList<TutorialStep> steps = [];

    /// <summary>The current step, or null while the tutorial isn't running.</summary>
    public TutorialStep? CurrentStep { get; private set; }

    public void Init()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(TutorialManager), nameof(Init));
        Object.MakePersistent();
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(TutorialManager), nameof(Init));
    }

    /// <summary>Restarts the player's current tutorial step, and loads its scene if necessary.</summary>
    public void RunCurrentStep()
    {
        // If the player leaves as soon as the battle ends, OnFrame hasn't had a chance to complete the step yet.
        if (CurrentStep is { } step && step.IsOver()) Complete(step);
        AbortCurrentStep();
        steps = TutorialStepsFactory.CreateSteps();
        UpdateCurrentStep();

        var scene = CurrentStep?.Scene ?? SceneId.Start;
        if (SceneLoader.CurrentScene == scene) return;
        if (CurrentStep is null) SceneLoader.LoadScene(scene);
        else CurrentStep.LoadScene();
    }

    public void AbortCurrentStep()
    {
        CurrentStep?.Abort();
        CurrentStep = null;
    }

    /// <summary>
    /// Completes all unfinished steps before the given one without showing them. The player still receives their rewards.
    /// </summary>
    public static void SkipTo(TutorialStepId step)
    {
        foreach (var skipped in TutorialStepsFactory.CreateSteps())
        {
            bool isPending = skipped.StepId >= (TutorialStepId)ProfileManager.Profile.CurrentTutorStep;
            if (isPending && skipped.StepId < step) Complete(skipped);
        }
    }

    protected override void OnCreated()
    {
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        Listen(() => ProfileManager.TutorialCompleted += UpdateBars, () => ProfileManager.TutorialCompleted -= UpdateBars);
    }

    protected override void OnFrame()
    {
        if (ProfileManager.Profile.IsTutorCompleted) AbortCurrentStep();
        while (CurrentStep is { } step && step.Update())
        {
            Complete(step);
            UpdateCurrentStep();
        }
    }

    protected override void Dispose() => AbortCurrentStep();

    private static void Complete(TutorialStep step)
    {
        step.OnCompleted();
        ProfileManager.AdvanceTutorialStep();
        SaveProvider.Save(withCloud: true);
    }

    private void UpdateCurrentStep()
    {
        CurrentStep = steps.ElementAtOrDefault(ProfileManager.Profile.CurrentTutorStep);
        if (CurrentStep is null) CompleteTutor();
        else UpdateBars();
    }

    /// <summary>
    /// Reapplies the tutorial's restrictions to the top bar and the home page when they open, because every scene recreates them.
    /// </summary>
    private void OnPageOpened(UiPageInfo page)
    {
        if (page.Name is TopMainUI.PageName or BottomMainUI.PageName) UpdateBars();
    }

    private void UpdateBars()
    {
        var (top, bottom) = (TopMainUI.LastTutorialStep, TopMainUI.LastTutorialStep);
        if (CurrentStep is { } step && !ProfileManager.Profile.IsTutorCompleted) (top, bottom) = step.VisibleParts;
        if (TopMainUI.Exists) TopMainUI.I.SetTutorialStep(top);
        UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)?.SetTutorialStep(bottom);
    }

    private void CompleteTutor()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(TutorialManager), nameof(CompleteTutor));
        ProfileManager.CompleteTutorial();
        SaveProvider.Save(withCloud: true);
        Object.Destroy();
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(TutorialManager), nameof(CompleteTutor));
    }
}
