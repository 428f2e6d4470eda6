using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Tamsel.UI;

/// <summary>
/// A part of the user interface that can be shown and hidden, with animations if its object has an <see cref="Animator"/>. The object is
/// inactive while the panel is hidden. If the panel is hidden before it has fully opened, <see cref="OnShown"/> isn't raised. If it is
/// shown again before it has fully closed, <see cref="OnHidden"/> isn't raised.
/// </summary>
public class UiPanel : UIScript
{
    /// <summary>Default animator trigger for the opening animation.</summary>
    public const string OpenAnim = "OpenAnim";

    /// <summary>Default animator trigger for the closing animation.</summary>
    public const string CloseAnim = "CloseAnim";

    /// <summary>
    /// Number of frames without pointer input after a panel starts to open. Prevents a double click from also pressing something on the
    /// panel.
    /// </summary>
    private const int ShowBlockFrames = 3;

    /// <summary>
    /// Number of frames without pointer input after a panel starts to close. Prevents a double click from also pressing something behind
    /// the panel.
    /// </summary>
    private const int HideBlockFrames = 10;

    private Animator? animator;
    private string? playingTrigger;
    private bool isHiding;

    public event Action<UiPanel>? OnShowStarted;

    /// <summary>Raised when the opening animation has ended.</summary>
    public event Action<UiPanel>? OnShown;

    public event Action<UiPanel>? OnHideStarted;

    /// <summary>Raised when the closing animation has ended.</summary>
    public event Action<UiPanel>? OnHidden;

    /// <summary>Another object that is shown and hidden together with the panel.</summary>
    public SceneObject? Companion { get; set; }

    /// <summary>Whether the panel is shown. True from the start of the opening animation to the start of the closing animation.</summary>
    public virtual bool IsShown => Object.ActiveSelf && !isHiding;

    /// <summary>Shows the panel if it is hidden or closing.</summary>
    /// <param name="trigger">Animator trigger of the opening animation.</param>
    public void Show(string trigger = OpenAnim)
    {
        if (IsShown) return;
        isHiding = false;
        Companion?.SetActive(true);
        UIManager.BlockInputForFrames(ShowBlockFrames);
        Object.SetActive(true);
        GameLogger.Log($"Show: {Name}", LogChannel.Debug);
        OnShowStarted.Raise(this);
        Play(trigger);
    }

    /// <summary>Hides the panel if it is shown.</summary>
    /// <param name="trigger">Animator trigger of the closing animation.</param>
    public void Hide(string trigger = CloseAnim)
    {
        if (!IsShown) return;
        isHiding = true;
        Companion?.SetActive(false);
        UIManager.BlockInputForFrames(HideBlockFrames);
        GameLogger.Log($"Hide: {Name}", LogChannel.Debug);
        OnHideStarted.Raise(this);
        Play(trigger);
    }

    /// <summary>Hides the panel immediately, without an animation. Doesn't raise <see cref="OnHidden"/>.</summary>
    public void HideIm()
    {
        if (!Object.ActiveSelf) return;
        isHiding = true;
        playingTrigger = null;
        Companion?.SetActive(false);
        GameLogger.Log($"HideIm: {Name}", LogChannel.Debug);
        OnHideStarted.Raise(this);
        Object.SetActive(false);
    }

    /// <summary>
    /// Sets whether the panel receives pointer input. If not, the input goes to the elements behind the panel. Has no effect without a
    /// <see cref="CanvasGroup"/>.
    /// </summary>
    public void SetInteractable(bool on)
    {
        if (Object.Get<CanvasGroup>() is { } group) group.BlocksPointer = on;
    }

    protected override void OnCreated()
    {
        animator = Object.Get<Animator>();
        if (animator is not null) animator.Ended += OnClipEnded;
    }

    /// <summary>Skips the opening animation if other code has activated the object directly.</summary>
    protected override void OnEnabled()
    {
        animator?.SetTrigger(OpenAnim);
        animator?.Finish();
    }

    /// <summary>
    /// Ends the current animation if a parent object is deactivated. Otherwise, code that waits for <see cref="OnShown"/> or <see
    /// cref="OnHidden"/> would wait forever.
    /// </summary>
    protected override void OnDisabled()
    {
        if (playingTrigger is not null && !IsBeingDestroyed) OnClipEnded(playingTrigger);
        isHiding = false;
    }

    private void Play(string trigger)
    {
        playingTrigger = trigger;
        if (animator is null) OnClipEnded(trigger);
        else animator.SetTrigger(trigger);
    }

    private void OnClipEnded(string trigger)
    {
        if (trigger != playingTrigger) return;
        playingTrigger = null;
        if (!isHiding)
        {
            OnShown.Raise(this);
            return;
        }

        OnHidden.Raise(this);
        if (isHiding) Object.SetActive(false);              // a listener may have shown the panel again
    }
}
