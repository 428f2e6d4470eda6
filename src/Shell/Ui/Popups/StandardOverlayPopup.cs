using Kelthorn.App;
using Kelthorn.Engine;
using Tamsel.UI;

namespace Kelthorn.Ui;

/// <summary>A popup on a card, as nearly all are: it is heard, comes and goes with its clips, and answers only while it is there.</summary>
public class StandardOverlayPopup(PopupFrame frame) : BaseOverlayPopup
{
    private Animator animator = null!;

    /// <summary>From the moment it begins to come to the moment it begins to go.</summary>
    public bool IsShown { get; protected set; }

    /// <summary>Closes the popup on the screen; the next one that waits comes.</summary>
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

    /// <summary>Does something when a button is pressed, but not once more while the popup is on its way out.</summary>
    protected void On(Button button, Action act) => button.Clicked += () =>
    {
        if (IsShown) act();
    };

    /// <summary>The way out that all buttons, and Escape, can share.</summary>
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
