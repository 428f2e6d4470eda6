using System.Collections;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Shows popups in front of all pages, one at a time. A popup with a higher priority temporarily replaces the current one. All others wait
/// in a queue.
/// </summary>
public sealed class OverlayPopupController : SingleUIScript<OverlayPopupController>
{
    /// <summary>Sorting order of most popups, which are behind the transition screen.</summary>
    internal const int Order = 45;

    /// <summary>Sorting order of popups that stay in front of the transition screen.</summary>
    internal const int TopOrder = 60;

    private readonly OverlayPopupRegistry registry = new();
    private RectTransform root = null!;
    private bool isProcessingQueue;

    public static event Action<OverlayPopupType>? PopupShown;

    /// <summary>
    /// Raised when a popup starts to close or is temporarily replaced by a more important one, before the next popup is shown.
    /// </summary>
    public static event Action<OverlayPopupType>? PopupHidden;

    private static OverlayPopupSettings Settings => SettingsProvider.GetOverlayPopupSettings();

    public static OverlayPopupController Create()
    {
        var canvas = Canvas.Create(nameof(OverlayPopupController), order: TopOrder);
        canvas.Object.MakePersistent();
        return canvas.Object.Add<OverlayPopupController>();
    }

    /// <summary>Shows a popup, or adds it to the queue if the current popup has the same or a higher priority.</summary>
    /// <param name="type">The popup to show.</param>
    /// <param name="args">Arguments for the popup's <see cref="BaseOverlayPopup.Setup"/>. Each popup documents its own.</param>
    public void ShowPopup(OverlayPopupType type, params object[] args)
    {
        if (GetPopup(type) is not { } popup) return;
        UIBlurBack.I.RefreshBlur();
        registry.Add(popup, args);
        ProcessQueue();
    }

    /// <summary>Shows a popup after a delay.</summary>
    /// <param name="type">The popup to show.</param>
    /// <param name="timeOut">Delay in seconds of game time. Pass 0 to wait until the next frame.</param>
    /// <param name="callback">Called after the popup has been shown or queued.</param>
    /// <param name="args">Arguments for the popup's <see cref="BaseOverlayPopup.Setup"/>.</param>
    public void ShowPopupDelayed(OverlayPopupType type, float timeOut, Action? callback = null, params object[] args)
    {
        StartRoutine(Wait());

        IEnumerator Wait()
        {
            yield return timeOut > 0 ? Engine.Wait.Seconds(timeOut) : null;
            ShowPopup(type, args);
            callback?.Invoke();
        }
    }

    /// <summary>Closes the current popup and shows the next one in the queue.</summary>
    public void HideCurrentPopup()
    {
        if (registry.Current is not { } closing) return;
        registry.Current = null;
        RunGuarded(() => closing.Popup.Hide(notify: true));
        ProcessQueue();
    }

    /// <summary>Closes a popup if it is shown, and removes it from the queue.</summary>
    public void Withdraw(OverlayPopupType type)
    {
        registry.RemoveFromQueue(type);
        if (registry.Current?.Popup.Type == type) HideCurrentPopup();
    }

    /// <summary>Returns a popup, and creates it if necessary. Returns null if the settings don't contain the popup.</summary>
    public BaseOverlayPopup? GetPopup(OverlayPopupType type) => registry.Popups.GetValueOrDefault(type) ?? CreatePopup(type);

    public bool HasNoActivePopup() => registry.Current is null;

    protected override void Construct()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(OverlayPopupController), nameof(Construct));
        root = new SceneObject("Popups", Transform).Rect.Stretch();
        root.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = Order });
        root.Object.Add<Raycaster>();

        var scenes = Stage.Scenes;
        Listen(() => SceneLoader.SceneUnloading += UnloadPopupsForScene, () => SceneLoader.SceneUnloading -= UnloadPopupsForScene);
        Listen(() => scenes.SceneLoaded += LoadPopupsForScene, () => scenes.SceneLoaded -= LoadPopupsForScene);

        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(OverlayPopupController), nameof(Construct));
    }

    protected override void Dispose() { }

    /// <summary>
    /// Shows the next popup in the queue, unless the current one has the same or a higher priority. Also handles popups requested by event
    /// listeners in the meantime. Between two scenes, all popups wait, because they may need the objects of the next scene.
    /// </summary>
    private void ProcessQueue()
    {
        if (isProcessingQueue || Stage.Scenes.Active.Name == nameof(SceneId.SceneLoader)) return;
        isProcessingQueue = true;

        while (registry.HasNext)
        {
            InterruptCurrentPopup();
            Present(registry.TakeNext());
        }

        isProcessingQueue = false;
    }

    /// <summary>Hides the current popup and returns it to the queue. If it is finished, closes it instead.</summary>
    private void InterruptCurrentPopup()
    {
        if (registry.Current is { Popup.IsFinished: true }) HideCurrentPopup();
        if (registry.Current is not { } former) return;

        RunGuarded(() => former.Popup.Hide(notify: false));
        registry.Current = null;
        registry.Add(former);
        PopupHidden.Raise(former.Popup.Type);
    }

    private void Present(QueuedOverlayPopup request)
    {
        registry.Current = request;
        RunGuarded(() => request.Popup.Setup(request.Args));
        RunGuarded(request.Popup.Show);
        PopupShown.Raise(request.Popup.Type);
    }

    private static void OnPopupHidden(OverlayPopupType type) => PopupHidden.Raise(type);

    private BaseOverlayPopup? CreatePopup(OverlayPopupType type)
    {
        if (Settings.GetPopupData(type) is not { } data) return null;
        if (Templates.Create(data.Template, data.OverTransitionEffect ? Transform : root) is not { } popupObject)
            return null;

        var popup = popupObject.Get<BaseOverlayPopup>()
            ?? throw new InvalidOperationException($"The template \"{data.Template}\" doesn't create a {nameof(BaseOverlayPopup)}.");
        popup.Type = type;
        popup.AddHideListener(OnPopupHidden);
        return registry.Popups[type] = popup;
    }

    private void LoadPopupsForScene(Scene scene)
    {
        if (scene.Name != SceneLoader.CurrentScene.ToString()) return;
        foreach (var type in Enum.GetValues<OverlayPopupType>())
            if (Settings.IsLoadedInScene(type, SceneLoader.CurrentScene)) GetPopup(type);

        // A popup that was already open opens again, because it may need the new scene's objects.
        if (registry.Current is { } current && Settings.GetPopupData(current.Popup.Type) is { OverTransitionEffect: false }) InterruptCurrentPopup();
        ProcessQueue();
    }

    /// <summary>
    /// Destroys the popups that don't belong to the next scene, and removes them from the queue. Other popups in the queue wait for that
    /// scene, because they may need its objects.
    /// </summary>
    private void UnloadPopupsForScene()
    {
        foreach (var popup in registry.Popups.Values.ToArray())
        {
            if (Settings.IsLoadedInScene(popup.Type, SceneLoader.CurrentScene)) continue;
            bool wasShown = registry.Current?.Popup == popup;
            registry.Forget(popup);
            popup.Object.DestroyNow();
            if (wasShown) PopupHidden.Raise(popup.Type);
        }
    }
}
