using Kelthorn.Content;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Kelthorn.Tutorial;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Starts the game after all systems have been initialised, and restarts it when necessary.</summary>
public static class GameManager
{
    /// <summary>
    /// Highest player level at which the tutorial still explains level rewards, chests and outfits. Players above this level skip these
    /// steps, because they already know the menus.
    /// </summary>
    private const int MaxMenuTutorialLevel = 2;

    /// <summary>Game version, the same as <see cref="AppState.Version"/>.</summary>
    public static string Version => AppState.Version;

    public static bool IsGameStarted { get => AppState.IsGameStarted; private set => AppState.IsGameStarted = value; }

    /// <summary>Called once the profile has been loaded, before the main menu or the tutorial opens.</summary>
    internal static Action? PlayerReady { get; set; }

    /// <summary>Seed for all random numbers, or null to use the current time.</summary>
    internal static int? Seed { get; set; }

    /// <summary>
    /// Sets the callbacks in <see cref="GameFlow"/>, which let lower layers restart the game or control the tutorial. Must be called before
    /// anything uses them.
    /// </summary>
    internal static void ConnectGameFlow()
    {
        GameFlow.Restart = RestartGame;
        GameFlow.RunTutorialStep = static () => TutorialManager.I.RunCurrentStep();
        GameFlow.AbortTutorialStep = AbortTutorialStep;
    }

    /// <summary>Opens the main menu, or continues the tutorial. This is the last step of start-up.</summary>
    public static void StartGame()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(GameManager), nameof(StartGame));
        if (Seed is { } seed) Rnd.Seed(seed);               // seeded again, because the number of random draws during start-up can vary
        PlayerReady?.Invoke();

        var profile = ProfileManager.Profile;
        if (profile.CurrentTutorStep == (int)TutorialStepId.step_8_make_user_take_reward_on_level_map && profile.PlayerLevel > MaxMenuTutorialLevel)
            TutorialManager.SkipTo(TutorialStepId.step_11_make_user_put_sticker_on_flag);
        SeasonPreview.MayPlayWithMenus = ProfileManager.IsTutorialCompleted;

        if (profile.IsTutorCompleted)
        {
            SoundManager.PrepareMusic(EnvironmentManager.MenuTheme);
            SceneLoader.LoadScene(SceneId.Start);
        }
        else RunTutorial();

        IsGameStarted = true;
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(GameManager), nameof(StartGame));
    }

    /// <summary>
    /// Returns to the start scene, as if the program had just been started. Don't call this directly: <see cref="SceneLoader.ReloadStart"/>
    /// also informs other systems.
    /// </summary>
    public static void RestartGame()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(GameManager), nameof(RestartGame));
        var profile = ProfileManager.Profile;
        if (!profile.IsTutorCompleted) AbortTutorialStep();

        var cover = UITransitionEffect.I;
        cover.SetOnTop(true);
        UITransitionEffect.TransitionFinished -= OnRestartTransitionFinished;
        UITransitionEffect.TransitionFinished += OnRestartTransitionFinished;
        if (!cover.IsShown)
        {
            cover.PickSplashImage();
            cover.SetCaption(Localization.Get("lbl_loading"));
        }

        MenuUIController.EntryMode = MenuEntryMode.Menu;
        SceneLoader.LoadSceneWithLoadingText(SceneId.Start);
        if (!profile.IsTutorCompleted) RunTutorial();
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(GameManager), nameof(RestartGame));
    }

    private static void RunTutorial()
    {
        SettingsProvider.PrepareBattle();
        TutorialManager.I.Init();
        TutorialManager.I.RunCurrentStep();
    }

    private static void AbortTutorialStep()
    {
        if (TutorialManager.Exists) TutorialManager.I.AbortCurrentStep();
    }

    private static void OnRestartTransitionFinished()
    {
        if (UITransitionEffect.I.IsShown) return;
        UITransitionEffect.TransitionFinished -= OnRestartTransitionFinished;
        UITransitionEffect.I.SetOnTop(false);
    }
}
