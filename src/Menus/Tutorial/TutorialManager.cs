using Kelthorn.App;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Leads new players through their first steps, from the one that their profile names to the last.</summary>
public sealed class TutorialManager : MonoSingleton<TutorialManager>
{
    private IReadOnlyList<TutorialStep> steps = [];

    /// <summary>Null while nobody is led.</summary>
    public TutorialStep? CurrentStep { get; private set; }

    public void Init()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(TutorialManager), nameof(Init));
        Object.Keep();
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(TutorialManager), nameof(Init));
    }

    /// <summary>Ends what runs, and begins the player's step anew in its scene.</summary>
    public void RunCurrentStep()
    {
        // A battle that is left at once ends before the next frame looks at its step.
        if (CurrentStep is { } step && step.IsOver()) Complete(step);
        AbortCurrentStep();
        steps = TutorialStepsFactory.CreateSteps();
        TakeStep();
        var scene = CurrentStep?.Scene ?? SceneId.Start;
        if (SceneLoader.CurrentScene == scene) return;
        if (CurrentStep is null) SceneLoader.LoadScene(scene);
        else CurrentStep.Open();
    }

    public void AbortCurrentStep()
    {
        CurrentStep?.Abort();
        CurrentStep = null;
    }

    /// <summary>Ends steps that the player needn't do any more. He gets what they give.</summary>
    public static void SkipTo(TutorialStepId step)
    {
        foreach (var skipped in TutorialStepsFactory.CreateSteps())
            if (skipped.StepId >= (TutorialStepId)ProfileManager.Profile.CurrentTutorStep && skipped.StepId < step) Complete(skipped);
    }

    protected override void OnCreated()
    {
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        Listen(() => ProfileManager.TutorialCompleted += ShowBars, () => ProfileManager.TutorialCompleted -= ShowBars);
    }

    protected override void OnFrame()
    {
        if (ProfileManager.Profile.IsTutorCompleted) AbortCurrentStep();
        while (CurrentStep is { } step && step.Follow())
        {
            Complete(step);
            TakeStep();
        }
    }

    protected override void Dispose() => AbortCurrentStep();

    private static void Complete(TutorialStep step)
    {
        step.Give();
        ProfileManager.AdvanceTutorialStep();
        SaveProvider.Save(withCloud: true);
    }

    private void TakeStep()
    {
        CurrentStep = steps.ElementAtOrDefault(ProfileManager.Profile.CurrentTutorStep);
        if (CurrentStep is null) CompleteTutor();
        else ShowBars();
    }

    /// <summary>The bars are made anew with each scene.</summary>
    private void OnPageOpened(UiPageInfo page)
    {
        if (page.Name is TopMainUI.PageName or BottomMainUI.PageName) ShowBars();
    }

    private void ShowBars()
    {
        var (top, bottom) = ProfileManager.Profile.IsTutorCompleted || CurrentStep is null ? (TopMainUI.LastTutorialStep, TopMainUI.LastTutorialStep) : CurrentStep.Bars;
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
