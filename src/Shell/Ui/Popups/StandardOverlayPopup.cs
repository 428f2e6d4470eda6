using Kelthorn.App;
using Kelthorn.Engine;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>
/// Base class for most overlay popups: a card with sounds and animations for opening and closing. Its buttons only work while it is shown.
/// </summary>
public class StandardOverlayPopup(PopupFrame frame) : BaseOverlayPopup
{
    private Animator animator = null!;

    /// <summary>Whether the popup is shown. True from the start of the opening animation to the start of the closing animation.</summary>
    public bool IsShown { get; protected set; }

    /// <summary>Closes the current overlay popup, whichever it is, and shows the next one in the queue.</summary>
    public static void HideStandardPopup() => OverlayPopupController.I.HideCurrentPopup();

    public override void Show()
    {
        SoundManager.PlaySound("PopupOpen");
        IsShown = true;
        Transform.BringToFront();
        Object.SetActive(true);
        frame.Appear();
        animator.SetTrigger(UiPanel.OpenAnim);
        SetActive(true);
    }

    public override void Hide(bool notify)
    {
        SoundManager.PlaySound("PopupClose");
        IsShown = false;
        frame.Vanish();
        animator.SetTrigger(UiPanel.CloseAnim);
        SetActive(false);
        base.Hide(notify);
    }

    protected virtual void OnCloseAnimationEnd() { }

    /// <summary>Runs an action whenever a button is clicked, unless the popup is already closing.</summary>
    protected void OnClick(Button button, Action act) => button.Clicked += () =>
    {
        if (IsShown) act();
    };

    /// <summary>Closes the popup, unless it is already closing. Suitable for buttons and the Escape key.</summary>
    protected void Close()
    {
        if (IsShown) HideStandardPopup();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        animator = Object.Get<Animator>()!;
        animator.Ended += OnClipEnded;
    }

    private void OnClipEnded(string trigger)
    {
        if (trigger != UiPanel.CloseAnim || IsShown) return;
        OnCloseAnimationEnd();
        Object.SetActive(false);
    }
}
