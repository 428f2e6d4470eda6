using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>
/// Guides the player through one tutorial lesson. Points at an element with a tooltip and a hand, and can lock other controls. Everything
/// that a lesson starts through the guide ends with the lesson, including routines (<see cref="Component.StartRoutine"/>), event
/// subscriptions (<see cref="Component.Listen"/>) and locks. Only one guide is active at a time.
/// </summary>
[StepOrder(1001)]                                           // after layout groups and scroll views, before tooltips
public sealed class TutorialGuide : UIScript
{
    /// <summary>Delay before the hand appears if the player hesitates, in seconds.</summary>
    private const float HandDelay = 2;

    /// <summary>How long the target can be missing before the guide gives up, in seconds.</summary>
    private const float SearchTimeout = 5;

    /// <summary>
    /// Minimum space above an element for showing its tooltip there, in canvas units. With less space, the tooltip appears beside the
    /// element.
    /// </summary>
    private const float MinSpaceAbove = 190;

    /// <summary>Length of the tooltip's tail, in canvas units. It is short because some tooltips have little space.</summary>
    private const float TailLength = 24;

    /// <summary>
    /// Horizontal offset between the tooltip's tail and centre if the target is near the bottom of the screen, as a fraction of the
    /// tooltip's width. Keeps the tooltip clear of the hand and other controls.
    /// </summary>
    private const float LowTargetTailOffset = 0.3f;

    /// <summary>
    /// Vertical offset between the tooltip's tail and centre if the tooltip is beside its target, as a fraction of the tooltip's height.
    /// Moves the tooltip up, away from the hand.
    /// </summary>
    private const float SideTailOffset = 0.14f;

    private readonly ButtonLock buttons = new();
    private readonly RectTransform layer;

    /// <summary>Invisible markers that follow the target, its destination and the element that the tooltip explains.</summary>
    private readonly RectTransform targetMarker, destinationMarker, tooltipMarker;

    private readonly string lesson;
    private Func<RectTransform?>? target, destination, tooltipTarget;
    private UITooltip? tooltip;
    private UITooltipSpot? spot;
    private Sprite? draggedSprite;
    private TutorialHand? hand;

    /// <summary>The page's original <see cref="EventSystem.FirstSelected"/>, restored when the guide ends.</summary>
    private SceneObject? pageFirstSelected;

    /// <summary>The <see cref="EventSystem.FirstSelected"/> set by the guide, or null if it hasn't set one.</summary>
    private SceneObject? guideFirstSelected;

    /// <summary>
    /// How long the target has been visible, in seconds, including the time when the player has scrolled it out of view. Reset by
    /// <see cref="PostponeHand"/>.
    /// </summary>
    private float visibleSeconds;

    /// <summary>How long the target has been missing, in seconds.</summary>
    private float missingSeconds;

    private TutorialGuide(RectTransform layer, RectTransform targetMarker, RectTransform destinationMarker, RectTransform tooltipMarker, string lesson) =>
        (this.layer, this.targetMarker, this.destinationMarker, this.tooltipMarker, this.lesson) =
            (layer, targetMarker, destinationMarker, tooltipMarker, lesson);

    /// <summary>The active guide, or null if no lesson is being shown.</summary>
    public static TutorialGuide? Current { get; private set => field = value; }

    /// <summary>
    /// Full-screen layer in front of popups, to which a lesson can add its own elements. Hidden while the target isn't visible.
    /// </summary>
    public RectTransform Layer => layer;

    /// <summary>The element that the player should use next, or null if it isn't visible.</summary>
    public RectTransform? Target => target?.Invoke() is { } found && IsPresent(found) && layer.Object.IsActive ? found : null;

    /// <summary>The element that the player should drag the target to, or null if there is nothing to drag.</summary>
    public RectTransform? Destination => destination?.Invoke();

