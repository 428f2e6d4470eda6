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
/// that a lesson starts through the guide ends with it: routines (<see cref="Component.StartRoutine"/>), event subscriptions (<see
/// cref="Component.Listen"/>) and locks. There is only one guide at a time.
/// </summary>
[StepOrder(1001)]                                           // after layout groups and scroll views, before tooltips
public sealed class TutorialGuide : UIScript
{
    /// <summary>How long the player may hesitate before the hand appears, in seconds.</summary>
    private const float FocusDelay = 2;

    /// <summary>How long the guide waits for a missing target before it gives up, in seconds.</summary>
    private const float SearchTimeout = 5;

    /// <summary>Space that a tooltip needs above an element, in canvas units. Otherwise the tooltip appears beside the element.</summary>
    private const float RoomAbove = 190;

    /// <summary>Length of the tooltip's tail, in canvas units. Short, because some tooltips have little space.</summary>
    private const float Tail = 24;

    /// <summary>
    /// Distance between the tail and the tooltip's centre if the target is near the bottom of the screen, as a fraction of the tooltip's
    /// width. Keeps the tooltip clear of the hand and other controls.
    /// </summary>
    private const float TailAside = 0.3f;

    /// <summary>
    /// Distance between the tail and the tooltip's centre if the tooltip is beside its target, as a fraction of the tooltip's height. Moves
    /// the tooltip up, away from the hand.
    /// </summary>
    private const float TailBelow = 0.14f;

    private readonly ButtonLock buttons = new();
    private readonly RectTransform face;

    /// <summary>
    /// Invisible markers on the layer. They follow the target, its destination and the element that the tooltip explains.
    /// </summary>
    private readonly RectTransform mark, goal, subject;

    private readonly string lesson;
    private Func<RectTransform?>? target, destination, explained;
    private UITooltip? tooltip;
    private UITooltipSpot? spot;
    private Sprite? carried;
    private TutorialHand? hand;

    /// <summary>The page's own <see cref="EventSystem.FirstSelected"/>. Restored when the guide ends.</summary>
    private SceneObject? formerFirst;

    /// <summary>The <see cref="EventSystem.FirstSelected"/> that the guide has set, or null.</summary>
    private SceneObject? first;

    /// <summary>How long the target has been visible, in seconds. Reset when the player has tried something.</summary>
    private float seen;

    /// <summary>How long the target has been missing, in seconds.</summary>
    private float missing;

    private TutorialGuide(RectTransform face, RectTransform mark, RectTransform goal, RectTransform subject, string lesson) =>
        (this.face, this.mark, this.goal, this.subject, this.lesson) = (face, mark, goal, subject, lesson);

    /// <summary>The running guide, or null if there is none.</summary>
    public static TutorialGuide? Current { get; private set => field = value; }

    /// <summary>
    /// Full-screen layer above popups, on which a lesson can show additional elements. Hidden while the target can't be seen.
    /// </summary>
    public RectTransform Layer => face;

    /// <summary>The element that the player should use next, or null if it isn't visible.</summary>
    public RectTransform? Target => target?.Invoke() is { } found && IsThere(found) && face.Object.IsActive ? found : null;

    /// <summary>The element to which the player should drag the target. Null if there is nothing to drag.</summary>
    public RectTransform? Destination => destination?.Invoke();

    /// <summary>Whether the lesson has called <see cref="Complete"/>.</summary>
    public bool IsDone { get; private set; }

    /// <summary>Whether the guide has given up because the target was missing for too long.</summary>
    internal bool HasGivenUp { get; private set; }

    /// <summary>Starts the guide for a lesson and ends the previous one.</summary>
    internal static TutorialGuide Begin(TutorialSubStep lesson)
    {
        Current?.End();

        var root = new SceneObject(nameof(TutorialGuide), UITooltipManager.I.Transform);
        root.Rect.Stretch();
        var face = new SceneObject("Face", root.Rect).Rect.Stretch();
        var guide = root.Add(new TutorialGuide(face, AddMark("Target"), AddMark("Goal"), AddMark("Subject"), $"{lesson.Id}"));

        Current = guide;
        guide.Guarded(() => lesson.StartSubStep(guide));
        return guide;

        RectTransform AddMark(string name) => new SceneObject(name, face).Rect.Anchor(0, 0);
    }

