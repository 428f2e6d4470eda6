using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.App;

/// <summary>
/// Switches between scenes while <see cref="UITransitionEffect"/> covers the screen. The new scene has to uncover the screen itself. In
/// between, the game briefly loads a scene that contains only this component, to free the old scene's memory before the new one is created.
/// </summary>
public sealed class SceneLoader : Component
{
    /// <summary>Delay before the current scene is unloaded, in seconds of game time. This leaves time to cover the screen.</summary>
    private const float CoverTime = 0.5f;

    /// <summary>
    /// The most recently requested scene, even if it isn't loaded yet. <see cref="SceneId.SceneLoader"/> after a call to
    /// <see cref="UnloadCurrentScene"/>.
    /// </summary>
    public static SceneId CurrentScene { get; internal set; }

    /// <summary>Raised when another scene is requested. The current scene stays loaded until the screen is covered.</summary>
    public static event Action? SceneLeft;

    /// <summary>Raised after the old scene has been destroyed. Persistent objects should release their references to it.</summary>
    public static event Action? SceneUnloading;

    /// <summary>
    /// Raised just before the new scene is loaded. If you need its objects, use <see cref="Scenes.SceneLoaded"/> instead. Also raised after
    /// <see cref="UnloadCurrentScene"/>, when there is no new scene.
    /// </summary>
    public static event Action? SceneLoaded;

    /// <summary>Raised just before the game restarts at the start scene.</summary>
    public static event Action? ReloadStarted;

    public static void LoadScene(SceneId scene)
    {
        UITransitionEffect.I.Show(withLoading: true);
        StartSceneLoading(scene);
    }

    public static void LoadSceneWithLoadingText(SceneId scene) => LoadSceneWithCaption(scene, "lbl_loading");

    public static void LoadSceneWithMapText(SceneId scene) => LoadSceneWithCaption(scene, "lbl_loadingmap");

    /// <summary>Loads a scene without covering the screen first. Use this if the screen is already covered.</summary>
    public static void StartSceneLoading(SceneId scene)
    {
        var former = RequestScene(scene);
        GameLogger.Log($"*** Loaded scene:{scene} (previous scene:{former}). ***", LogChannel.Debug);
    }

    /// <summary>Covers the screen and unloads the current scene. The game then waits until another scene is requested.</summary>
    public static void UnloadCurrentScene()
    {
        if (OverlayPopupController.Exists) OverlayPopupController.I.HideCurrentPopup();
        UIManager.SetRaycasterEnabled(true);

        var cover = UITransitionEffect.I;
        cover.SetOnTop(true);
        cover.PickSplashImage();
        cover.SetCaption(Localization.Get("lbl_loading"));
        cover.ShowSplash(withLoading: true);

        var former = RequestScene(SceneId.SceneLoader);
        GameLogger.Log($"*** Unload scene:{former} ***", LogChannel.Debug);
    }

    /// <summary>Restarts the game at the start scene, for example after a change of profile or language.</summary>
    public static void ReloadStart()
    {
        ReloadStarted.Raise();
        GameFlow.Restart();
    }

    protected override void OnStarted()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(SceneLoader), "Start");
        StartRoutine(LoadRequestedScene());
    }

    private static void LoadSceneWithCaption(SceneId scene, string key)
    {
        UITransitionEffect.I.SetCaption(Localization.Get(key));
        UITransitionEffect.I.ShowSplash(withLoading: true);
        StartSceneLoading(scene);
    }

    /// <summary>Requests a scene and returns the previous one.</summary>
    private static SceneId RequestScene(SceneId scene)
    {
        var former = CurrentScene;
        CurrentScene = scene;
        SceneLeft.Raise();
        Time.Scale = 1;
        Tasks.RunDelayed(CoverTime, static () => Stage.Current.Scenes.Load(nameof(SceneId.SceneLoader)));
        return former;
    }

    /// <summary>Frees the old scene's memory and loads the requested scene.</summary>
    private static IEnumerator LoadRequestedScene()
    {
        SceneUnloading.Raise();
        yield return null;

        // A blocking collection would also interrupt the music, which can continue from scene to scene.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        yield return null;

        if (CurrentScene is not (SceneId.EntryPoint or SceneId.SceneLoader))
        {
            Stage.Current.Scenes.Load(CurrentScene.ToString());
        }
        SceneLoaded.Raise();
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(SceneLoader), "Start");
    }
}
