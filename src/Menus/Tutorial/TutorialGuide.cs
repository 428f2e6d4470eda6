using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>
/// Leads the player to one thing. Whatever a lesson shows, locks or listens to belongs to this object: routines (<see cref="Component.StartRoutine"/>), events
/// (<see cref="Component.Listen"/>), hand, tip and locks all end with it. There is never more than one.
/// </summary>
[StepOrder(1001)]                                           // when lists have put everything in its place, and before the tip follows
public sealed class TutorialGuide : UIScript
{
    /// <summary>Seconds without the right press until the hand comes, and without anything to point at until the lesson gives up.</summary>
    private const float FocusDelay = 2, SearchTimeout = 5;

    /// <summary>That a tip needs between the upper edge and what it explains.</summary>
    private const float RoomAbove = 190;

    /// <summary>Of a tip: short, where its card has little room, and away from the middle of the card where the hand lies beside it, or other things above.</summary>
    private const float Tail = 24, TailAside = 0.3f, TailBelow = 0.14f;

    private readonly ButtonLock buttons = new();
    private readonly RectTransform face, mark, goal, subject;
    private readonly string lesson;
    private Func<RectTransform?>? target, destination, explained;
    private UITooltip? tooltip;
    private UITooltipSpot? spot;
    private Sprite? carried;
    private TutorialHand? hand;
    private SceneObject? formerFirst, first;
    private float seen, missing;

    private TutorialGuide(RectTransform face, RectTransform mark, RectTransform goal, RectTransform subject, string lesson) =>
        (this.face, this.mark, this.goal, this.subject, this.lesson) = (face, mark, goal, subject, lesson);

    /// <summary>Null while nobody is led.</summary>
    public static TutorialGuide? Current { get; private set => field = value; }

    /// <summary>The whole window, above popups: for what a lesson shows besides hand and tip.</summary>
    public RectTransform Layer => face;

    /// <summary>What the player can press now to go on; null if he sees nothing of it.</summary>
    public RectTransform? Target => target?.Invoke() is { } found && IsThere(found) && face.Object.IsActive ? found : null;

    /// <summary>Where he shall carry it, if he shall.</summary>
    public RectTransform? Destination => destination?.Invoke();

    /// <summary>The lesson has said so.</summary>
    public bool IsDone { get; private set; }

    /// <summary>There was nothing to point at.</summary>
    internal bool HasGivenUp { get; private set; }

    /// <summary>Ends the former one.</summary>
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
    /// Points at something: the tip comes at once, the hand when the player hesitates. With keys and game pad it gets the focus instead. It can be pressed
    /// whatever is locked.
    /// </summary>
    /// <param name="what">Asked in every frame, so it may move, be made anew or come later. If it stays away, that is logged, and the step is over.</param>
    /// <param name="tip">Key of a text that fits on one line.</param>
    /// <param name="about">What the tip explains, if that is something else.</param>
    public void Point(Func<RectTransform?> what, string tip = "", Func<RectTransform?>? about = null)
    {
        (target, destination, explained, seen, missing) = (what, null, about, 0, 0);
        RemoveFace();
        if (tip == "") return;
        spot = Object.Add(new UITooltipSpot { Content = TooltipContents.Line(tip), ClosingType = TooltipCloseMode.Permanent, Tail = Tail });
    }

    /// <summary>Shows how something is carried somewhere: the hand takes it along.</summary>
    /// <inheritdoc cref="Point"/>
    /// <param name="thing">What the hand carries on its way.</param>
    public void Pull(Func<RectTransform?> what, Func<RectTransform?> where, string tip = "", Sprite? thing = null)
    {
        Point(what, tip);
        (destination, carried) = (where, thing);
    }

    /// <summary>The player has done something, but not yet what he should: the hand lets him try.</summary>
    public void Wait() => seen = 0;

    /// <summary>Closes pages, but for what is pointed at, ways out and the settings.</summary>
    public void Lock(params ReadOnlySpan<string> pages)
    {
        foreach (string page in pages)
            if (UiController.GetPanel(page) is { } panel) buttons.Close(panel.Object);
    }

    /// <summary>Shows a popup that goes with the lesson, once the player has closed what he has opened himself.</summary>
    public void ShowPopup(OverlayPopupType type, params object[] args)
    {
        RunByCondition(static () => !UiController.HasPopup && !UITransitionEffect.I.IsPlaying, () => OverlayPopupController.I.ShowPopup(type, args));
        Listen(static () => { }, () =>
        {
            if (OverlayPopupController.Exists) OverlayPopupController.I.Withdraw(type);
        });
    }