    /// <summary>
    /// Points at an element, which the player can use even if its page is locked. The tooltip appears immediately, and the hand when the
    /// player hesitates. For players who use keys or a game pad, the element gets the focus and there is no hand.
    /// </summary>
    /// <param name="what">
    /// Returns the element. Called every frame, so the element may move, be replaced or appear later. If it is missing for too long, an
    /// error is logged and the tutorial step ends.
    /// </param>
    /// <param name="tip">Key of the tooltip's text, which must fit on one line. Pass an empty string for no tooltip.</param>
    /// <param name="about">Returns the element that the tooltip explains. Pass null if this is the element itself.</param>
    public void Point(Func<RectTransform?> what, string tip = "", Func<RectTransform?>? about = null)
    {
        target = what;
        destination = null;
        explained = about;
        seen = 0;
        missing = 0;
        RemoveFace();
        if (tip == "") return;
        spot = Object.Add(new UITooltipSpot { Content = TooltipContents.Line(tip), ClosingType = TooltipCloseMode.Permanent, Tail = Tail });
    }

    /// <summary>
    /// Shows the player how to drag an element to a destination. A hand demonstrates the movement when the player hesitates.
    /// </summary>
    /// <param name="what">Returns the element to drag. Called every frame, as in <see cref="Point"/>.</param>
    /// <param name="where">Returns the destination. Called every frame.</param>
    /// <param name="tip">Key of the tooltip's text, which must fit on one line. Pass an empty string for no tooltip.</param>
    /// <param name="thing">Picture that the hand carries. Pass null for an empty hand.</param>
    public void Pull(Func<RectTransform?> what, Func<RectTransform?> where, string tip = "", Sprite? thing = null)
    {
        Point(what, tip);
        destination = where;
        carried = thing;
    }

    /// <summary>
    /// Restarts the delay before the hand appears. Call this when the player has tried something but hasn't finished the lesson.
    /// </summary>
    public void Wait() => seen = 0;

    /// <summary>Locks all buttons on the given pages, except the target, the settings and the buttons for leaving a page.</summary>
    public void Lock(params ReadOnlySpan<string> pages)
    {
        foreach (string page in pages)
            if (UiController.GetPanel(page) is { } panel) buttons.Close(panel.Object);
    }

    /// <summary>
    /// Shows a popup that belongs to the lesson, as soon as no other popup is open. The popup closes when the lesson ends.
    /// </summary>
    public void ShowPopup(OverlayPopupType type, params object[] args)
    {
        RunByCondition(static () => !UiController.HasPopup && !UITransitionEffect.I.IsPlaying, () => OverlayPopupController.I.ShowPopup(type, args));
        Listen(static () => { }, () =>
        {
            if (OverlayPopupController.Exists) OverlayPopupController.I.Withdraw(type);
        });
    }

    /// <summary>Logs an analytics event. Errors don't interrupt the lesson.</summary>
    public void Report(AnalyticsEventType type, params (string, object)[] values) => Guarded(() => AnalyticsAggregator.LogEvent(type, values));

    /// <summary>Marks the lesson as done. Lessons that override <see cref="TutorialSubStep.IsDone"/> don't need this.</summary>
    public void Complete() => IsDone = true;

    /// <summary>Ends the lesson and undoes everything that it did through the guide.</summary>
    public void End()
    {
        if (!IsDestroyed) Object.DestroyNow();
    }

    protected override void OnCreated()
    {
        ButtonLock.IsWanted = IsTarget;
        UITooltipManager.I.GivesHints = false;
    }

    protected override void OnLateFrame()
    {
        if (target is null) return;

        var found = target();
        bool isThere = IsThere(found);
        bool isFree = UITransitionEffect.I is { IsShown: false, IsPlaying: false } && IsOnTop(isThere ? found : null);
        if (!isThere && isFree)
        {
            missing += Time.UnscaledDelta;
            if (missing > SearchTimeout && !HasGivenUp)
            {
                HasGivenUp = true;
                GameLogger.LogError($"The tutorial has nothing to point at: {lesson}", LogChannel.Debug);
            }
        }

        bool isSeen = isThere && isFree;
        face.Object.SetActive(isSeen);
        if (!isSeen) return;

        missing = 0;
        if (seen == 0) found!.Object.GetInParents<ScrollView>()?.Reveal(found);
        seen += Time.UnscaledDelta;
        Follow(mark, found!);
        Follow(subject, explained?.Invoke() is { } other && IsThere(other) ? other : found!);
        ShowTip();
        Show(Focus(found!));
    }

    protected override void OnDestroyed()
    {
        if (Current == this)
        {
            Current = null;
            ButtonLock.IsWanted = static _ => false;
        }
        if (UITooltipManager.Exists) UITooltipManager.I.GivesHints = true;
        buttons.Open();

        var events = EventSystem.Current;
        if (first is not null && events.FirstSelected == first) events.FirstSelected = formerFirst.Alive();
    }

