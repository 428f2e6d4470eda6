using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// The root of all user interface: a canvas that outlives scenes. It brings the menus into the start scene and the battle's panels into the round, and takes
/// them away with the scene. Everything on it is measured in units of the canvas, which is <see cref="ReferenceHeight"/> units high in every window.
/// </summary>
public sealed class UIManager : SingleUIScript<UIManager>
{
    private const string Folder = "Prefabs/UI/";
    private const float WideAspect = 0.5625f, WideWidth = 1920;

    private readonly List<SceneObject> installed = [];

    /// <summary>Height by width of the window.</summary>
    public static float Aspect => ScreenExt.GetCurrentRatio();

    /// <summary>1080 in wide windows, more in those that are squarer.</summary>
    public static float ReferenceHeight => Canvas.ReferenceHeight(Aspect);

    /// <summary>The interface of the present scene; null if it has none.</summary>
    public IUIController? Controller { get; private set; }

    /// <summary>Whose tones popups take: the world that is seen behind them.</summary>
    public PaperWorld World { get; set; } = PaperWorld.Camp;

    /// <summary>Builds the root with all that outlives scenes; the application does so once.</summary>
    public static UIManager Create()
    {
        var root = Canvas.Create(nameof(UIManager)).Object;
        root.Keep();
        root.Add<UIHardBackManager>();
        root.Add<UIBlurBack>();
        var manager = root.Add<UIManager>();
        OverlayPopupController.Create();
        UITooltipManager.Create();
        UIPooldObjects.Create();
        return manager;
    }

    /// <summary>1 in a window of 16 by 9.</summary>
    public static float GetAspectScale() => Aspect / WideAspect;

    public static float GetCanvasWidth() => ReferenceHeight / Aspect;

    /// <summary>How much wider the canvas is than 1920 units; below 0 in windows that are squarer than 16 by 9.</summary>
    public static float GetExtraWidth() => GetCanvasWidth() - WideWidth;

    /// <summary>Keeps the pointer away. A block that holds already isn't prolonged.</summary>
    public static void BlockInputForFrames(int frames) => EventSystem.Current.BlockPointer(frames);

    /// <summary>Whether pointer, keys and game pads reach any user interface. Only the way back is blocked apart from it: <see cref="UIHardBackManager.IsBlocked"/>.</summary>
    public static void SetRaycasterEnabled(bool on) => EventSystem.Current.TakesInput = on;

    /// <summary>At once, because the program ends or may not go on; but not while the player chooses between two profiles.</summary>
    public static Task SaveProfile() => SaveDataTransfer.Exists && SaveDataTransfer.I.IsChoosing ? Task.CompletedTask : SaveProvider.SaveAll();

    /// <summary>Puts something over the scene's interface; it goes with the scene.</summary>
    /// <param name="name">Of a template in "Prefabs/UI".</param>
    public SceneObject? InstallUI(string name)
    {
        if (Templates.Create(Folder + name, Transform) is not { } added) return null;
        installed.Add(added);
        return added;
    }

    public void ShowController() => Controller?.Show();

    public void HideController() => Controller?.Hide();

    protected override void Construct()
    {
        var scenes = Stage.Scenes;
        Listen(() => scenes.ActiveChanged += OnSceneLeft, () => scenes.ActiveChanged -= OnSceneLeft);
        Listen(() => scenes.SceneLoaded += OnSceneLoaded, () => scenes.SceneLoaded -= OnSceneLoaded);
    }

    protected override void Dispose() { }

    protected override void OnPauseChanged(bool paused)
    {
        if (paused && AppState.IsGameStarted) SaveProfile();
    }

    /// <summary>At once, so that no interface has to live for a frame without its scene.</summary>
    private void OnSceneLeft(Scene _)
    {
        if (UIBlurBack.Exists) UIBlurBack.I.ForceHide();
        Controller?.DestroySelf();
        Controller = null;
        foreach (var added in installed) added.DestroyNow();
        installed.Clear();
        World = PaperWorld.Camp;
    }

    private void OnSceneLoaded(Scene scene)
    {
        string? template = scene.Name switch
        {
            nameof(SceneId.Start) => "MenuUI",
            nameof(SceneId.Round) => "RoundUI",
            _ => null,
        };
        if (template is null || Templates.Create(Folder + template, Transform) is not { } root) return;
        root.Transform.SendToBack();
        Controller = root.Get<IUIController>();
    }
}