    /// <summary>A report that must not hold up the lesson.</summary>
    public void Report(AnalyticsEventType type, params (string, object)[] values) => Guarded(() => AnalyticsAggregator.LogEvent(type, values));

    /// <summary>The player has done it. Lessons that can see that in the game say it by <see cref="TutorialSubStep.IsDone"/>.</summary>
    public void Complete() => IsDone = true;

    /// <summary>Undoes everything.</summary>
    public void End()
    {
        if (!IsDestroyed) Object.DestroyNow();
    }

    protected override void OnCreated() => (ButtonLock.IsWanted, UITooltipManager.I.GivesHints) = (IsTarget, false);

    protected override void OnLateFrame()
    {
        if (target is null) return;
        var found = target();
        bool isThere = IsThere(found), isFree = UITransitionEffect.I is { IsShown: false, IsPlaying: false } && IsOnTop(isThere ? found : null);
        if (!isThere && isFree && (missing += Time.UnscaledDelta) > SearchTimeout && !HasGivenUp)
        {
            HasGivenUp = true;
            GameLogger.LogError($"The tutorial finds nothing to point at: {lesson}", LogChannel.Debug);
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
        if (Current == this) (Current, ButtonLock.IsWanted) = (null, static _ => false);
        if (UITooltipManager.Exists) UITooltipManager.I.GivesHints = true;
        buttons.Open();
        var events = EventSystem.Current;
        if (first is not null && events.FirstSelected == first) events.FirstSelected = formerFirst.Alive();
    }

    private static bool IsThere(RectTransform? found) => found is { Object: { IsDestroyed: false, IsActive: true } };

    /// <summary>Popups cover everything but what lies on them.</summary>
    private static bool IsOnTop(Transform? found)
    {
        var popups = OverlayPopupController.I;
        if (!popups.HasNoActivePopup()) return found?.IsBelow(popups.Transform) == true;
        return UiController.TopPopup is not { } popup || found?.IsBelow(popup.Transform) == true;
    }

    private bool IsTarget(Selectable button) => target?.Invoke() is { } found && IsThere(found) && button.Transform.IsBelow(found);

    /// <summary>Whether keys can do it: then what is pointed at has the focus, and no hand is needed.</summary>
    private bool Focus(RectTransform found)
    {
        if ((found.Object.Get<Selectable>() ?? found.Object.GetInChildren<Selectable>()) is not { IsInteractable: true } button) return false;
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
        // Above it, if neither the hand comes from there nor the bar with ways out and settings lies there.
        bool isAbove = side != GuideHand.FromAbove && face.Height - subject.AnchoredPosition.Y - subject.SizeDelta.Y / 2 > RoomAbove;
        spot.Direction = isAbove ? TooltipDirection.Bottom : subject.AnchoredPosition.X < face.Width / 2 ? TooltipDirection.Left : TooltipDirection.Right;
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

    /// <summary>A door of the menu has its name below it.</summary>
    private bool HasNameBelow()
    {
        if (target!()?.Object.GetInChildren<Label>()?.Rect.GetWorldRect() is not { } name) return false;
        return face.ToLocal(new(name.Left, name.Bottom, 0)).Y - face.Rect.Bottom < mark.AnchoredPosition.Y - mark.SizeDelta.Y / 2;
    }

    /// <summary>Puts a mark of this layer over something that lies anywhere.</summary>
    private void Follow(RectTransform own, RectTransform found)
    {
        var world = found.GetWorldRect();
        Vector3 low = face.ToLocal(new(world.Left, world.Bottom, 0)), high = face.ToLocal(new(world.Right, world.Top, 0));
        own.SizeDelta = new(high.X - low.X, high.Y - low.Y);
        own.AnchoredPosition = new((low.X + high.X) / 2 - face.Rect.Left, (low.Y + high.Y) / 2 - face.Rect.Bottom);
    }

    private void RemoveFace()
    {
        if (tooltip.IsAlive()) tooltip.CloseImmediately();
        if (hand.IsAlive()) hand.Object.Destroy();
        spot?.Destroy();
        (tooltip, spot, hand) = (null, null, null);
    }
}
