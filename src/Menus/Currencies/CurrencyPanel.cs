using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// A counter that comes when something is won or paid, and goes again: on popups, after a battle, over a gift. Switch its object on before it is shown. What it
/// says is only shown; the profile is changed by whoever shows it.
/// </summary>
public sealed class CurrencyPanel : UIScript
{
    private const int Icons = 32;
    private const float IconGap = 0.02f, Jitter = 0.1f, FlightTime = 0.6f, WaitBeforeFlight = 0.6f, CountTime = 1.8f, TimeToHide = 1.5f;
    private const float PressTime = 0.08f, PressTurn = 8, ShakeWay = 10, ShakeTime = 0.06f;

    private readonly ResourceCounter counter;

    private CurrencyPanel(ResourceCounter counter) => this.counter = counter;

    /// <summary>The number has changed.</summary>
    public event Action? ValueChanged;

    /// <summary>The last icon has landed, or there will be none.</summary>
    public event Action? AddAnimationEnded;

    /// <summary>Never, if it has no plus.</summary>
    public event Action PlusClicked { add => counter.PlusClicked += value; remove => counter.PlusClicked -= value; }

    public ResourceType Resource => counter.Resource;

    public int Value { get; private set; }

    /// <summary>What was asked for last, also while it still comes or goes.</summary>
    public bool ShownState { get; private set; }

    public bool IsShown => Object.IsActive;

    /// <summary>Made when it is first needed: a popup that comes back asks for new panels before they are told that they were created.</summary>
    private Animator Animator => field ??= AddMotion();

    public RectTransform Icon => counter.Icon;

    /// <summary>Stands where its rectangle is set to before it is first shown.</summary>
    public static CurrencyPanel Build(PageMaker make, RectTransform parent, ResourceType resource, bool hasPlus = false)
    {
        var counter = ResourceCounter.Build(make, parent, resource, hasPlus);
        return counter.Object.Add(new CurrencyPanel(counter));
    }

    public void SetValue(int value)
    {
        Value = value;
        counter.Amount = value;
        ValueChanged.Raise();
    }

    public void ShowPanel(bool show, float delay)
    {
        ShownState = show;
        if (show) ResetState();
        if (delay > 0)
        {
            RunDelayed(delay, () => ShowPanel(show, 0));
            return;
        }
        Animator.SetTrigger(show ? "Show" : "Hide");
        if (!show) RunDelayed(TimeToHide, () => Object.SetActive(false));
    }

    public void ForceHide()
    {
        ShownState = false;
        ResetState();
        Object.SetActive(false);
    }

    /// <summary>Ends whatever it is doing.</summary>
    public void ResetState()
    {
        StopAllRoutines();
        AddAnimationEnded.Raise();
    }

    /// <summary>Icons fly in from a place in the world while the number counts.</summary>
    /// <param name="resourceDelay">Whether the panel first gets the time to come.</param>
    public void PlayAddResourceAnimation(int from, int target, Vector3 start, bool resourceDelay, bool hideWithEndAnimation) =>
        StartRoutine(PlayAddResourceAnimationRoutine(from, target, start, resourceDelay, hideWithEndAnimation));

    public void ShowAndPlayAddResource(int from, int target, Vector3 start, bool hideWithEndAnimation)
    {
        ShowPanel(true, 0);
        PlayAddResourceAnimation(from, target, start, resourceDelay: true, hideWithEndAnimation);
    }

    public IEnumerator AnimateValue(int from, int to, float duration, Action? onEnd = null)
    {
        for (float time = 0; time <= duration; time += Time.Delta)
        {
            SetValue((int)Math.Round(from + ((double)to - from) * (time / duration)));
            yield return null;
        }
        SetValue(to);
        onEnd?.Invoke();
    }

    public void PlayIconHit() => Animator.SetTrigger("Press");

    public void PlayNotEnough()
    {
        Animator.SetTrigger("NotEnough");
        counter.ShowNotEnough();
    }

    private Animator AddMotion()
    {
        var rest = Object.Rect.AnchoredPosition;
        return PaperMotion.Panel(Object.Rect, "Show", "Hide")
            .On("Press", new Clip().Turn(Icon, PressTurn, PressTime).Turn(Icon, 0, PressTime, at: PressTime), "Show")
            .On("NotEnough", new Clip()
                .Move(Object.Rect, rest + new Vector2(ShakeWay, 0), ShakeTime)
                .Move(Object.Rect, rest - new Vector2(ShakeWay, 0), ShakeTime * 2, at: ShakeTime)
                .Move(Object.Rect, rest, ShakeTime, at: ShakeTime * 3), "Show");
    }

    private IEnumerator PlayAddResourceAnimationRoutine(int from, int target, Vector3 start, bool resourceDelay, bool hideWithEndAnimation)
    {
        SetValue(from);
        if (resourceDelay) yield return Wait.Seconds(WaitBeforeFlight);
        StartRoutine(AnimateValue(from, target, CountTime));
        if (ResourceSounds.Of(Resource) is { } sound) SoundManager.PlaySound(sound);
        for (int i = 0; i < Icons; i++)
        {
            var image = UIPooldObjects.I.GetResource();
            image.Setup(Sprites.Get($"Flying/{Resource}"));
            var jitter = new Vector3(Rnd.Random(Jitter), Rnd.Random(Jitter), 0);
            bool isLast = i == Icons - 1;
            UIPooldObjects.I.FlyImage(image, start + jitter, Icon, FlightTime, () => OnLanded(isLast, hideWithEndAnimation));
            yield return Wait.Seconds(IconGap);
        }
    }

    private void OnLanded(bool isLast, bool hides)
    {
        PlayIconHit();
        if (!isLast) return;
        AddAnimationEnded.Raise();
        if (hides) ShowPanel(false, 0);
    }
}