    /// <summary>Whether the lesson has called <see cref="Complete"/>.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Whether the guide has given up because the target was missing for too long.</summary>
    internal bool HasGivenUp { get; private set; }

    /// <summary>Starts a guide for the given lesson and ends the previous guide.</summary>
    internal static TutorialGuide Begin(TutorialSubStep lesson)
    {
        Current?.End();

        var root = new SceneObject(nameof(TutorialGuide), UITooltipManager.I.Transform);
        root.Rect.Stretch();
        var layer = new SceneObject("Face", root.Rect).Rect.Stretch();
        var guide = root.Add(new TutorialGuide(layer, AddMark("Target"), AddMark("Goal"), AddMark("Subject"), $"{lesson.Id}"));

        Current = guide;
        guide.RunGuarded(() => lesson.StartSubStep(guide));
        return guide;

        RectTransform AddMark(string name) => new SceneObject(name, layer).Rect.Anchor(0, 0);
    }

    /// <summary>
    /// Points at an element, which the player can use even if its page is locked. The tooltip appears immediately, and the hand if the
    /// player hesitates. Players who navigate by keyboard or gamepad see the focus on the element instead of the hand.
    /// </summary>
    /// <param name="getTarget">
    /// Returns the element to point at. Called every frame, so the element may move, be replaced or appear later. If it is missing for too
    /// long, an error is logged and the tutorial step ends.
    /// </param>
    /// <param name="tip">Localisation key of the tooltip, whose text must fit on one line. Pass an empty string for no tooltip.</param>
    /// <param name="getTooltipTarget">Returns the element that the tooltip points at. Pass null if this is the target itself.</param>
    public void Point(Func<RectTransform?> getTarget, string tip = "", Func<RectTransform?>? getTooltipTarget = null)
    {
        target = getTarget;
        destination = null;
        tooltipTarget = getTooltipTarget;
        visibleSeconds = 0;
        missingSeconds = 0;
        RemoveHandAndTooltip();
        if (tip == "") return;
        spot = Object.Add(new UITooltipSpot { Content = TooltipContents.Line(tip), ClosingType = TooltipCloseMode.Permanent, TailLength = TailLength });
    }

    /// <summary>
    /// Shows the player how to drag an element to a destination. If the player hesitates, a hand demonstrates the movement.
    /// </summary>
    /// <param name="getTarget">Returns the element to drag. Called every frame, as in <see cref="Point"/>.</param>
    /// <param name="getDestination">Returns the element to drag it to. Called every frame.</param>
    /// <param name="tip">Localisation key of the tooltip, whose text must fit on one line. Pass an empty string for no tooltip.</param>
    /// <param name="sprite">Sprite that the hand carries. Pass null for an empty hand.</param>
    public void ShowDrag(Func<RectTransform?> getTarget, Func<RectTransform?> getDestination, string tip = "", Sprite? sprite = null)
    {
        Point(getTarget, tip);
        destination = getDestination;
        draggedSprite = sprite;
    }

    /// <summary>
    /// Restarts the delay before the hand appears. Call this when the player has tried something but hasn't finished the lesson.
    /// </summary>
    public void PostponeHand() => visibleSeconds = 0;

    /// <summary>
    /// Locks all controls on the given pages until the lesson ends, except the target, the settings button and the buttons for leaving a
    /// page.
    /// </summary>
    public void Lock(params ReadOnlySpan<string> pages)
    {
        foreach (string page in pages)
            if (UiController.GetPanel(page) is { } panel) buttons.Lock(panel.Object);
    }

    /// <summary>Shows a popup for the lesson as soon as no other popup is open, and closes it when the lesson ends.</summary>
    public void ShowPopup(OverlayPopupType type, params object[] args)
    {
        RunByCondition(static () => !UiController.HasPopup && !UITransitionEffect.I.IsPlaying, () => OverlayPopupController.I.ShowPopup(type, args));
        Listen(static () => { }, () =>
        {
            if (OverlayPopupController.Exists) OverlayPopupController.I.Withdraw(type);
        });
    }

