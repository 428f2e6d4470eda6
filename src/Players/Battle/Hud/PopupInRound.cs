using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>Base class for popups that cover the battle. They pause it, except in online battles.</summary>
public abstract class PopupInRound(PopupFrame frame) : StandardOverlayPopup(frame)
{
    public override void Show()
    {
        if (IsShown || RoundController.I.IsEnded) return;
        RoundController.I.SetPaused(true);
        base.Show();
    }

    public override void Hide(bool notify)
    {
        base.Hide(notify);
        RoundController.I.SetPaused(false);
    }

    public void Hide()
    {
        if (IsShown) Hide(notify: false);
    }
}
