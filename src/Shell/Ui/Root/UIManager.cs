using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// The root of the user interface: a canvas that persists between scenes. It creates the menus or the battle HUD when a scene loads, and
/// destroys them with the scene. Positions and sizes are in canvas units, and the canvas is always <see cref="ReferenceHeight"/> units
/// high.
/// </summary>
public sealed class UIManager : SingleUIScript<UIManager>
{
    /// <summary>Path of the folder that contains the user interface templates.</summary>
    private const string Folder = "Prefabs/UI/";

    /// <summary>Aspect ratio of a 16:9 window, as height divided by width.</summary>
    private const float WideAspect = 0.5625f;

    /// <summary>Canvas width in a 16:9 window, in canvas units.</summary>
    private const float WideWidth = 1920;

    private readonly List<SceneObject> installedObjects = [];

    /// <summary>Aspect ratio of the window, as height divided by width.</summary>
    public static float Aspect => ScreenExt.GetCurrentRatio();

    /// <summary>Height of the canvas, in canvas units. It is 1080 in 16:9 and wider windows, and more in narrower ones.</summary>
    public static float ReferenceHeight => Canvas.ReferenceHeight(Aspect);

    /// <summary>The user interface of the current scene, or null if it has none.</summary>
    public IUIController? Controller { get; private set; }

    /// <summary>Visual theme of the current page. Popups and tooltips use its colours.</summary>
    public PaperWorld World { get; set; } = PaperWorld.Camp;

    /// <summary>
    /// Creates the canvas and all parts of the user interface that persist between scenes. Called once when the game starts.
    /// </summary>
    public static UIManager Create()
    {
        var root = Canvas.Create(nameof(UIManager)).Object;
        root.MakePersistent();
        root.Add<UIHardBackManager>();
        root.Add<UIBlurBack>();
        var manager = root.Add<UIManager>();
        OverlayPopupController.Create();
        UITooltipManager.Create();
        UIPooldObjects.Create();
        return manager;
    }

    /// <summary>
    /// Returns how tall the window is compared to a 16:9 window of the same width. 1 is 16:9, and higher values are taller.
    /// </summary>
    public static float GetAspectScale() => Aspect / WideAspect;

    public static float GetCanvasWidth() => ReferenceHeight / Aspect;

    /// <summary>Returns how much wider the canvas is than in a 16:9 window, in canvas units. Negative in narrower windows.</summary>
    public static float GetExtraWidth() => GetCanvasWidth() - WideWidth;

    /// <summary>Ignores pointer input for the given number of frames. Does nothing if pointer input is already blocked.</summary>
    public static void BlockInputForFrames(int frames) => EventSystem.Current.BlockPointer(frames);

    /// <summary>
    /// Sets whether the user interface responds to the pointer, the keyboard and gamepads. Escape and the gamepad's back button are blocked
    /// separately, with <see cref="UIHardBackManager.IsBlocked"/>.
    /// </summary>
    public static void SetRaycasterEnabled(bool on) => EventSystem.Current.TakesInput = on;

    /// <summary>
    /// Saves the profile immediately, for example when the game is paused and might be closed at any moment. Does nothing while the player
    /// is choosing between two conflicting profiles.
    /// </summary>
    public static Task SaveProfile() => SaveDataTransfer.Exists && SaveDataTransfer.I.IsChoosing ? Task.CompletedTask : SaveProvider.SaveAll();

    /// <summary>
    /// Creates an object from a template, in front of the scene's user interface. The object is destroyed with the scene. Returns null if
    /// there is no such template.
    /// </summary>
    /// <param name="name">Name of a template in "Prefabs/UI".</param>
    public SceneObject? InstallUI(string name)
    {
        if (Templates.Create(Folder + name, Transform) is not { } added) return null;
        installedObjects.Add(added);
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

    /// <summary>Destroys the scene's user interface immediately, so that it doesn't run for another frame without its scene.</summary>
    private void OnSceneLeft(Scene _)
    {
        if (UIBlurBack.Exists) UIBlurBack.I.ForceHide();
        Controller?.DestroySelf();
        Controller = null;
        foreach (var added in installedObjects) added.DestroyNow();
        installedObjects.Clear();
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