    /// <summary>Logs an analytics event. Errors don't interrupt the lesson.</summary>
    public void Report(AnalyticsEventType type, params (string, object)[] values) => RunGuarded(() => AnalyticsAggregator.LogEvent(type, values));

    /// <summary>Marks the lesson as done. Lessons that override <see cref="TutorialSubStep.IsDone"/> don't need this.</summary>
    public void Complete() => IsDone = true;

    /// <summary>Ends the lesson and undoes everything that it did through the guide.</summary>
    public void End()
    {
        if (!IsDestroyed) Object.DestroyNow();
    }

    protected override void OnCreated()
    {
        ButtonLock.IsExempt = IsTarget;
        UITooltipManager.I.GivesHints = false;
    }

    protected override void OnLateFrame()
    {
        if (target is null) return;

        var found = target();
        bool isPresent = IsPresent(found);
        bool isUncovered = UITransitionEffect.I is { IsShown: false, IsPlaying: false } && IsUncovered(isPresent ? found : null);
        if (!isPresent && isUncovered)
        {
            missingSeconds += Time.UnscaledDelta;
            if (missingSeconds > SearchTimeout && !HasGivenUp)
            {
                HasGivenUp = true;
                GameLogger.LogError($"The tutorial has nothing to point at: {lesson}", LogChannel.Debug);
            }
        }

        bool isReachable = isPresent && isUncovered;
        if (isReachable)
        {
            missingSeconds = 0;
            if (visibleSeconds == 0) found!.Object.GetInParents<ScrollView>()?.Reveal(found);
            visibleSeconds += Time.UnscaledDelta;
        }

        bool isVisible = isReachable && !IsScrolledAway(found!);
        layer.Object.SetActive(isVisible);
        if (!isVisible) return;

        PlaceMarker(targetMarker, found!);
        PlaceMarker(tooltipMarker, tooltipTarget?.Invoke() is { } other && IsPresent(other) ? other : found!);
        CreateTooltip();
        UpdateHand(FocusTarget(found!));
    }

    protected override void OnDestroyed()
    {
        if (Current == this)
        {
            Current = null;
            ButtonLock.IsExempt = static _ => false;
        }
        if (UITooltipManager.Exists) UITooltipManager.I.GivesHints = true;
        buttons.Unlock();

        var events = EventSystem.Current;
        if (guideFirstSelected is not null && events.FirstSelected == guideFirstSelected)
            events.FirstSelected = pageFirstSelected.Alive();
    }

    private static bool IsPresent(RectTransform? found) => found is { Object: { IsDestroyed: false, IsActive: true } };

    /// <summary>Returns whether no popup covers the element. Pass null to check that no popup is open.</summary>
    private static bool IsUncovered(Transform? found)
    {
        var popups = OverlayPopupController.I;
        if (!popups.HasNoActivePopup()) return found?.IsWithin(popups.Transform) == true;
        return UiController.TopPopup is not { } popup || found?.IsWithin(popup.Transform) == true;
    }

    /// <summary>Returns whether the element is in a list that has been scrolled so far that the element is out of view.</summary>
    private static bool IsScrolledAway(RectTransform found)
    {
        if (found.Object.GetInParents<ScrollView>() is not { Viewport: var view }) return false;
        return !view.Contains(view.ToLocal(found.ToWorld(new(found.Rect.Center, 0))).XY());
    }

    private bool IsTarget(Selectable button) => target?.Invoke() is { } found && IsPresent(found) && button.Transform.IsWithin(found);