    private static bool IsThere(RectTransform? found) => found is { Object: { IsDestroyed: false, IsActive: true } };

    /// <summary>Whether no popup covers an element. Pass null to find out whether there is no popup at all.</summary>
    private static bool IsOnTop(Transform? found)
    {
        var popups = OverlayPopupController.I;
        if (!popups.HasNoActivePopup()) return found?.IsBelow(popups.Transform) == true;
        return UiController.TopPopup is not { } popup || found?.IsBelow(popup.Transform) == true;
    }

    private bool IsTarget(Selectable button) => target?.Invoke() is { } found && IsThere(found) && button.Transform.IsBelow(found);

    /// <summary>Puts the focus on the target. Returns whether the player uses keys or a game pad and therefore needs no hand.</summary>
    private bool Focus(RectTransform found)
    {
        var selectable = found.Object.Get<Selectable>() ?? found.Object.GetInChildren<Selectable>();
        if (selectable is not { IsInteractable: true } button) return false;

        var events = EventSystem.Current;
        bool isNew = events.FirstSelected != button.Object || seen <= Time.UnscaledDelta;
        if (events.FirstSelected != button.Object)
        {
            if (first is null || events.FirstSelected != first) formerFirst = events.FirstSelected;
            events.FirstSelected = first = button.Object;
        }

        if (!events.ShowsFocus) return false;
        if (events.Selected is null || isNew) button.Select();
        return true;
    }

    private void ShowTip()
    {
        if (spot is null || tooltip is not null) return;

        float side = FindSide();

        // The tooltip is above the element, unless the hand comes from there or there isn't enough space below the top bar.
        float spaceAbove = face.Height - subject.AnchoredPosition.Y - subject.SizeDelta.Y / 2;
        bool isAbove = side != GuideHand.FromAbove && spaceAbove > RoomAbove;
        if (isAbove) spot.Direction = TooltipDirection.Bottom;
        else spot.Direction = subject.AnchoredPosition.X < face.Width / 2 ? TooltipDirection.Left : TooltipDirection.Right;

        spot.TailPosition = 0.5f - (isAbove, side) switch
        {
            (true, _) when mark.AnchoredPosition.Y < GuideHand.High => TailAside,
            (false, GuideHand.FromLowerLeft or GuideHand.FromLowerRight) => TailBelow,
            _ => 0,
        };
        tooltip = UITooltip.Build(face, spot, TooltipCloseMode.Permanent, 0, subject, []);
    }

    private void Show(bool isFocused)
    {
        if (isFocused || seen < FocusDelay)
        {
            hand?.Object.SetActive(false);
            return;
        }

        hand ??= TutorialHand.Build(face);
        hand.Object.SetActive(true);
        if (destination is null) hand.PointAt(mark, FindSide());
        else if (destination() is { } there && IsThere(there))
        {
            Follow(goal, there);
            if (carried is not null) hand.Hold(carried);
            hand.Pull(mark.AnchoredPosition, goal.AnchoredPosition);
        }
    }

    private float FindSide() => TutorialHand.FindSide(mark.AnchoredPosition, face.Width, HasNameBelow(), hasTip: spot is not null);

    /// <summary>Whether the target has its name below it, like the buttons at the bottom of the home page.</summary>
    private bool HasNameBelow()
    {
        if (target!()?.Object.GetInChildren<Label>()?.Rect.GetWorldRect() is not { } name) return false;
        return face.ToLocal(new(name.Left, name.Bottom, 0)).Y - face.Rect.Bottom < mark.AnchoredPosition.Y - mark.SizeDelta.Y / 2;
    }

    /// <summary>Gives a marker the same position and size on screen as an element.</summary>
    private void Follow(RectTransform own, RectTransform found)
    {
        var world = found.GetWorldRect();
        var low = face.ToLocal(new(world.Left, world.Bottom, 0));
        var high = face.ToLocal(new(world.Right, world.Top, 0));
        own.SizeDelta = new(high.X - low.X, high.Y - low.Y);
        own.AnchoredPosition = new((low.X + high.X) / 2 - face.Rect.Left, (low.Y + high.Y) / 2 - face.Rect.Bottom);
    }

    private void RemoveFace()
    {
        if (tooltip.IsAlive()) tooltip.CloseImmediately();
        if (hand.IsAlive()) hand.Object.Destroy();
        spot?.Destroy();
        tooltip = null;
        spot = null;
        hand = null;
    }
}
