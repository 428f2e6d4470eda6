using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>Base class for popups shown over a battle. They pause the battle, unless the opponent is playing online.</summary>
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
