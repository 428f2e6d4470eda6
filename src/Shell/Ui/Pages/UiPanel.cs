using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Tamsel.UI;

/// <summary>
/// A piece of the interface that comes and goes with a clip of the <see cref="Animator"/> on the same object, or at once if there is none. While it is gone
/// its object is switched off. The last call wins: what a clip was cut short for is reported as if it had ended.
/// </summary>
public class UiPanel : UIScript
{
    public const string OpenAnim = "OpenAnim", CloseAnim = "CloseAnim";

    /// <summary>Frames in which nothing can be pressed, so that a double click doesn't also hit what has just come or was behind.</summary>
    private const int BlockOnShow = 3, BlockOnHide = 10;

    private Animator? animator;
    private string? playing;
    private bool isHiding;

    public event Action<UiPanel>? OnShowStarted;

    /// <summary>It has come to rest.</summary>
    public event Action<UiPanel>? OnShown;

    public event Action<UiPanel>? OnHideStarted;

    /// <summary>It can't be seen any more.</summary>
    public event Action<UiPanel>? OnHidden;

    /// <summary>Comes and goes with the panel.</summary>
    public SceneObject? Companion { get; set; }

    /// <summary>From the moment it begins to come to the moment it begins to go.</summary>
    public virtual bool IsShown => Object.ActiveSelf && !isHiding;

    /// <param name="trigger">The clip it comes with.</param>
    public void Show(string trigger = OpenAnim)
    {
        if (IsShown) return;
        isHiding = false;
        Companion?.SetActive(true);
        UIManager.BlockInputForFrames(BlockOnShow);
        Object.SetActive(true);
        GameLogger.Log($"Show: {Name}", LogChannel.Debug);
        OnShowStarted.Raise(this);
        Play(trigger);
    }

    /// <param name="trigger">The clip it goes with.</param>
    public void Hide(string trigger = CloseAnim)
    {
        if (!IsShown) return;
        isHiding = true;
        Companion?.SetActive(false);
        UIManager.BlockInputForFrames(BlockOnHide);
        GameLogger.Log($"Hide: {Name}", LogChannel.Debug);
        OnHideStarted.Raise(this);
        Play(trigger);
    }

    /// <summary>Without a clip, and without <see cref="OnHidden"/>.</summary>
    public void HideIm()
    {
        if (!Object.ActiveSelf) return;
        (isHiding, playing) = (true, null);
        Companion?.SetActive(false);
        GameLogger.Log($"HideIm: {Name}", LogChannel.Debug);
        OnHideStarted.Raise(this);
        Object.SetActive(false);
    }

    /// <summary>Whether the pointer finds it or goes through to what lies behind.</summary>
    public void SetInteractable(bool on)
    {
        if (Object.Get<CanvasGroup>() is { } group) group.BlocksPointer = on;
    }

    protected override void OnCreated()
    {
        animator = Object.Get<Animator>();
        if (animator is not null) animator.Ended += OnClipEnded;
    }

    /// <summary>Who switches it on directly sees it at once, as after its clip.</summary>
    protected override void OnEnabled()
    {
        animator?.SetTrigger(OpenAnim);
        animator?.Finish();
    }

    /// <summary>Something above it was switched off: whoever waits for the clip must not wait for ever.</summary>
    protected override void OnDisabled()
    {
        if (playing is not null && !IsLeaving) OnClipEnded(playing);
        isHiding = false;
    }

    private void Play(string trigger)
    {
        playing = trigger;
        if (animator is null) OnClipEnded(trigger);
        else animator.SetTrigger(trigger);
    }

    private void OnClipEnded(string trigger)
    {
        if (trigger != playing) return;
        playing = null;
        if (!isHiding)
        {
            OnShown.Raise(this);
            return;
        }
        OnHidden.Raise(this);
        if (isHiding) Object.SetActive(false);              // unless somebody has shown it again meanwhile
    }
}
