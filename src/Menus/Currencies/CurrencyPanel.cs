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
/// Resource counter that appears temporarily when the player receives or spends something, for example in a popup. Activate its object
/// before showing it. The counter only displays numbers and never changes the profile.
/// </summary>
public sealed class CurrencyPanel : UIScript
{
    private const int IconCount = 32;
    private const float IconInterval = 0.02f, Jitter = 0.1f, FlightTime = 0.6f, WaitBeforeFlight = 0.6f, CountTime = 1.8f;
    private const float PressTime = 0.08f, PressAngle = 8, ShakeDistance = 10, ShakeTime = 0.06f;

    /// <summary>Delay between the start of the hide animation and the deactivation of the panel's object, in seconds.</summary>
    private const float TimeToHide = 1.5f;

    private readonly ResourceCounter counter;

    private CurrencyPanel(ResourceCounter counter) => this.counter = counter;

    /// <summary>Raised whenever the displayed number is set.</summary>
    public event Action? ValueChanged;

    /// <summary>Raised when the last flying icon has landed or the panel is reset.</summary>
    public event Action? AddAnimationEnded;

    /// <summary>Raised when the player clicks the plus button, if the panel has one.</summary>
    public event Action PlusClicked { add => counter.PlusClicked += value; remove => counter.PlusClicked -= value; }

    public ResourceType Resource => counter.Resource;

    public int Value { get; private set; }

    /// <summary>
    /// Whether the panel is visible or about to appear. Becomes false as soon as the panel is told to hide, before the animation ends.
    /// </summary>
    public bool ShownState { get; private set; }

    /// <summary>Whether the panel's object is active. This stays true during the hide animation.</summary>
    public bool IsShown => Object.IsActive;

    /// <summary>
    /// The panel's animator. Created on first use, because a popup can show a new panel before <see cref="Component.OnCreated"/> runs.
    /// </summary>
    private Animator Animator => field ??= CreateAnimator();

    public RectTransform Icon => counter.Icon;

    /// <summary>
    /// Creates a panel. Set its position before showing it for the first time, because the animations are built around that position.
    /// </summary>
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
        if (show)
        {
            ResetState();
            Icon.LocalAngle = 0;                            // the panel may have been hidden while its icon was tilted
        }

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

    /// <summary>
    /// Cancels the count-up, any icons that haven't started flying, and any delayed show or hide. Raises <see cref="AddAnimationEnded"/>.
    /// </summary>
    public void ResetState()
    {
        StopAllRoutines();
        AddAnimationEnded.Raise();
    }

    /// <summary>Animates icons flying to the panel while its number counts up.</summary>
    /// <param name="from">Number displayed at the start.</param>
    /// <param name="target">Number displayed at the end.</param>
    /// <param name="start">Start position of the icons, in canvas world space.</param>
    /// <param name="resourceDelay">Whether to wait for the panel to appear first.</param>
    /// <param name="hideWithEndAnimation">Whether to hide the panel when the last icon has landed.</param>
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

    private Animator CreateAnimator()
    {
        var rest = Object.Rect.AnchoredPosition;
        return PaperMotion.Panel(Object.Rect, "Show", "Hide")
            .On("Press", new Clip().Turn(Icon, PressAngle, PressTime).Turn(Icon, 0, PressTime, at: PressTime), "Show")
            .On("NotEnough", new Clip()
                .Move(Object.Rect, rest + new Vector2(ShakeDistance, 0), ShakeTime)
                .Move(Object.Rect, rest - new Vector2(ShakeDistance, 0), ShakeTime * 2, at: ShakeTime)
                .Move(Object.Rect, rest, ShakeTime, at: ShakeTime * 3), "Show");
    }

    private IEnumerator PlayAddResourceAnimationRoutine(int from, int target, Vector3 start, bool resourceDelay, bool hideWithEndAnimation)
    {
        SetValue(from);
        if (resourceDelay) yield return Wait.Seconds(WaitBeforeFlight);

        StartRoutine(AnimateValue(from, target, CountTime));
        if (ResourceSounds.Of(Resource) is { } sound) SoundManager.PlaySound(sound);

        for (int i = 0; i < IconCount; i++)
        {
            var image = UIPooldObjects.I.GetResource();
            image.Setup(Sprites.Get($"Flying/{Resource}"));
            var jitter = new Vector3(Rnd.Random(Jitter), Rnd.Random(Jitter), 0);
            bool isLast = i == IconCount - 1;
            UIPooldObjects.I.FlyImage(image, start + jitter, Icon, FlightTime, () => OnLanded(isLast, hideWithEndAnimation));
            yield return Wait.Seconds(IconInterval);
        }
    }

    private void OnLanded(bool isLast, bool hides)
    {
        if (!ShownState) return;                            // another clip would interrupt the hide animation
        PlayIconHit();
        if (!isLast) return;
        AddAnimationEnded.Raise();
        if (hides) ShowPanel(false, 0);
    }
}
