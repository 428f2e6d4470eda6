using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>
/// Shows tooltips at the spots that pages have for them, by their ids, and takes them away when the player goes on. It also gives hints: what a
/// <see cref="ConditionTooltipListener"/> watches is pointed out when the player has opened its page often enough.
/// </summary>
[StepOrder(-1002)]                                      // before a key opens the next tooltip
public sealed class UITooltipManager : SingleUIScript<UITooltipManager>
{
    /// <summary>Above popups, below the screen that covers changes of scene.</summary>
    private const int Order = 47;

    /// <summary>Seconds from the opening of a page to the look at what it could point out, and from there to the hint.</summary>
    private const float OpenDelay = 0.5f, HintDelay = 0.5f;

    private readonly Dictionary<string, UITooltipSpot> spots = [];
    private readonly List<ConditionTooltipListener> listeners = [];

    /// <summary>Pages are made anew with each scene; what the player was told stays known.</summary>
    private readonly Dictionary<(TooltipCondition, string Screen), Hint> hints = [];

    private SceneObject closeButton = null!;
    private Routine? check;
    private string currentId = "";
    private int readyHints;
    private bool isPopupOpen;

    /// <summary>Off, nobody gets hints: he is being led to something.</summary>
    public bool GivesHints
    {
        get;
        set
        {
            field = value;
            if (!value) RemoveAll();
        }
    } = true;

    public static void Create()
    {
        var canvas = Canvas.Create(nameof(UITooltipManager), order: Order);
        canvas.Object.Keep();
        canvas.Object.Add<UITooltipManager>();
    }

    public void AddSpot(string id, UITooltipSpot spot)
    {
        if (!spots.TryAdd(id, spot)) GameLogger.LogWarning($"Tooltip already exists id: {id}", LogChannel.Debug);
    }

    public void RemoveSpot(UITooltipSpot spot)
    {
        if (spots.GetValueOrDefault(spot.Id) == spot) spots.Remove(spot.Id);
    }

    /// <param name="root">What it points at; the spot itself if null.</param>
    /// <param name="args">For its content.</param>
    public UITooltip? ShowTooltip(string id, RectTransform? root = null, params object[] args) =>
        Find(id) is { } spot ? Show(spot, spot.ClosingType, spot.Timer, root, args) : null;

    /// <param name="mode">In place of the spot's own.</param>
    /// <param name="timer">Seconds, in place of the spot's own.</param>
    /// <inheritdoc cref="ShowTooltip(string, RectTransform?, object[])"/>
    public UITooltip? ShowTooltip(string id, TooltipCloseMode mode, float timer, RectTransform? root = null, params object[] args) =>
        Find(id) is { } spot ? Show(spot, mode, timer, root, args) : null;

    public void HideCurrentTooltip()
    {
        spots.GetValueOrDefault(currentId)?.Close();
        Forget();
    }

    public void HideCurrentTooltipImmediately()
    {
        spots.GetValueOrDefault(currentId)?.RemoveTooltip();
        Forget();
    }

    internal void AddConditionSpot(ConditionTooltipListener listener)
    {
        listeners.Add(listener);
        hints.TryAdd((listener.Condition, listener.Screen), new(listener.ScreenToShow));
    }

    internal void RemoveConditionSpot(ConditionTooltipListener listener) => listeners.Remove(listener);

    protected override void Construct()
    {
        closeButton = new SceneObject("Close", Transform);
        closeButton.Rect.Stretch();
        closeButton.Add<HitArea>();
        closeButton.Add(new Button { IsNavigable = false }).Clicked += HideCurrentTooltip;
        closeButton.SetActive(false);
        Listen(() => UiController.PageOpened += OnPageOpened, () => UiController.PageOpened -= OnPageOpened);
        Listen(() => UiController.PageClosed += OnPageClosed, () => UiController.PageClosed -= OnPageClosed);
        Listen(() => OverlayPopupController.PopupShown += OnPopupShown, () => OverlayPopupController.PopupShown -= OnPopupShown);
        Listen(() => OverlayPopupController.PopupHidden += OnPopupHidden, () => OverlayPopupController.PopupHidden -= OnPopupHidden);
    }