    /// <summary>
    /// Focuses the target if the player is navigating by keyboard or gamepad. Returns true if the focus is visible, so that no hand is
    /// needed.
    /// </summary>
    private bool FocusTarget(RectTransform found)
    {
        var selectable = found.Object.Get<Selectable>() ?? found.Object.GetInChildren<Selectable>();
        if (selectable is not { IsInteractable: true } button) return false;

        var events = EventSystem.Current;
        bool isNew = events.FirstSelected != button.Object || visibleSeconds <= Time.UnscaledDelta;
        if (events.FirstSelected != button.Object)
        {
            if (guideFirstSelected is null || events.FirstSelected != guideFirstSelected)
                pageFirstSelected = events.FirstSelected;
            events.FirstSelected = guideFirstSelected = button.Object;
        }

        if (!events.ShowsFocus) return false;
        if (events.Selected is null || isNew) button.Select();
        return true;
    }

    private void CreateTooltip()
    {
        if (spot is null || tooltip is not null) return;

        float side = FindSide();

        // The tooltip is above the element, unless the hand comes from there or there isn't enough space below the top bar.
        float spaceAbove = layer.Height - tooltipMarker.AnchoredPosition.Y - tooltipMarker.SizeDelta.Y / 2;
        bool isAbove = side != GuideHand.FromAbove && spaceAbove > MinSpaceAbove;
        if (isAbove) spot.Direction = TooltipDirection.Bottom;
        else spot.Direction = tooltipMarker.AnchoredPosition.X < layer.Width / 2 ? TooltipDirection.Left : TooltipDirection.Right;

        spot.TailPosition = 0.5f - (isAbove, side) switch
        {
            (true, _) when targetMarker.AnchoredPosition.Y < GuideHand.Height => LowTargetTailOffset,
            (false, GuideHand.FromBottomLeft or GuideHand.FromBottomRight) => SideTailOffset,
            _ => 0,
        };
        tooltip = UITooltip.Build(layer, spot, TooltipCloseMode.Permanent, 0, tooltipMarker, []);
    }

    private void UpdateHand(bool isFocused)
    {
        if (isFocused || visibleSeconds < HandDelay)
        {
            hand?.Object.SetActive(false);
            return;
        }

        hand ??= TutorialHand.Build(layer);
        hand.Object.SetActive(true);
        if (destination is null) hand.TapElement(targetMarker, FindSide());
        else if (destination() is { } there && IsPresent(there))
        {
            PlaceMarker(destinationMarker, there);
            if (draggedSprite is not null) hand.Carry(draggedSprite);
            hand.Drag(targetMarker.AnchoredPosition, destinationMarker.AnchoredPosition);
        }
    }

    private float FindSide() => TutorialHand.FindSide(targetMarker.AnchoredPosition, layer.Width, HasNameBelow(), hasTip: spot is not null);

    /// <summary>Returns whether the target's label is below it, as on the buttons at the bottom of the home page.</summary>
    private bool HasNameBelow()
    {
        if (target!()?.Object.GetInChildren<Label>()?.Rect.GetWorldRect() is not { } name) return false;
        return layer.ToLocal(new(name.Left, name.Bottom, 0)).Y - layer.Rect.Bottom < targetMarker.AnchoredPosition.Y - targetMarker.SizeDelta.Y / 2;
    }

    /// <summary>Moves and resizes a marker to cover the same area of the screen as an element.</summary>
    private void PlaceMarker(RectTransform marker, RectTransform element)
    {
        var world = element.GetWorldRect();
        var low = layer.ToLocal(new(world.Left, world.Bottom, 0));
        var high = layer.ToLocal(new(world.Right, world.Top, 0));
        marker.SizeDelta = new(high.X - low.X, high.Y - low.Y);
        marker.AnchoredPosition = new((low.X + high.X) / 2 - layer.Rect.Left, (low.Y + high.Y) / 2 - layer.Rect.Bottom);
    }

    private void RemoveHandAndTooltip()
    {
        if (tooltip.IsAlive()) tooltip.CloseImmediately();
        if (hand.IsAlive()) hand.Object.Destroy();
        spot?.Destroy();
        tooltip = null;
        spot = null;
        hand = null;
    }
}
