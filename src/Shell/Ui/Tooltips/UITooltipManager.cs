using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>
/// Shows tooltips, and closes them on the player's next input or when the page changes. Also shows hints, which are tooltips that appear
/// automatically when the player opens a page. Tooltips are defined by <see cref="UITooltipSpot"/>, and hints by
/// <see cref="ConditionTooltipListener"/>.
/// </summary>
[StepOrder(-1002)]                                          // before the event system, because the same click may open a new tooltip
public sealed class UITooltipManager : SingleUIScript<UITooltipManager>
{
    /// <summary>Sorting order of tooltips: in front of popups, but behind the transition screen.</summary>
    private const int Order = 47;

    /// <summary>
    /// How long a page must stay open to count as visited, in seconds. The visit resets the hints that lead to this page.
    /// </summary>
    private const float OpenDelay = 0.5f;

    /// <summary>Additional delay after <see cref="OpenDelay"/> before the page shows a hint, in seconds.</summary>
    private const float HintDelay = 0.5f;

    private readonly Dictionary<string, UITooltipSpot> spots = [];
    private readonly List<ConditionTooltipListener> listeners = [];

    /// <summary>
    /// Counts, for each hint, how often the player has visited its page. Keyed by condition and page name, and kept when the scene changes.
    /// </summary>
    private readonly Dictionary<(TooltipCondition, string Screen), Hint> hints = [];

    /// <summary>Invisible full-screen button that closes tooltips in <see cref="TooltipCloseMode.Blocker"/> mode.</summary>
    private SceneObject closeButton = null!;
    private Routine? hintRoutine;

    /// <summary>
    /// The <see cref="UITooltipSpot.Id"/> of the tooltip that <see cref="HideCurrentTooltip"/> closes, or an empty string.
    /// </summary>
    private string currentId = "";

    /// <summary>Highest <see cref="Hint.ReadyOrder"/> assigned so far.</summary>
    private int lastReadyOrder;

    private bool isPopupOpen;

    /// <summary>
    /// Whether hints are shown. Disabled while the tutorial guides the player. Setting this to false also removes all open tooltips.
    /// </summary>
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
        canvas.Object.MakePersistent();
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

    /// <summary>Shows the tooltip defined by the <see cref="UITooltipSpot"/> with the given ID.</summary>
    /// <param name="id">The <see cref="UITooltipSpot.Id"/>.</param>
    /// <param name="root">Element that the tooltip points at. Pass null for the spot's own object.</param>
    /// <param name="args">Arguments for the spot's <see cref="UITooltipSpot.Content"/>.</param>
    /// <returns>The tooltip, or null if no spot has this ID.</returns>
    public UITooltip? ShowTooltip(string id, RectTransform? root = null, params object[] args) =>
        Find(id) is { } spot ? Show(spot, spot.ClosingType, spot.Timer, root, args) : null;

    /// <summary>
    /// Shows the tooltip defined by the <see cref="UITooltipSpot"/> with the given ID, but with a different closing mode.
    /// </summary>
    /// <param name="id">The <see cref="UITooltipSpot.Id"/>.</param>
    /// <param name="mode">
    /// How the tooltip is closed. If the spot's own mode closes the tooltip on the next input, this still happens.
    /// </param>
    /// <param name="timer">Time until the tooltip closes, in seconds. Only used with <see cref="TooltipCloseMode.Timer"/>.</param>
    /// <param name="root">Element that the tooltip points at. Pass null for the spot's own object.</param>
    /// <param name="args">Arguments for the spot's <see cref="UITooltipSpot.Content"/>.</param>
    /// <returns>The tooltip, or null if no spot has this ID.</returns>
    public UITooltip? ShowTooltip(string id, TooltipCloseMode mode, float timer, RectTransform? root = null, params object[] args) =>
        Find(id) is { } spot ? Show(spot, mode, timer, root, args) : null;

    public void HideCurrentTooltip()
    {
        spots.GetValueOrDefault(currentId)?.Close();
        ClearCurrentTooltip();
    }

