using System.Collections;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Shows the popups that lie over every page, one at a time. What is more important takes the place of the one on the screen, which comes back afterwards;
/// everything else waits for its turn.
/// </summary>
public sealed class OverlayPopupController : SingleUIScript<OverlayPopupController>
{
    /// <summary>Below the screen that covers changes of scene; some popups lie above it.</summary>
    internal const int Order = 45, TopOrder = 60;

    private readonly OverlayPopupRegistry registry = new();
    private RectTransform root = null!;
    private bool isSettling;

    public static event Action<OverlayPopupType>? PopupShown;

    /// <summary>Before the next one is shown.</summary>
    public static event Action<OverlayPopupType>? PopupHidden;

    private static OverlayPopupSettings Settings => SettingsProvider.GetOverlayPopupSettings();

    public static OverlayPopupController Create()
    {
        var canvas = Canvas.Create(nameof(OverlayPopupController), order: TopOrder);
        canvas.Object.Keep();
        return canvas.Object.Add<OverlayPopupController>();
    }

    /// <param name="args">What the popup is set up with; each says what it takes.</param>
    public void ShowPopup(OverlayPopupType type, params object[] args)
    {
        if (GetPopup(type) is not { } popup) return;
        UIBlurBack.I.RefreshBlur();
        registry.Add(popup, args);
        Settle();
    }

    /// <param name="timeOut">Seconds of game time; at least until the next frame.</param>
    /// <param name="callback">After it was asked for.</param>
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

    /// <summary>Closes the one on the screen, and shows the next one that waits.</summary>
    public void HideCurrentPopup()
    {
        if (registry.Current is not { } closing) return;
        registry.Current = null;
        Guarded(() => closing.Popup.Hide(notify: true));
        Settle();
    }

    /// <summary>Closes it if it is on the screen, and lets nobody wait for it any more.</summary>
    public void Withdraw(OverlayPopupType type)
    {
        registry.StopWaiting(type);
        if (registry.Current?.Popup.Type == type) HideCurrentPopup();
    }

    /// <summary>The popup itself, to be told something before it is shown. Null if the settings don't know it.</summary>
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

    /// <summary>Shows who is next, until nobody is. Those who ask for popups meanwhile, because one has gone or has come, wait until it is done.</summary>
    private void Settle()
    {
        if (isSettling) return;
        isSettling = true;
        while (registry.HasNext)
        {
            if (registry.Current is { } former)
            {
                Guarded(() => former.Popup.Hide(notify: false));
                registry.Current = null;
                registry.Add(former);
                PopupHidden.Raise(former.Popup.Type);
            }
            Present(registry.TakeNext());
        }
        isSettling = false;
    }

    private void Present(QueuedOverlayPopup request)
    {
        registry.Current = request;
        Guarded(() => request.Popup.Setup(request.Args));
        Guarded(request.Popup.Show);
        PopupShown.Raise(request.Popup.Type);
    }

    private static void OnPopupHidden(OverlayPopupType type) => PopupHidden.Raise(type);

    private BaseOverlayPopup? CreatePopup(OverlayPopupType type)
    {
        if (Settings.GetPopupData(type) is not { } data || Templates.Create(data.Template, data.OverTransitionEffect ? Transform : root) is not { } made) return null;
        var popup = made.Get<BaseOverlayPopup>() ?? throw new InvalidOperationException($"The template \"{data.Template}\" makes no {nameof(BaseOverlayPopup)}.");
        popup.Type = type;
        popup.AddHideListener(OnPopupHidden);
        return registry.Popups[type] = popup;
    }

    private void LoadPopupsForScene(Scene scene)
    {
        if (scene.Name != SceneLoader.CurrentScene.ToString()) return;
        foreach (var type in Enum.GetValues<OverlayPopupType>())
            if (Settings.IsLoadedInScene(type, SceneLoader.CurrentScene)) GetPopup(type);
    }

    /// <summary>Popups that don't belong into the coming scene go, and with them everybody who still waits for them.</summary>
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
        Settle();
    }
}