    protected override void Dispose() { }

    /// <summary>Whatever the player does next, he has read what lay there.</summary>
    protected override void OnFrame()
    {
        if (closeButton.ActiveSelf || !Stage.Input.Events.Any(IsPress)) return;
        foreach (var spot in spots.Values.ToArray())
            if (spot.ClosingType is not (TooltipCloseMode.Permanent or TooltipCloseMode.Timer)) spot.Close();
        currentId = "";
    }

    private static bool IsPress(InputEvent happened) => happened is InputEvent.MouseButton { Down: true } or InputEvent.Finger { Phase: TouchPhase.Began }
        or InputEvent.Key { Down: true, Repeated: false } or InputEvent.PadButton { Down: true };

    private UITooltipSpot? Find(string id)
    {
        if (spots.TryGetValue(id, out var spot)) return spot;
        GameLogger.LogError($"Tooltip id={id} not founded", LogChannel.Debug);
        return null;
    }

    private UITooltip Show(UITooltipSpot spot, TooltipCloseMode mode, float timer, RectTransform? root, object[] args)
    {
        closeButton.SetActive(mode == TooltipCloseMode.Blocker);
        currentId = spot.Id;
        var tooltip = spot.CreateTooltip(Object.Rect, mode, timer, root, args);
        foreach (var other in spots.Values) other.MakeRoomFor(tooltip);
        return tooltip;
    }

    private void Forget()
    {
        closeButton.SetActive(false);
        currentId = "";
    }

    private void RemoveAll()
    {
        foreach (var spot in spots.Values) spot.RemoveTooltip();
        Forget();
    }

    private void OnPopupShown(OverlayPopupType _)
    {
        HideCurrentTooltipImmediately();
        isPopupOpen = true;
    }

    private void OnPopupHidden(OverlayPopupType _) => isPopupOpen = false;

    private void OnPageOpened(UiPageInfo page)
    {
        if (page.IsPopup)
        {
            isPopupOpen = true;
            RemoveAll();
        }
        if (ProfileManager.IsTutorialCompleted) StartRoutine(LookRound(page.Name));
    }

    private void OnPageClosed(UiPageInfo page)
    {
        if (page.IsPopup) isPopupOpen = false;
        RemoveAll();
        StopAllRoutines();
    }

    private IEnumerator LookRound(string screen)
    {
        yield return Wait.Seconds(OpenDelay);
        foreach (var listener in listeners)
            if (listener.ResetScreen == screen) Find(listener).Reset();
        if (!listeners.Exists(listener => listener.Screen == screen)) yield break;
        check?.Stop();
        check = StartRoutine(GiveHint(screen));
    }

    private IEnumerator GiveHint(string screen)
    {
        yield return Wait.Seconds(HintDelay);
        if (!GivesHints) yield break;
        var own = listeners.FindAll(listener => listener.Screen == screen && listener.Object.IsActive);
        foreach (var listener in own) Find(listener).Check(listener, ref readyHints);
        if (own.Where(listener => Find(listener).Ready > 0).MinBy(listener => Find(listener).Ready) is not { } first) yield break;
        if (isPopupOpen && !first.IsOverlayPopup) yield break;
        Find(first).Reset();
        Show(first.Spot, first.Spot.ClosingType, first.Spot.Timer, first.GetTooltipRoot?.Invoke(), []);
    }

    private Hint Find(ConditionTooltipListener listener) => hints[(listener.Condition, listener.Screen)];

    /// <summary>How often the page was opened while there was something to point out.</summary>
    /// <param name="counter">At first as many as it takes: the first time counts for all.</param>
    private sealed class Hint(int counter)
    {
        /// <summary>Its place among those that wait to be shown; 0 if it doesn't.</summary>
        public int Ready { get; private set; }

        public void Reset() => counter = Ready = 0;

        public void Check(ConditionTooltipListener listener, ref int readyHints)
        {
            if (!listener.IsTrue) Reset();
            else if (Ready == 0 && ++counter >= listener.ScreenToShow)
            {
                counter = 0;
                Ready = ++readyHints;
            }
        }
    }
}
