using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.App;

/// <summary>
/// The way from scene to scene. Every change is covered by the <see cref="UITransitionEffect"/> and passes through a scene of its own, which holds
/// nothing but this component: there the former scene is gone and its memory is given back. Whoever runs the new scene uncovers it.
/// </summary>
public sealed class SceneLoader : Component
{
    /// <summary>Seconds of game time from the request to the change, while the screen is covered.</summary>
    private const float CoverTime = 0.5f;

    /// <summary>The scene that was asked for last; <see cref="SceneId.SceneLoader"/> while the game waits between scenes.</summary>
    public static SceneId CurrentScene { get; internal set; }

    /// <summary>Another scene was asked for: this one goes as soon as it is covered.</summary>
    public static event Action? SceneLeft;

    /// <summary>The former scene is gone. What outlives scenes lets go of its objects now.</summary>
    public static event Action? SceneUnloading;

    /// <summary>The new scene was asked for; it is there from the end of this frame on, see <see cref="Scenes.SceneLoaded"/>.</summary>
    public static event Action? SceneLoaded;

    /// <summary>The game begins anew at the start scene.</summary>
    public static event Action? ReloadStarted;

    public static void LoadScene(SceneId scene)
    {
        UITransitionEffect.I.Show(withLoading: true);
        StartSceneLoading(scene);
    }

    public static void LoadSceneWithLoadingText(SceneId scene) => LoadSceneWithCaption(scene, "lbl_loading");

    public static void LoadSceneWithMapText(SceneId scene) => LoadSceneWithCaption(scene, "lbl_loadingmap");

    /// <summary>The change alone, for a screen that is covered already.</summary>
    public static void StartSceneLoading(SceneId scene)
    {
        var former = Leave(scene);
        GameLogger.Log($"*** Loaded scene:{scene} (previous scene:{former}). ***", LogChannel.Debug);
    }

    /// <summary>Ends the current scene; the game then waits, covered, until a scene is asked for.</summary>
    public static void UnloadCurrentScene()
    {
        if (OverlayPopupController.Exists) OverlayPopupController.I.HideCurrentPopup();
        UIManager.SetRaycasterEnabled(true);
        var cover = UITransitionEffect.I;
        cover.SetOnTop(true);
        cover.PickSplashImage();
        cover.SetCaption(Localization.Get("lbl_loading"));
        cover.ShowSplash(withLoading: true);
        var former = Leave(SceneId.SceneLoader);
        GameLogger.Log($"*** Unload scene:{former} ***", LogChannel.Debug);
    }

    public static void ReloadStart()
    {
        ReloadStarted.Raise();
        GameFlow.Restart();
    }

    protected override void OnStarted()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(SceneLoader), "Start");
        StartRoutine(PassOn());
    }

    private static void LoadSceneWithCaption(SceneId scene, string key)
    {
        UITransitionEffect.I.SetCaption(Localization.Get(key));
        UITransitionEffect.I.ShowSplash(withLoading: true);
        StartSceneLoading(scene);
    }

    private static SceneId Leave(SceneId to)
    {
        var former = CurrentScene;
        CurrentScene = to;
        SceneLeft.Raise();
        Time.Scale = 1;
        Tasks.RunDelayed(CoverTime, static () => Stage.Current.Scenes.Load(nameof(SceneId.SceneLoader)));
        return former;
    }

    private static IEnumerator PassOn()
    {
        SceneUnloading.Raise();
        yield return null;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);     // the sound would halt with the game, and music goes on from scene to scene
        yield return null;
        if (CurrentScene is not (SceneId.EntryPoint or SceneId.SceneLoader)) Stage.Current.Scenes.Load(CurrentScene.ToString());
        SceneLoaded.Raise();
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(SceneLoader), "Start");
    }
}