    public void HideCurrentTooltipImmediately()
    {
        spots.GetValueOrDefault(currentId)?.RemoveTooltip();
        ClearCurrentTooltip();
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

    /// <summary>
    /// Closes the tooltips when the player clicks, taps or presses any key or gamepad button. Tooltips at a spot whose
    /// <see cref="UITooltipSpot.ClosingType"/> is <c>Permanent</c> or <c>Timer</c> stay open.
    /// </summary>
    protected override void OnFrame()
    {
        if (closeButton.ActiveSelf || !Stage.Input.Events.Any(IsPress)) return;
        foreach (var spot in spots.Values.ToArray())
            if (spot.ClosingType is not (TooltipCloseMode.Permanent or TooltipCloseMode.Timer)) spot.Close();
        currentId = "";
    }

    private static bool IsPress(InputEvent inputEvent) => inputEvent
        is InputEvent.MouseButton { Down: true }
        or InputEvent.Finger { Phase: TouchPhase.Began }
        or InputEvent.Key { Down: true, Repeated: false }
        or InputEvent.PadButton { Down: true };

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
        foreach (var other in spots.Values) other.CloseIfOverlapping(tooltip);
        return tooltip;
    }

    private void ClearCurrentTooltip()
    {
        closeButton.SetActive(false);
        currentId = "";
    }

    private void RemoveAll()
    {
        foreach (var spot in spots.Values) spot.RemoveTooltip();
        ClearCurrentTooltip();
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
        if (ProfileManager.IsTutorialCompleted) StartRoutine(RegisterVisit(page.Name));
    }

    private void OnPageClosed(UiPageInfo page)
    {
        if (page.IsPopup) isPopupOpen = false;
        RemoveAll();
        StopAllRoutines();
    }

    /// <summary>
    /// Coroutine that registers a page visit. Resets the hints that lead to the page, then starts <see cref="GiveHint"/> if the page has
    /// hints of its own.
    /// </summary>
    private IEnumerator RegisterVisit(string screen)
    {
        yield return Wait.Seconds(OpenDelay);
        foreach (var listener in listeners)
            if (listener.ResetScreen == screen) Find(listener).Reset();

        if (!listeners.Exists(listener => listener.Screen == screen)) yield break;

        hintRoutine?.Stop();
        hintRoutine = StartRoutine(GiveHint(screen));
    }

    /// <summary>
    /// Coroutine that counts a page visit for all hints on the page. If any are ready, shows the one that has been ready the longest.
    /// </summary>
    private IEnumerator GiveHint(string screen)
    {
        yield return Wait.Seconds(HintDelay);
        if (!GivesHints) yield break;

        var candidates = listeners.FindAll(listener => listener.Screen == screen && listener.Object.IsActive);
        foreach (var listener in candidates) Find(listener).CountVisit(listener, ref lastReadyOrder);

        var first = candidates.Where(listener => Find(listener).ReadyOrder > 0).MinBy(listener => Find(listener).ReadyOrder);
        if (first is null) yield break;
        if (isPopupOpen && !first.IsOverlayPopup) yield break;

        Find(first).Reset();
        Show(first.Spot, first.Spot.ClosingType, first.Spot.Timer, first.GetTooltipRoot?.Invoke(), []);
    }

    private Hint Find(ConditionTooltipListener listener) => hints[(listener.Condition, listener.Screen)];

    /// <summary>Counts page visits to decide when a hint is shown again. Visits only count while the hint's condition is met.</summary>
    /// <param name="visits">
    /// Initial count. Pass <see cref="ConditionTooltipListener.ScreenToShow"/> to show the hint on the first visit.
    /// </param>
    private sealed class Hint(int visits)
    {
        /// <summary>
        /// Sequence number assigned when the hint becomes ready to be shown, starting at 1, or 0 if it isn't ready. The lowest number is
        /// shown first.
        /// </summary>
        public int ReadyOrder { get; private set; }

        public void Reset() => visits = ReadyOrder = 0;

        /// <summary>Counts a visit to the listener's page, or resets the counter if the hint's condition isn't met.</summary>
        /// <param name="listener">Provides the condition and the required number of visits.</param>
        /// <param name="lastReadyOrder">Highest <see cref="ReadyOrder"/> assigned so far. Incremented if this hint becomes ready.</param>
        public void CountVisit(ConditionTooltipListener listener, ref int lastReadyOrder)
        {
            if (!listener.IsConditionMet) Reset();
            else if (ReadyOrder == 0 && ++visits >= listener.ScreenToShow)
            {
                visits = 0;
                ReadyOrder = ++lastReadyOrder;
            }
        }
    }
}
